// The daily tasks and the weekly chests.
#pragma once
#include "game/state/days.h"
#include "game/state/tables/daily_tasks.h"

class Quests {
public:
    Quests(const Outside& outside, const Days& days) : preferences(outside.preferences), days(days) {}

    // Today's tasks: {weekId, curDayData: three pairs of count and target, currentDay, claimRew}.
    const Record& getCurrentDailyQData();
    void setCurrentDailyQData(const Record& record);
    // How often each kind of task asks for its deed, by difficulty. The remote key file may change it; what is drawn stays.
    using Targets = std::array<std::array<int, 3>, tables::dailyTasks.size()>;
    const Targets& getIdsMaxValue() const { return targets; }
    void setIdsMaxValue(const Record& rows);

    // The week: {weekId, compTask: tasks completed, reward: tokens, power-ups and cash not yet claimed}.
    Record& getCurrentWeeklyCData() { return week; }
    void setCurrentWeeklyCData(const Record& record);

    // The player has done something once. Whoever runs the tasks hears of it.
    void setRawDataForDailyQuest(DailyQuest done) const {
        if (onQuestEvent) onQuestEvent(done);
    }
    std::function<void(DailyQuest)> onQuestEvent;

    // What waits to be claimed, 1 each: the three tasks and the reward for all of them, and the seven chests.
    std::array<int, 4>& getnotClaimedDailyChest(bool clear = false) {
        if (clear) dailyClaims = {};
        return dailyClaims;
    }
    void setnotClaimedDailyChest(int place, int value) {
        if (place >= 1 && place <= static_cast<int>(dailyClaims.size())) dailyClaims[place - 1] = value;
    }
    std::array<int, 7>& getNotClaimedWeeklyChest(bool clear = false) {
        if (clear) weeklyClaims = {};
        return weeklyClaims;
    }

protected:
    void forgetAccount();

private:
    Preferences& preferences;
    const Days& days;
    Targets targets = tables::taskTargets();
    Record today;
    Record week{{"weekId", 10}, {"compTask", 0}, {"reward", {0, 0, 0}}};
    std::array<int, 4> dailyClaims{};
    std::array<int, 7> weeklyClaims{};
};
