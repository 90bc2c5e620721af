// Sockets, polled once a frame on the game's one thread.
#pragma once
#include "base/bytes.h"
#include "base/task.h"

#include <functional>
#include <memory>
#include <span>
#include <string>

// What a WebSocket client reports. A close that we asked for reports "close" too; a released socket reports nothing more.
struct WebSocketEvents {
    std::function<void()> open = {};
    std::function<void(std::span<const uint8_t>)> message = {};
    std::function<void(const std::string& reason)> close = {};
    std::function<void(const std::string& what)> error = {};
};

class WebSocket { // destroying it releases it: the connection is cut, nothing is reported
public:
    virtual ~WebSocket() = default;
    virtual void send(Bytes message) = 0; // one binary message; dropped while the socket isn't open
    virtual void close() = 0;
};

class Network { // tests put a far side of their own in its place
public:
    explicit Network(const Clock& clock);
    virtual ~Network();
    virtual std::unique_ptr<WebSocket> connect(const std::string& host, int port, bool secure, WebSocketEvents events);

    // For how long nothing has come over any socket, not even a sign that one is about to open.
    Millis silence() const;

    // Can a TCP connection be made? On a slow line the answer takes a while. It is kept for two seconds.
    static constexpr Millis longestProbe = 10s;
    virtual Later<bool> probe(const std::string& host, int port);
    virtual bool poll(); // true when something happened

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};
