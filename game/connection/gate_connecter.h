// Where many game servers share the players, a gate server tells which one to go to. Ours stands alone: the setting
// "useGate" is off.
#pragma once
#include "base/network.h"
#include "base/task.h"

#include <optional>
#include <string>

struct Address {
    std::string host;
    int port = 0;
};

class GateConnecter {
public:
    using Callback = std::function<void(std::optional<Address>)>; // called once, with nothing when the gate can't help

    GateConnecter(bool secure, std::string protoVersion) : secure(secure), protoVersion(std::move(protoVersion)) {}
    void getHostAddress(const Address& gate, Callback callback);

private:
    void expectAnswer();
    void handle(std::span<const uint8_t> received);
    void finish(std::optional<Address> found);
    const bool secure;
    const std::string protoVersion;
    Callback callback;
    std::unique_ptr<WebSocket> socket;
    Timer patience; // with a gate that says nothing
    Scope scope;
};
