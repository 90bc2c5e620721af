// What the player has won in the tournament of an earlier day, for the tournament's own lobby.
#pragma once
#include "game/daily/payouts.h"

class TournamentPayout {
public:
    static Task show(Ref<Group> host) { co_await createRewardTab(host); }
};
