// Speaks with the game server: requests and their replies, notifications, pushes. Listeners are called by name: that of
// a push is its route, and the client has three of its own.
#pragma once
#include "game/connection/callback_handler.h"
#include "game/connection/connection_handler.h"
#include "game/connection/dictionary.h"
#include "game/connection/heartbeat.h"
#include "rules/wire.h"

#include <map>

class ProtocolClient {
public:
    struct ON {
        static constexpr std::string_view CONNECT = "onc";     // accepted: requests may go out
        static constexpr std::string_view DISCONNECT = "odis"; // an open connection was lost
        static constexpr std::string_view ERROR = "err";       // the first connection didn't come about
        static constexpr std::string_view CHAT = "onChat";     // every push of rooms and rounds
        static constexpr std::string_view ACTOR_JOIN = "onActorJoin";
        static constexpr std::string_view ACTORS_JOIN = "onActorsJoin";
        static constexpr std::string_view ACTOR_LEAVE = "onActorLeave";
    };
    using Listener = std::function<void(const Record& data)>;
    using Listeners = std::map<std::string_view, Listener>;

    ProtocolClient(ConnectionHandler::Options options, Listeners listeners);

    void connect(const Address& address) { connection.connect(address); }
    void disconnect();
    bool isConnected() const { return getConnectionState() == ConnectionHandler::State::open; }
    ConnectionHandler::State getConnectionState() const { return connection.getConnectionState(); }
    void fail(const std::string& reason) { connection.fail(reason); } // gives up this socket and opens another

    void request(const std::string& route, const Record& message, Answer answer);
    void notify(const std::string& route, const Record& message);
    const Ping& ping() const { return heartbeat.ping(); }

private:
    bool send(Message message, const Record& body);
    void greet();
    void handle(std::span<const uint8_t> received);
    void handShake(std::span<const uint8_t> body);
    void data(std::span<const uint8_t> body);
    void lost(const char* how);
    void emit(std::string_view name, const Record& data = {}) const;

    const std::string protoVersion;
    const Listeners listeners;
    Dictionary dictionary;
    CallbackHandler callbacks;
    ConnectionHandler connection;
    Heartbeat heartbeat;
    Timer patience; // with a server that accepts the socket and says nothing
    Scope scope;
};
