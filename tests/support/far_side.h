// The game server's end of every socket, in the test's hand: it sees what the game sends and answers byte by byte.
#pragma once
#include "base/network.h"
#include "base/record.h"
#include "rules/wire.h"

#include <deque>

class FarSide : public Network {
public:
    using Network::Network;
    struct Socket {
        std::string host;
        int port;
        bool secure;
        WebSocketEvents events;
        std::vector<Package> packages() const { return Package::decode(Writer::client, bytes); }
        std::vector<Message> messages() const; // the requests and notifications among them
        Bytes bytes;                           // all that came
        bool closing = false;                  // the game has asked for the close
        bool released = false;                 // nobody listens any more
        bool live = true;

        void open() { events.open(); }
        void send(Package::Type type, std::string_view body = {});
        void send(const Message& message);
        void push(const Record& body, const std::string& route = "onChat");
        void answer(uint32_t id, const Record& body);
        void close() { end(&WebSocketEvents::close); }
        void cut() { end(&WebSocketEvents::error); }

    private:
        void end(std::function<void(const std::string&)> WebSocketEvents::* event);
        void send(const Bytes& bytes);
    };

    std::deque<Socket> sockets; // in the order in which they were asked for
    Socket& last() { return sockets.back(); }
    size_t liveSockets() const;

    bool reachable = true;
    int probes = 0;

    std::unique_ptr<WebSocket> connect(const std::string& host, int port, bool secure, WebSocketEvents events) override;
    Later<bool> probe(const std::string& host, int port) override;
    bool poll() override { return false; }
};
