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

void Quests::setIdsMaxValue(const Record& rows) {
    Targets read;
    if (!rows.is_array() || rows.size() < read.size()) return;
    for (size_t kind = 0; kind < read.size(); ++kind) {
        const auto row = numbersFrom(rows[kind]);
        if (row.size() < read[kind].size() || std::any_of(row.begin(), row.end(), [](int count) { return count < 1; })) return;
        std::copy_n(row.begin(), read[kind].size(), read[kind].begin());
    }
    targets = read;
}
