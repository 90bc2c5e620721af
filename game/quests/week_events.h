// Events about the rewards of tasks and chests tell where in the week they happen.
#pragma once
#include "game/shell/firebase.h"
#include "game/state/player.h"

inline void logWeek(const char* event, Record details = Record::object()) {
    details.update({{"dayId", player().getNoOfGameDays()}, {"remDay", player().getWeeklyRemainingDays()}});
    if (const auto week = player().getNewWeekId()) details["weekId"] = *week;
    logEvent(event, details);
}
