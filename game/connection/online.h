#pragma once
#include "game/connection/connection.h"

// The game server is there, and so is the network.
inline Async<bool> isOnline() { co_return connection().isConnected() && co_await connection().networkConnection(); }

// For what shouldn't be lost because the line needs a moment: behind a video, or after a night.
inline Async<bool> isOnlineWithin(Millis patience) {
    for (; !co_await isOnline(); patience -= 1s) {
        if (patience <= 0ms) co_return false;
        co_await wait(1s);
    }
    co_return true;
}
