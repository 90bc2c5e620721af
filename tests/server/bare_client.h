// A server, and clients that are no game: they say whatever the test tells them, over real sockets on this machine.
#pragma once
#include "engine/phone/local.h"
#include "rules/message_compressor.h"
#include "rules/wire.h"
#include "server/game_server.h"
#include "tests/support/quiet_engine.h"

#include <arpa/inet.h>
#include <deque>
#include <netinet/tcp.h>
#include <source_location>
#include <thread>
#include <unistd.h>

// Runs a real game server inside the test and speaks to it over loopback sockets in hand-made
// WebSocket frames. A client that waits does so through until(), which polls the server with the
// clock standing still, while pass() moves the clock second by second. A socket's constructor
// finishes the upgrade; BareClient puts requests, replies and pushes on top of next(). Clients
// keep a reference to the LoneServer, which has to outlive them, but the GameServer within may be
// replaced by start().
struct LoneServer {
    LoneServer() { start(); }
    // An empty owner makes this a pointer that deletes nothing: the running server has to outlive
    // this object, and utc here is not handed to it as its clock.
    explicit LoneServer(server::GameServer& running) : game(std::shared_ptr<void>(), &running) {} // on which a game plays too
    void start() { // the one before stops without a word
        // Let go first, so that the old server is gone before the new one opens the same folder.
        game = nullptr;
        // The clock reads utc through this at each call, so a LoneServer has to stay where it was
        // made.
        game = std::make_shared<server::GameServer>(settings, server::ServerOptions{.utc = [this] { return utc; }, .seed = seed});
    }
    server::GameServer* operator->() { return game.get(); }
    void pass(int seconds) {
        // One poll for each second: pass(12) lets the server see twelve moments, not one jump.
        for (int i = 0; i < seconds; ++i) ++utc, game->poll();
    }
    void until(const std::function<bool()>& condition, // the game's time stands still meanwhile
               std::source_location here = std::source_location::current()) {
        for (int i = 0; !condition(); ++i) {
            // Only idle polls sleep, so 5000 of them take at least five seconds. The default
            // argument is evaluated at the caller, whose line the error names.
            if (i == 5000) throw std::runtime_error(fmt::format("{}:{} waited in vain", here.file_name(), here.line()));
            if (!game->poll()) std::this_thread::sleep_for(1ms);
        }
    }

    TemporaryFolder folder;
    Settings settings{.port = 0,
                      .storage = "http://127.0.0.1:0",
                      .probePort = 0,
                      .home = folder.path,
                      .packs = "build/packs",
                      .testMode = true};
    double utc = QuietEngine::morning;
    uint64_t seed = 1; // 0: as for players
    // Declared last and so destroyed first, while the folder and the clock that it uses still
    // exist.
    std::shared_ptr<server::GameServer> game;
};

// An open WebSocket, and nothing more.
class BareSocket {
public:
    explicit BareSocket(LoneServer& server, uint32_t from = INADDR_LOOPBACK)
        : server(server), socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        const sockaddr_in home{AF_INET, 0, {htonl(from)}};
        // Chooses the loopback address that the server sees as the sender; port 0 leaves the port
        // to the system.
        bind(socket, reinterpret_cast<const sockaddr*>(&home), sizeof home);
        const sockaddr_in address{AF_INET, htons(static_cast<uint16_t>(server->port())), {htonl(INADDR_LOOPBACK)}};
        if (connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
            throw std::runtime_error("no server");
        const int on = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        write("GET / HTTP/1.1\r\nHost: here\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
              "Sec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==\r\nSec-WebSocket-Version: 13\r\n\r\n");
        // The answer can only come while the server is polled. Once its head is cleared away,
        // arrived begins with a frame.
        server.until([&] { return read(), arrived.ends_with("\r\n\r\n"); });
        arrived.clear();
    }
    BareSocket(const BareSocket&) = delete;
    ~BareSocket() { close(socket); } // without a farewell

    // Must not block, since the same thread polls the server that reads this; nor may a closed
    // line raise SIGPIPE.
    void write(std::string_view bytes) { ::send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL | MSG_DONTWAIT); }
    void send(const Bytes& message) { // of less than 64 KB
        std::string frame{'\x82'};
        // The high bit says that the frame is masked. 300 bytes give FE 01 2C: 126 with that bit,
        // then the length in two bytes.
        if (message.size() < 126) frame += static_cast<char>(0x80 | message.size());
        else frame += {'\xFE', static_cast<char>(message.size() >> 8), static_cast<char>(message.size())};
        // Clients have to mask, but a mask of four zeros leaves the message as it is.
        write(frame.append(4, '\0').append(message.begin(), message.end()));
    }
    std::optional<Bytes> next() {
        read();
        const auto byte = [&](size_t at) -> size_t { return static_cast<uint8_t>(arrived[at]); };
        if (arrived.size() < 4) return std::nullopt;
        // Frames from the server carry no mask: 126, 1, 44 means a head of four bytes and a length
        // of 256 + 44 = 300.
        const size_t head = byte(1) == 126 ? 4 : 2, length = head == 4 ? byte(2) << 8 | byte(3) : byte(1);
        if (arrived.size() < head + length) return std::nullopt;
        const bool last = byte(0) & 0x80;
        dismissed |= byte(0) == 0x88;
        begun.insert(begun.end(), &arrived[head], &arrived[head + length]);
        arrived.erase(0, head + length);
        // A fragment stays in begun until the last one completes the message; nothing is returned
        // before that.
        return last ? std::exchange(begun, {}) : next();
    }
    void untilDismissed() {
        server.until([&] { return isDismissed(); });
    }
    // Takes a message off the line and drops it, so a reply that is still wanted has to be heard
    // before.
    bool isDismissed() { return next(), dismissed; }
    bool cut() { // the server has let go without a word
        char byte;
        // Zero means closed and read to the end; waiting bytes give 1, a silent open line -1.
        // Peeking leaves the bytes for read().
        return recv(socket, &byte, 1, MSG_DONTWAIT | MSG_PEEK) == 0;
    }

