// What developers of the connection want to see, with the setting PROTOCOL_DEBUG.
#pragma once
#include "base/log_channels.h"
#include "game/shell/config.h"

template <class... Args> void trace(const Args&... args) {
    if (config.PROTOCOL_DEBUG) logger.log(Logger::ID007, "PROTOCOL DEBUG :", args...);
}
