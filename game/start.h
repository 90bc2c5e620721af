// The game's start and end. Both need a running engine.
#pragma once
#include "engine/record.h"

void startGame(Record launchArguments = {}); // up to the request for the loading scene
void endGame();
