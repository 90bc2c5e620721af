/*
 * Stands in for the network and keeps a record of each socket that is asked for. What is sent
 * through a Handle gathers as bytes in its Socket, and the test's messages are encoded as the
 * server's and handed straight to the game's listeners. No real connection is made, so things
 * happen just when one side calls.
 */
#include "tests/support/far_side.h"

#include <algorithm>
#include <stdexcept>

namespace {
std::span<const uint8_t> bytesOf(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }

// The game owns the Handle, while the Socket stays in the FarSide, so the test can still read it
// after the release. The FarSide must outlive its handles.
struct Handle : WebSocket {
    explicit Handle(FarSide::Socket& socket) : socket(socket) {}
    ~Handle() override {
        socket.released = true;
        socket.live = false;
    }
    void send(Bytes message) override {
        if (socket.live) socket.bytes.insert(socket.bytes.end(), message.begin(), message.end());
    }
    // Just notes the wish: the socket stays live until the test ends it or the game releases it.
    void close() override { socket.closing = true; }
    FarSide::Socket& socket;
};
} // namespace

std::unique_ptr<WebSocket> FarSide::connect(const std::string& host, int port, bool secure, WebSocketEvents events) {
    // A deque leaves references to its elements valid when more are added at the end, and each
    // Handle holds one.
    sockets.push_back({host, port, secure, std::move(events)});
    return std::make_unique<Handle>(last());
}

Later<bool> FarSide::probe(const std::string&, int) {
    ++probes;
    Later<bool> answer;
    answer.set(reachable);
    return answer;
}

size_t FarSide::liveSockets() const {
    return static_cast<size_t>(std::count_if(sockets.begin(), sockets.end(), [](auto& socket) { return socket.live; }));
}

std::vector<Message> FarSide::Socket::messages() const {
    std::vector<Message> result;
    for (auto& package : packages())
        if (package.type == Package::TYPE_DATA) result.push_back(Message::decode(Writer::client, package.body).value());
    return result;
}

void FarSide::Socket::send(const Bytes& bytes) {
    if (!live) throw std::logic_error("this socket is gone");
    const auto message = events.message; // the game may release the socket while it listens
    message(bytes);
}

void FarSide::Socket::send(Package::Type type, std::string_view body) {
    send(Package::encode(Writer::server, type, bytesOf(body)).value());
}

void FarSide::Socket::send(const Message& message) { send(writeMessage(Writer::server, message).value()); }

void FarSide::Socket::push(const Record& body, const std::string& route) {
    send({.type = Message::TYPE_PUSH, .route = route, .body = writeRecord(body)});
}

void FarSide::Socket::answer(uint32_t id, const Record& body) {
    send({.type = Message::TYPE_RESPONSE, .id = id, .body = writeRecord(body)});
}

void FarSide::Socket::end(std::function<void(const std::string&)> WebSocketEvents::* event) {
    // live is cleared before the listener runs, so nothing can be sent from within it and a second
    // end throws.
    if (!std::exchange(live, false)) throw std::logic_error("this socket is gone");
    const auto listener = events.*event;
    listener("by the test");
}
