/*
 * Fetches the networker from the global config, where it must be set before.
 */
#include "game/connection/connection.h"

#include "game/shell/config.h"

GameNetworker& connection() { return *config.classes.gameNetworker; }
