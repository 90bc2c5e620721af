// Short for the service that every screen uses.
#pragma once
#include "game/connection/game_networker.h"

GameNetworker& connection();
