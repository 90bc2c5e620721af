/*
 * Asks a gate server for the address of a game server, over a socket that serves only this
 * question. The exchange runs in steps: greeting on open, acknowledgement and query after an
 * accepted handshake, then the first good data reply gives host and port. An answer, an error, a
 * closed socket and silence all end in finish(), which hands the listener an address or nothing.
 */
#include "game/connection/gate_connecter.h"

#include "base/log_channels.h"
#include "game/connection/dictionary.h"
#include "game/connection/silence.h"
#include "rules/wire.h"

void GateConnecter::getHostAddress(const Address& gate, Callback found) {
    logger.log(Logger::ID007, "FROM GateConnecter : Connecting to Gate Server...");
    callback = std::move(found);
    socket = engine().network->connect(
        gate.host, gate.port, secure,
        {.open =
             [this] {
                 logger.log(Logger::ID007, "FROM GateConnecter : Connected to Gate Server");
                 expectAnswer();
                 // No dictionary is held here, so an empty one goes into the greeting and its
                 // version is null.
                 const Bytes greeting = Protocol::strencode(writeRecord(handshakeRequest({}, protoVersion)));
                 socket->send(*Package::encode(Writer::client, Package::TYPE_HANDSHAKE, greeting));
             },
         .message = [this](auto received) { handle(received); },
         .close =
             [this](auto&) {
                 logger.log(Logger::ID007, "FROM GateConnecter : Disconnected from Gate Server");
                 finish({});
             },
         .error =
             [this](auto&) {
                 logger.log(Logger::ID007, "FROM GateConnecter : Error occured, couldn't retreive host!");
                 finish({});
             }});
}

void GateConnecter::expectAnswer() {
    patience.cancel();
    // Each arrival starts the wait afresh, so the limit counts from the last sign of the gate and
    // not from the start.
    patience = scope.after(longestSilence, [this] { finish({}); });
}

void GateConnecter::handle(std::span<const uint8_t> received) {
    expectAnswer();
    for (auto& package : Package::decode(Writer::server, received)) {
        if (package.type == Package::TYPE_HANDSHAKE) {
            const auto reply = readRecord(Protocol::strdecode(package.body));
            if (!reply || whole(*reply, "code") != RES_OK) return;
            socket->send(*Package::encode(Writer::client, Package::TYPE_HANDSHAKE_ACK));
            socket->send(*writeMessage(Writer::client, {.type = Message::TYPE_REQUEST,
                                                        .id = 4,
                                                        .route = "gate.gateHandler.queryEntry",
                                                        .body = R"({"uid":"corvane"})"}));
        } else if (package.type == Package::TYPE_DATA) {
            const auto message = Message::decode(Writer::server, package.body);
            const auto reply = message ? readRecord(message->body) : std::nullopt;
            if (!reply || whole(*reply, "code") != RES_OK) continue;
            logger.log(Logger::ID007, "FROM GateConnecter : Host Found!");
            // Returns at once, since finish() has dropped the socket that another package could
            // want to use.
            return finish(Address{text(*reply, "host"), whole(*reply, "port")});
        }
    }
}

void GateConnecter::finish(std::optional<Address> found) {
    socket = nullptr;
    patience.cancel();
    // Emptied before the call, so a close that follows an answer finds no listener, and the
    // listener may start a new search.
    if (auto listener = std::exchange(callback, nullptr)) listener(std::move(found));
}