protected:
    LoneServer& server;
    bool dismissed = false;

private:
    void read() {
        char buffer[4096];
        for (ssize_t got; (got = recv(socket, buffer, sizeof buffer, MSG_DONTWAIT)) > 0;) arrived.append(buffer, buffer + got);
    }
    int socket;
    std::string arrived;
    Bytes begun;
};

// All requests, as the server names them in its greeting.
inline std::vector<std::string> routesOf(LoneServer& server) {
    BareSocket socket(server);
    socket.send(*Package::encode(Writer::client, Package::TYPE_HANDSHAKE, Protocol::strencode("{}")));
    std::optional<Bytes> answer;
    server.until([&] { return (answer = socket.next()).has_value(); });
    const auto body = Package::decode(Writer::server, *answer).at(0).body;
    const auto greeting = Record::parse(body.begin(), body.end());
    std::vector<std::string> routes;
    // "connector.entryHandler.entry" becomes "entry", the form that tell() takes.
    for (const auto& [route, code] : greeting["sys"]["dict"].items())
        if (const auto dot = route.rfind('.'); dot != route.npos) routes.push_back(route.substr(dot + 1));
    return routes;
}

// Acknowledges a handshake that it never asked for, so no greeting comes; routesOf() sends the
// handshake itself.
class BareClient : public BareSocket {
public:
    explicit BareClient(LoneServer& server, uint32_t from = INADDR_LOOPBACK) : BareSocket(server, from) {
        send(*Package::encode(Writer::client, Package::TYPE_HANDSHAKE_ACK));
    }
    BareClient(LoneServer& server, const std::string& device, const std::string& hash = "") : BareClient(server) {
        enter(device, hash);
    }
    void enter(const std::string& device, const std::string& hash = "") {
        entry = askInCodes("entry", {{"deviceId", device}, {"hash", hash}});
        uid = text(entry, "uid");
    }

    void beat() { send(*Package::encode(Writer::client, Package::TYPE_HEARTBEAT)); }
    void tell(const std::string& route, const Record& body = Record::object()) {
        // The id is the same for all and hear() doesn't compare it, so one request has to be
        // answered before the next.
        const Message request{
            .type = Message::TYPE_REQUEST, .id = 1, .route = "connector.entryHandler." + route, .body = body.dump()};
        send(*writeMessage(Writer::client, request));
    }
    Record ask(const std::string& route, const Record& body = Record::object(),
               std::source_location here = std::source_location::current()) {
        tell(route, body);
        std::optional<Record> reply;
        server.until([&] { return (reply = hear()).has_value(); }, here);
        return *reply;
    }
    std::optional<Record> hear() { // the next reply, if it has come; the pushes before it are taken in
        while (const auto bytes = next())
            for (const auto& package : Package::decode(Writer::server, *bytes)) {
                const auto message =
                    package.type == Package::TYPE_DATA ? Message::decode(Writer::server, package.body) : std::nullopt;
                if (message && message->type == Message::TYPE_RESPONSE) return readRecord(message->body);
                if (message) pushes.push_back(*readRecord(message->body));
            }
        return std::nullopt;
    }
    Record askInCodes(const std::string& route, const Record& body) {
        return MessageCompressor::decode(ask(route, MessageCompressor::encode(body)));
    }

    // Takes over this user's account, which somebody has begun on another device.
    void signIn(const std::string& user) {
        askInCodes("auth", {{"loginType", "f"}, {"access_token", LocalSignIn::tokenOf(user)}});
        uid = text(askInCodes("auth", {{"replace", false}}), "uid");
    }
    void buyFor(const std::string& buyer, const std::string& product) {
        const std::string receipt = writeRecord({{"productId", product}, {"orderId", fmt::format("{} for {}", product, buyer)}});
        ask("verifyPurchase", {{"receipt", {{"buyer", buyer}, {"receipt", receipt}}}});
    }
    // Looked up anew at each call, so it reaches the account of the present server after a start()
    // too.
    server::Account& account() { return *server->player(uid); }

    Record entry;
    std::string uid;
    std::vector<Record> pushes; // in the order in which they came
};
