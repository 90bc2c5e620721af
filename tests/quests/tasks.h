// A player whose tasks of the day are in the test's hands.
#pragma once
#include "base/preferences.h"
#include "tests/round/at_the_room.h"

// Through the lobby's arrival, which draws the day's tasks.
inline void toTasks(Player& player) {
    ::player().setSHOWDailyChallenge(1);
    ::player().setSHOWDailyTour(1);
    player.toLobby();
    player.wait(3s);
}

// In the place of those that were drawn.
inline void giveTasks(const std::vector<Quests::Drawn>& tasks) {
    Record set, day = player().getCurrentDailyQData();
    for (size_t slot = 0; slot < tasks.size(); ++slot) {
        set.push_back({tasks[slot].kind, tasks[slot].target});
        day["curDayData"][slot] = {0, tasks[slot].target};
    }
    engine().preferences->save({{"currentDQuest", set}, {"currentQuest", day}});
}

// From the end of a round through its popups, until these words show.
inline void pastTheResults(Player& player, const std::string& words) {
    player.until(
        [&] {
            player.engine->step(200ms);
            for (const char* way : {"LATER", "MAYBE LATER", "NO", "Continue"})
                if (!player.all(translated(way)).empty()) return player.tap(translated(way)), false;
            return player.sees(translated(words));
        },
        120s);
}

struct WithTasks : Player {
    explicit WithTasks(PlayerOptions options = {}) : Player(std::move(options)) { toTasks(*this); }

    void does(DailyQuest deed, int times = 1) {
        while (times--) ::player().setRawDataForDailyQuest(deed);
        wait(200ms);
    }
    void doesAll() {
        for (const auto [kind, target] : ::player().getCurrentRandomSet()) does(kind, target);
    }
    void openTasks() {
        const auto name = capitals(translated("Daily Challenge")); // in two lines on the bar
        tap(name.substr(name.rfind(' ') + 1));
        wait(300ms);
    }
    void closeTasks() {
        tap(art::dailyQuest["closeup"]);
        wait(100ms);
    }
    size_t claims() const { return all(translated("Claim")).size(); }
    void openClaim(size_t which = 0) { // from the left
        tap(all(translated("Claim")).at(which)->bounds().middle());
        hurry([this] { return sees(art::avatarNFlag["fastforword_off"]); });
    }
    void takeReward() {
        tap(art::avatarNFlag["fastforword_off"]);
        hurry([this] { return !sees(art::avatarNFlag["fastforword_off"]); });
    }
    Record week() { return account().extended()["quest_info"]; }

private:
    void hurry(const std::function<bool()>& arrived) {
        until([&] { return engine->step(200ms), arrived(); }, 15s);
    }
};
