// The game's start and end. Both need a running engine.
#pragma once
#include "base/record.h"

void startGame(Record launchArguments = {}); // up to the request for the loading scene
void endGame();
