// What a player does in a usual day, and which daily tasks fit into it.
#pragma once
#include "game/state/city_progress.h"
#include "game/state/days.h"
#include "game/state/profile.h"
#include "rules/daily_tasks.h"

// How often each kind of task asks for its deed, by difficulty.
using TaskTargets = std::array<std::vector<int>, rules::dailyTasks.size()>;

class UsualDay {
public:
    UsualDay(const Outside& outside, Days& days, const CityProgress& cities, const Profile& profile)
        : preferences(outside.preferences), days(days), cities(cities), profile(profile) {}

    void remember(const std::vector<int>& did); // on a day that is over: how often each kind's deed

    // The sets that can be drawn after yesterday's kinds: an easy, a medium and a hard one.
    std::vector<std::vector<int>> setsAfter(const std::vector<int>& yesterday, const TaskTargets& targets) const;
    // The power-ups that the player can use so often, as places in rules::particularPowerUps.
    std::vector<int> particularInReach(int times) const;

private:
    using Parts = std::array<std::array<double, rules::dailyTasks.size()>, rules::tasksADay>;
    Parts partsOfTheDay(const TaskTargets& targets) const;
    double partOfTheDay(DailyQuest kind, int target, const std::vector<int>& usual) const;
    static double allTogether(const std::vector<int>& kinds, const Parts& parts);
    std::vector<int> usualDeeds() const;
    bool isInReach(DailyQuest kind, int target, int rounds) const;
    int buildingsInReach(int rounds) const;
    int kindsOfPowerUps() const;
    bool powerUpsAreFree() const;

    Preferences& preferences;
    Days& days;
    const CityProgress& cities;
    const Profile& profile;
};
