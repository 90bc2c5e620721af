#pragma once
#include "game/connection/connection.h"

// The game server is there, and so is the network.
inline Async<bool> isOnline() { co_return connection().isConnected() && co_await connection().networkConnection(); }
