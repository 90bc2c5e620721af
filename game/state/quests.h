// The daily tasks and the weekly chests. Three tasks are drawn for each day and counted on the device; the server hears of
// each one that is done and grants its reward. Every third task of a week fills a chest.
//
//   player().setRawDataForDailyQuest(DailyQuest::building);   // wherever the player has done something
#pragma once
#include "game/state/usual_day.h"

class Quests {
public:
    static constexpr int allTasks = 4; // the slot after the three tasks: the reward for all of them

    Quests(const Outside& outside, Days& days, const CityProgress& cities, const Profile& profile)
        : preferences(outside.preferences), random(outside.random), request(outside.request), days(days),
          usualDay(outside, days, cities, profile) {}

    // ---- what the player does
    void setRawDataForDailyQuest(DailyQuest done); // once, in a round: it counts for the day on which that began
    void countToday(DailyQuest done) { turnTheDay(), setRawDataForDailyQuest(done); } // anywhere else
    void countPowerUp(int kind);                        // 1 to 10; it may be the particular one as well
    int getRawDataForDailyQuest(DailyQuest kind) const; // how often since the start of the game or of the day
    void resetRawData() { raw = {}; }

    // ---- the day
    // A new day of the device brings new tasks, a new week of the server empty chests, each at its hour. Nothing waits to be
    // claimed afterwards: what wasn't is in the week's `reward`, so pay that out first.
    bool isNewDay();
    bool isNewWeek() const;
    void resetDailyNWeeklyData();
    bool turnTheDay();                               // and the week, in the middle of something; true when it has
    bool isPayoutLeft() const { return payoutLeft; } // of what nobody had claimed by then: for the next calm moment
    void getRandomIdsSet();                          // draws the tasks

    struct Drawn {
        DailyQuest kind;
        int target;
        bool operator==(const Drawn&) const = default;
    };
    std::vector<Drawn> getCurrentRandomSet() const; // easy, medium, hard

    // {weekId, curDayData: three pairs of count and target, currentDay, date, claimRew, did: how often what each kind asks for}
    const Record& getCurrentDailyQData();
    void setCurrentDailyQData(const Record& record);
    struct Progress {
        int count, target;
        bool done() const { return count >= target; }
    };
    std::vector<Progress> getDailyProgress(); // its pairs

    // What screens and events call a kind of task.
    static auto getDailyQuestName(DailyQuest kind) {
        return std::pair{rules::dailyTask(kind).before, rules::dailyTask(kind).after};
    }
    static std::string_view getDailyQuestImgName(DailyQuest kind) { return rules::dailyTask(kind).image; }
    static std::string_view getDailyQuestLogName(DailyQuest kind) { return rules::dailyTask(kind).log; }

    // The power-up that today's task means, as a place in rules::particularPowerUps, from 1.
    int getParticularQuest();
    void setParticularQuest();
    static std::string_view getParticularPowerupName(int place) { return rules::particularPowerUp(place).image; }
    static std::string_view getOriginalIdName(int place) { return rules::particularPowerUp(place).name; }
    static int getOriginalIdPowerupQuest(int place) { return rules::particularPowerUp(place).kind; }

    // The remote key file may change the targets; what is drawn stays.
    const TaskTargets& getIdsMaxValue() const { return targets; }
    void setIdsMaxValue(const Record& rows);

    // ---- the week: {weekId, compTask: tasks completed, reward: tokens, power-ups and cash not yet claimed}
    Record& getCurrentWeeklyCData() { return week; }
    void setCurrentWeeklyCData(const Record& record);
    void enterWeek(const Record& record); // the server's, at an entry: the last word that it has missed is told again

    // ---- what waits to be claimed, 1 each: the four slots of the day, and the seven chests
    std::array<int, allTasks>& getnotClaimedDailyChest(bool clear = false);
    void setnotClaimedDailyChest(int slot, int value);
    std::array<int, rules::chestCount>& getNotClaimedWeeklyChest(bool clear = false);

    // Their rewards: {token, cash, powerup: a kind for each, counted from 0}. Null: there is none.
    const std::array<Record, allTasks>& getDailyQReward() const { return dailyRewards; }
    bool isAllTasksOwed() const { return allTasksOwed; } // the answer was lost: the next visit to the lobby pays it
    void setDailyQReward(int slot, const Record& reward);
    const Record& getWeekQReward() const { return weeklyReward; }
    void setWeekQReward(const Record& reward) { weeklyReward = reward; }

protected:
    void forgetAccount();

private:
    void beginWeek(int weekId);
    Record dayRecord(const Record& pairs) const;
    void report(size_t task, bool allDone);
    void takeAnswer(const Record& reply);
    void takeRewards(const Record& reply, int slot, int chest);
    static TaskTargets usualTargets();

    Preferences& preferences;
    Random& random;
    decltype(Outside::request) request;
    Days& days;
    UsualDay usualDay;

    TaskTargets targets = usualTargets();
    std::array<int, rules::dailyTasks.size()> raw{}, lately{}; // the second isn't in the day's record yet
    Record today;
    Record week{{"weekId", 10}, {"compTask", 0}, {"reward", {0, 0, 0}}};
    std::array<int, allTasks> dailyClaims{};
    std::array<int, rules::chestCount> weeklyClaims{};
    std::array<Record, allTasks> dailyRewards;
    Record weeklyReward;
    bool allTasksOwed = false, payoutLeft = false;
};
