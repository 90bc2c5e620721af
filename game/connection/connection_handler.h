// The one socket to the game server. It opens, is lost and opens again, without an end and without being asked.
#pragma once
#include "game/connection/gate_connecter.h"
#include "game/connection/reconnection_handler.h"

#include <optional>
#include <string>

class ConnectionHandler {
public:
    enum class State { none, open, closed }; // none: there was no open socket yet

    struct Events {
        std::function<void()> open;
        std::function<void(std::span<const uint8_t>)> message;
        std::function<void()> disconnect; // an open socket was lost
        std::function<void()> close;      // or the other side has closed it
        std::function<void()> error;      // the first one didn't open, or nobody knows where to connect
    };
    struct Options {
        bool secure = false;
        bool useGate = false; // the address is that of a gate server, which tells the game server's
        bool autoConnect = true;
        std::string protoVersion = {}; // for the gate
    };
    ConnectionHandler(Options options, Events events);

    State getConnectionState() const { return state; }
    void connect(const Address& address); // unless a socket is opening just now
    void disconnect();                    // the state follows when the other side has answered
    void send(Bytes package);
    void fail(const std::string& reason); // the server refuses us or has fallen silent

private:
    void open(const Address& address);
    void opened(const Address& address);
    void closed();
    void nowhere();
    void reconnect();
    const Options options;
    const Events events;
    State state = State::none;
    bool opening = false;             // the network tells how that ends, or the gate
    std::optional<Address> connected; // where the last open socket led
    std::unique_ptr<WebSocket> socket;
    std::unique_ptr<GateConnecter> gate;
    ReconnectionHandler reconnection;
    Scope scope;
};
