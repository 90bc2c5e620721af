// Where the player stands in the weekly league, and what the next one would bring.
#pragma once
#include "base/task.h"
#include "engine/display.h"

bool hasLeagueNews();                             // not before the week's first bingo, and not in the top league
Async<bool> weeklyChallengeInfo(Ref<Group> host); // false: there was none
