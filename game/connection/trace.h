// What developers of the connection want to see, with the setting PROTOCOL_DEBUG.
#pragma once
#include "game/shell/config.h"
#include "game/shell/logger.h"

template <class... Args> void trace(const Args&... args) {
    if (config.PROTOCOL_DEBUG) logger.log(Logger::ID007, "PROTOCOL DEBUG :", args...);
}
