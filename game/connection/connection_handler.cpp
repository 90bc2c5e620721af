/*
 * Keeps one socket to the game server, found directly or through a gate, and replaces it when it
 * is lost. The socket's callbacks lead to opened(), closed() and fail(), which move the state and
 * decide between telling the owner and trying again. Before the first success a failure is
 * reported as an error; after it, further failures only lead to new attempts if autoConnect is
 * set.
 */
#include "game/connection/connection_handler.h"

#include "engine/engine.h"
#include "game/connection/trace.h"

ConnectionHandler::ConnectionHandler(Options options, Events events)
    : options(std::move(options)), events(std::move(events)), reconnection([this] { reconnect(); }) {}

void ConnectionHandler::connect(const Address& address) {
    if (state == State::open) {
        logger.log(Logger::ID007, "FROM ConnectionHandler : Already connected to host!");
        return;
    }
    if (opening) return; // on a slow line that takes a while
    if (address.host.empty()) return nowhere();
    if (!options.useGate) return open(address);
    if (connected) return open(*connected); // the gate has told it already
    opening = true;
    gate = std::make_unique<GateConnecter>(options.secure, options.protoVersion);
    gate->getHostAddress(address, [this](std::optional<Address> found) {
        if (found) return open(*found);
        logger.log(Logger::ID007, "FROM : ProtocolWebSocket : Host and port not found!!");
        fail("gate");
    });
}

void ConnectionHandler::open(const Address& address) {
    logger.log(Logger::ID007, "FROM ProtocolWebSocket : Connecting to the actual host..");
    opening = true;
    // The old socket is destroyed before the new one is made; assigning alone would let both exist
    // for a moment.
    socket = nullptr; // never two at once
    socket = engine().network->connect(address.host, address.port, options.secure,
                                       {.open = [this, address] { opened(address); },
                                        .message = events.message,
                                        .close = [this](auto&) { closed(); },
                                        .error = [this](auto& what) { fail(what); }});
}

void ConnectionHandler::opened(const Address& address) {
    logger.log(Logger::ID007, "FROM ProtocolWebSocket : Processing connection...");
    opening = false;
    state = State::open;
    connected = address;
    events.open();
}

void ConnectionHandler::closed() {
    opening = false;
    if (state == State::none) return fail("closed");
    // The owner hears of a close only if the socket was open. When an attempt to reconnect is
    // closed, the state is closed already, and just the next attempt follows.
    if (std::exchange(state, State::closed) == State::open) events.close();
    if (options.autoConnect) reconnection.call();
}

void ConnectionHandler::fail(const std::string& reason) {
    trace("connection failed:", reason);
    opening = false;
    switch (state) {
    case State::none: return events.error();
    case State::closed:
        if (options.autoConnect) reconnection.call();
        return;
    case State::open:
        // State and socket are settled before the event, so a listener that looks at the state, or
        // sends, finds the connection closed.
        state = State::closed;
        socket = nullptr;
        if (options.autoConnect) scope.after(1s, [this] { reconnect(); });
        events.disconnect();
    }
}

void ConnectionHandler::reconnect() {
    // Both the timer in fail() and the reconnection handler lead here, so a late call must not
    // disturb a socket that is open or opening.
    if (state == State::open || opening) return;
    logger.log(Logger::ID007, "FROM : ProtocolWebSocket : clean called..");
    socket = nullptr;
    // Straight to the last address that worked, without asking the gate again.
    if (connected) open(*connected);
    else nowhere();
}

void ConnectionHandler::nowhere() {
    logger.log(Logger::ID007, "FROM ConnectionHandler : host not found!");
    events.error();
}

void ConnectionHandler::send(Bytes package) {
    if (state == State::open) socket->send(std::move(package));
    else logger.log(Logger::ID007, "FROM ConnectionHandler : Trying to send message on closed state!");
}

void ConnectionHandler::disconnect() {
    logger.log(Logger::ID007, "FROM : ProtocolWebSocket : Manual disconnect called..");
    // Without this address the next connect() asks the gate anew, where one is used.
    connected.reset();
    gate = nullptr;
    opening = false;
    if (socket) socket->close();
}
