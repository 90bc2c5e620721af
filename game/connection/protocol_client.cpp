/*
 * Turns what arrives over the socket into a handshake, heartbeats, replies and pushes, and sends
 * requests and notifications the other way. An opened socket is greeted first; a good answer
 * updates the dictionary and is acknowledged, and then ON::CONNECT tells the listener that it may
 * send. A request waits in callbacks under its id until its response comes, sending fails or the
 * socket is lost. The patience timer covers the time between greeting and answer.
 */
#include "game/connection/protocol_client.h"

#include "base/log_channels.h"
#include "game/connection/silence.h"

// protoVersion is declared before connection, so it is copied out of the options before they are
// moved from.
ProtocolClient::ProtocolClient(ConnectionHandler::Options options, Listeners listeners)
    : protoVersion(options.protoVersion), listeners(std::move(listeners)),
      connection(std::move(options), {.open = [this] { greet(); },
                                      .message = [this](auto received) { handle(received); },
                                      .disconnect = [this] { lost("onDisconnect!"); },
                                      .close = [this] { lost("onClose!"); },
                                      .error =
                                          [this] {
                                              logger.log(Logger::ID007, "FROM : ProtocolClient : onError!");
                                              emit(ON::ERROR);
                                          }}),
      heartbeat([this] { connection.send(*Package::encode(Writer::client, Package::TYPE_HEARTBEAT)); },
                [this] {
                    logger.log(Logger::ID007, "FROM ConnectionHandler : Timout happended!");
                    connection.fail("Time out error");
                }) {}

void ProtocolClient::disconnect() {
    connection.disconnect();
    heartbeat.disconnect();
}

// The patience timer stops first, so that it can't fail the next socket for the silence of this
// one. The listener hears of the loss while unanswered requests are still held; they are cleared
// after it returns.
void ProtocolClient::lost(const char* how) {
    logger.log(Logger::ID007, "FROM : ProtocolClient :", how);
    patience.cancel();
    heartbeat.disconnect();
    emit(ON::DISCONNECT);
    callbacks.clear(); // no reply comes over another socket
}

void ProtocolClient::request(const std::string& route, const Record& message, Answer answer) {
    // Added before sending, because the message carries the id. If sending fails, the answer gets
    // nothing instead of waiting for a reply that can't come.
    const uint32_t id = callbacks.add(std::move(answer));
    if (!send({.type = Message::TYPE_REQUEST, .id = id, .route = route}, message)) callbacks.answerWith(id, {});
}

void ProtocolClient::notify(const std::string& route, const Record& message) {
    send({.type = Message::TYPE_NOTIFY, .route = route}, message);
}

bool ProtocolClient::send(Message message, const Record& body) {
    if (message.route.empty() || body.is_null()) {
        const char* who = message.type == Message::TYPE_NOTIFY ? "From ProtocolClient(229)" : "From ProtocolClient(214)";
        logger.log(Logger::ID007, who, ": Route/message not found!!!", message.route);
        return false;
    }
    message.code = dictionary.code(message.route);
    message.body = writeRecord(body);
    auto package = writeMessage(Writer::client, message);
    if (!package || !isConnected()) {
        logger.log(Logger::ID007, "FROM : ProtocolClient : SEND FAILED! data cannot be nil!", message.route);
        return false;
    }
    connection.send(std::move(*package));
    return true;
}

void ProtocolClient::greet() {
    const std::string greeting = writeRecord(handshakeRequest(dictionary, protoVersion));
    connection.send(*Package::encode(Writer::client, Package::TYPE_HANDSHAKE, Protocol::strencode(greeting)));
    patience.cancel();
    patience = scope.after(longestSilence, [this] { connection.fail("no handshake"); });
}

void ProtocolClient::handle(std::span<const uint8_t> received) {
    for (auto& package : Package::decode(Writer::server, received)) {
        if (!isConnected()) return; // a package before this one ended the connection
        if (package.type == Package::TYPE_HANDSHAKE) handShake(package.body);
        else if (package.type == Package::TYPE_HEARTBEAT) heartbeat.handle(dictionary.getData());
        else if (package.type == Package::TYPE_DATA) data(package.body);
    }
    heartbeat.updateTimeout();
}

void ProtocolClient::handShake(std::span<const uint8_t> body) {
    patience.cancel();
    // A body that can't be read becomes null and meets the same check of its code as a refusal.
    const Record reply = readRecord(Protocol::strdecode(body)).value_or(nullptr);
    const int code = whole(reply, "code");
    if (code != RES_OK) return connection.fail(code == RES_OLD_CLIENT ? "client version not fullfill" : "_handshake fail");
    // The listener of ON::CONNECT may send a request from within emit(), and send() looks up the
    // route's code. So the dictionary and the acknowledgement come before it.
    dictionary.updateData(reply);
    connection.send(*Package::encode(Writer::client, Package::TYPE_HANDSHAKE_ACK));
    logger.log(Logger::ID007, "FROM : ProtocolClient : onConnect!");
    emit(ON::CONNECT);
}

void ProtocolClient::data(std::span<const uint8_t> body) {
    auto message = Message::decode(Writer::server, body);
    if (!message) return;
    auto record = readRecord(message->body);
    // A body that isn't a record, or reads as null, goes on as what strdecode2 makes of it, so
    // record holds a value from here on.
    if (!record || record->is_null()) record = Protocol::strdecode2(message->body);
    if (message->type == Message::TYPE_RESPONSE) callbacks.answerWith(message->id, std::move(record));
    // A push names its route by code or in full. When the code leads to no route, the push is
    // dropped.
    if (message->type == Message::TYPE_PUSH)
        if (auto route = message->code ? dictionary.route(*message->code) : message->route) emit(*route, *record);
}

// A name without a listener is passed over.
void ProtocolClient::emit(std::string_view name, const Record& data) const {
    const auto listener = listeners.find(name);
    if (listener != listeners.end()) listener->second(data);
}
