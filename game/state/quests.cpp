#include "game/state/quests.h"

const Record& Quests::getCurrentDailyQData() {
    if (const Record& kept = preferences.get("currentQuest"); kept.is_object()) return kept;
    today = {{"curDayData", {{0, 3}, {0, 3}, {0, 3}}}, {"currentDay", days.getTodaysDayOfWeek()}, {"claimRew", 0}};
    if (const auto weekId = days.getNewWeekId()) today["weekId"] = *weekId;
    setCurrentDailyQData(today);
    return today;
}

void Quests::setCurrentDailyQData(const Record& record) {
    if (record.contains("weekId") && record.contains("curDayData") && record.contains("currentDay"))
        preferences.set("currentQuest", record);
}

void Quests::setCurrentWeeklyCData(const Record& record) {
    if (Record read = recordFrom(record); !field(read, "weekId").is_null()) week = std::move(read);
}
