// Winnings that wait on the server until the player collects them.
#pragma once
#include "base/task.h"
#include "engine/display.h"

enum class Payout { none, collected, failed }; // what has failed waits for the next time

Async<Payout> createWeeklyRewardTab(Ref<Group> host); // of last week's league: player().getWCRewards()
Async<Payout> createRewardTab(Ref<Group> host);       // of an earlier day's tournament: player().getDTRewards()
