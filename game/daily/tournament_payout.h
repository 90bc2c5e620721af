// What the player has won in the tournament of an earlier day: player().getDTRewards().
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class TournamentPayout {
public:
    static Task show(Ref<Group> host) { co_return; } // UNBUILT
};
