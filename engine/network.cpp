/*
 * Keeps a network with nothing inside, whose poll() just answers false.
 */
#include "engine/network.h"

struct Network::Inside {};
Network::Network() = default;
Network::~Network() = default;
bool Network::poll() { return false; }
