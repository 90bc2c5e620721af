// The daily tasks: how they are drawn and counted, what the server is told, and what a new day or week changes.
#include "tests/state/store.h"

#include <set>

using testing::Each;
using testing::ElementsAre;

// A signed-in player with helpers to lay out tasks, do deeds and let days go by. The constructor
// signs in because the weekly counts are tied to a week that the server names.
class DailyTasks : public Store {
protected:
    using enum DailyQuest;
    DailyTasks() { signIn(); }
    // The weekly data bear 202610 whatever week is passed. With another week the two disagree, and
    // the next reset has to begin a new one.
    void signIn(int tasks = 0, int week = 202610) {
        player().setNewWeekId(week);
        player().setCurrentWeeklyCData({{"weekId", 202610}, {"compTask", tasks}, {"reward", {0, 0, 0}}});
    }
    // Writes three tasks straight into the preferences, past the draw, so that a test knows which
    // slot holds which kind. Each slot of curDayData is a count and a target, and the count goes
    // back to 0; the other fields of the day are kept.
    void have(std::array<DailyQuest, 3> kinds, int target = 1) {
        Record set, day = player().getCurrentDailyQData();
        for (size_t slot = 0; slot < kinds.size(); ++slot) {
            set.push_back({kinds[slot], target});
            day["curDayData"][slot] = {0, target};
        }
        preferences->save({{"currentDQuest", set}, {"currentQuest", day}});
    }
    // Counts down to 0, so times must not be negative.
    void does(DailyQuest deed, int times = 1) {
        while (times--) player().setRawDataForDailyQuest(deed);
    }
    // Plays full days and closes each one with a reset, which makes it part of the history that
    // later draws measure. Five rounds make 75 daubs, 10 chests, 15 power-ups, 5 rounds, 10 cards
    // and 5 bingos a day.
    void live(int days, int rounds) { // with two cards in each
        for (int day = 0; day < days; ++day) {
            for (const auto [deed, often] : {std::pair{daub, 15}, {chest, 2}, {powerUp, 3}, {round, 1}, {card, 2}, {bingo, 1}})
                does(deed, often * rounds);
            clock.setUtc(clock.utc() + 86'400);
            player().resetDailyNWeeklyData();
        }
    }
    // Draws anew a hundred times without moving the clock. A kind that is never drawn has no entry
    // in the result, so comparing whole maps also checks which kinds stay away.
    std::map<DailyQuest, int> asked() { // the most of each kind in a hundred days
        std::map<DailyQuest, int> most;
        for (int day = 0; day < 100; ++day) {
            player().getRandomIdsSet();
            for (const auto& task : player().getCurrentRandomSet()) most[task.kind] = std::max(most[task.kind], task.target);
        }
        return most;
    }
    std::vector<int> counts() {
        std::vector<int> all;
        for (const auto& task : player().getDailyProgress()) all.push_back(task.count);
        return all;
    }
};

TEST_F(DailyTasks, are_three_different_ones_and_mostly_not_yesterdays) {
    live(1, 18);
    player().setProfileData({{"credits", 500}});
    std::set<DailyQuest> yesterday, seen;
    for (const auto& task : player().getCurrentRandomSet()) yesterday.insert(task.kind);
    // The last slot has the hardest task, and its kind is watched apart from the rest because it
    // may not be the same two days running.
    auto hardest = player().getCurrentRandomSet().back().kind;
    for (int day = 0; day < 100; ++day) {
        player().getRandomIdsSet();
        const auto set = player().getCurrentRandomSet();
        ASSERT_EQ(set.size(), 3u);
        std::set<DailyQuest> today;
        size_t again = 0;
        for (size_t slot = 0; slot < 3; ++slot) {
            const auto [kind, target] = set[slot];
            EXPECT_TRUE(today.insert(kind).second);
            // Changing the daub is an easy deed, so it may stand in the first slot only.
            EXPECT_TRUE(kind != changeDaub || slot == 0);
            EXPECT_EQ(target, rules::dailyTask(kind).targets[slot]);
            EXPECT_EQ(player().getDailyProgress()[slot].target, target);
            again += yesterday.count(kind);
            seen.insert(kind);
        }
        // One kind may return from the day before, but not two.
        EXPECT_LT(again, 2u);
        // The exchange gives yesterday's hardest kind for the comparison and keeps today's for the
        // next round of the loop.
        EXPECT_NE(std::exchange(hardest, set.back().kind), set.back().kind);
        yesterday = today;
    }
    EXPECT_EQ(seen.size(), 11u);
}

TEST_F(DailyTasks, ask_for_nothing_that_an_hour_cannot_bring) {
    live(2, 18);
    player().setUnLockedCities(20);
    player().setActiveCity(20);
    // -1 marks a finished city. Only city 20, at index 19, has something left to build, so it is
    // the missing cash that rules the task out below.
    std::vector<int> complete(rules::cityCount, -1);
    complete[19] = 0;
    player().setCityBuildingData(complete);
    // Gives the player just these belongings before a draw. Thirty of each item are held
    // throughout, so shadow items depend on the tokens alone.
    const auto hold = [&](int tokens, int cash, int doubleDaubs) {
        std::vector<int> powerUps(rules::powerUpCount);
        powerUps[3] = doubleDaubs;
        powerUps[4] = 3; // Double XP, which not everybody can use
        const std::vector<int> items(rules::cityCount, 30);
        player().setProfileData({{"credits", tokens}, {"coins", cash}, {"power_ups", powerUps}, {"collections", items}});
    };
    const auto asked = [&] { // the most of each kind in a hundred days
        std::map<DailyQuest, int> most;
        for (int day = 0; day < 100; ++day) {
            player().getRandomIdsSet();
            for (const auto& task : player().getCurrentRandomSet()) most[task.kind] = std::max(most[task.kind], task.target);
            if (most[particularPowerUp]) EXPECT_EQ(player().getParticularQuest(), 1) << "only that one is held";
        }
        return most;
    };
    hold(0, 0, 0);
    auto most = asked();
    for (const auto kind : {building, particularPowerUp, shadowItem}) EXPECT_EQ(most[kind], 0);
    EXPECT_EQ(most[powerUp], 10);
    hold(50, 0, 2);
    // Two Double Daubs are held, so the task asks for two of them at most.
    most = asked();
    EXPECT_EQ(most[particularPowerUp], 2);
    EXPECT_EQ(most[shadowItem], 0) << "they pay for less than three rounds of four cards";
    hold(170, 0, 2);
    EXPECT_EQ(asked()[shadowItem], 2);
}

TEST_F(DailyTasks, ask_for_no_more_than_a_usual_day_brings) {
    // Enters an account with plenty of tokens and power-ups but every city finished, so no
    // building task can be drawn and the maps below have no entry for it.
    const auto comes = [&](const char* uid = "u1") {
        player().enterAccount(uid, {});
        signIn();
        player().setProfileData({{"credits", 500}, {"power_ups", std::vector(rules::powerUpCount, 3)}});
        player().setCityBuildingData(std::vector(rules::cityCount, -1));
    };
    comes();
    const auto atFirst = asked();
    EXPECT_EQ(atFirst.at(bingo), 5);
    EXPECT_EQ(atFirst.at(card), 6);

    live(3, 5);
    // The highest target after days of five rounds. Those of round, power-up, chest, card, bingo
    // and daub equal what live(3, 5) does in a day; the deeds it doesn't contain are asked for
    // once at most.
    const std::map<DailyQuest, int> tenMinutes{
        {changeDaub, 1}, {tournamentRound, 1}, {round, 5}, {powerUp, 15}, {particularPowerUp, 1},
        {chest, 10},     {card, 10},           {bingo, 5}, {daub, 75}};
    EXPECT_EQ(asked(), tenMinutes);
    // This deed alone must not count as a day, or it would pull the usual day down. Neither a
    // month away nor a restart may change the result.
    does(changeDaub); // and goes again: no day of play
    clock.setUtc(clock.utc() + 30 * 86'400);
    start();
    comes();
    EXPECT_EQ(asked(), tenMinutes);
    comes("u2");
    EXPECT_EQ(asked().at(card), 6) << "somebody else begins";
    comes();
    does(tournamentRound);
    live(1, 5);
    EXPECT_EQ(asked().at(tournamentRound), 3) << "now that it is known";

    live(3, 18);
    const auto atLast = asked();
    // Eighteen rounds a day are enough for the full targets of the third slot.
    for (const auto kind : {tournamentRound, round, powerUp, particularPowerUp, chest, card, bingo, shadowItem, daub})
        EXPECT_EQ(atLast.at(kind), rules::dailyTask(kind).targets[2]) << static_cast<int>(kind);
}

TEST_F(DailyTasks, ask_for_no_more_buildings_than_are_left) {
    player().setProfileData({{"coins", 1'000'000}, {"collections", std::vector<int>(rules::cityCount, 99)}});
    // Asks for the most buildings in a hundred draws with this many open cities. The list is
    // filled up with 0, which means unfinished, but cities that are still locked add nothing. With
    // 3 open, 123 and 54321 leave two; opening the fourth, which is 0, makes three.
    const auto most = [&](int cities, Record buildings) {
        player().setUnLockedCities(cities);
        buildings.get_ref<Record::array_t&>().resize(rules::cityCount, 0);
        player().setCityBuildingData(buildings);
        return asked()[building];
    };
    EXPECT_EQ(most(3, {-1, -1, -1}), 0);
    EXPECT_EQ(most(3, {-1, 1234, -1}), 1);
    EXPECT_EQ(most(3, {123, 54321, -1}), 2);
    EXPECT_EQ(most(4, {123, 54321, -1}), 3);
}

TEST_F(DailyTasks, take_remote_targets_only_when_all_can_be_reached) {
    const auto table = [](Record first, size_t rows = 11) {
        Record all(rows, Record{7, 8});
        // Round brackets make a list of that many rows. Braces would make a list of two entries,
        // the number and the row.
        all[0] = std::move(first);
        return all;
    };
    // One bad row refuses the whole table: too few rows, a 0, a text, a fraction, a target too
    // large or a row that isn't a list. The built-in targets then stay, as the row checked below
    // shows.
    for (const auto& bad : {table({1, 2, 3}, 10), table({1, 0, 3}), table({1, "x"}), table({1, 2.5}), table({1, 2'000'000'000}),
                            table(4), Record("much")})
        player().setIdsMaxValue(bad);
    EXPECT_THAT(player().getIdsMaxValue()[10], ElementsAre(25, 50, 75));

    player().setIdsMaxValue(table({7, 8})); // short rows: there is no hard task
    player().getRandomIdsSet();
    EXPECT_EQ(player().getCurrentRandomSet().size(), 2u);
    // Two tasks are drawn, and the third place keeps the 0 of 3 it had before any draw.
    EXPECT_EQ(player().getCurrentDailyQData()["curDayData"], Record({{0, 7}, {0, 8}, {0, 3}}));
}

TEST_F(DailyTasks, are_reported_once_and_keep_their_counts_over_a_restart) {
    does(daub, 2); // before the first draw: daubs, bingos and shadow cards, three of each
    // Neither a deed that isn't among today's tasks nor a kind that doesn't exist may disturb the
    // counts or send anything.
    does(building);
    does(DailyQuest(12));
    start();
    signIn();
    EXPECT_TRUE(requests.empty());
    // Two daubs were kept over the restart, so the first of these four completes the task and is
    // reported. The other three change nothing: the count stops at 3 and no second request goes
    // out. The raw count starts anew with the process and is 4, not 6.
    does(daub, 4);
    EXPECT_THAT(counts(), ElementsAre(3, 0, 0));
    EXPECT_EQ(player().getRawDataForDailyQuest(daub), 4);
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].body, Record({{"weekId", 202610}, {"compTask", 1}, {"rType", "e"}}));
}

TEST_F(DailyTasks, name_the_chest_that_they_fill) {
    std::string chests;
    // Lays out fresh tasks each time and completes one of them, so the weekly count runs from 1 to
    // 21.
    for (int task = 1; task <= 21; ++task) {
        have({daub, bingo, card});
        does(bingo);
        chests += text(requests.back().body, "chType", "-");
    }
    // Every third task fills a chest: 3, 6, 9 and 12 the first kind, 15 and 18 the second, and 21
    // the last. A dash is a report without a chest.
    EXPECT_EQ(chests, "--c1--c1--c1--c1--c2--c2--c3");
}

TEST_F(DailyTasks, find_their_rewards_whatever_the_order_of_the_replies) {
    // Three tasks are done this week already. Card, daub and bingo are therefore reported as 4, 5
    // and 6, in the order of the deeds and not of the slots.
    signIn(3);
    have({daub, bingo, card});
    for (const auto deed : {card, daub, bingo}) does(deed);
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_FALSE(requests[1].body.contains("allT"));
    // The bingo is the sixth of the week and fills a chest, and it is also the last of today's
    // three, so allT goes with it.
    EXPECT_EQ(requests[2].body, Record({{"weekId", 202610}, {"compTask", 6}, {"rType", "m"}, {"chType", "c1"}, {"allT", "at"}}));

    const auto reward = [](int tokens) { return Record{{"token", tokens}}; };
    // The replies come backwards, and each must find the slot of its own task: bingo is 1, card is
    // 2, and the reward for all three goes to 3. The daub's reply is an error, so slot 0 stays
    // empty. Six tasks fill the second weekly chest, at index 1.
    requests[2].answer({{"dReward", reward(5)}, {"allRew", reward(11)}, {"wReward", reward(20)}});
    requests[1].answer({{"isError", true}});
    requests[0].answer({{"dReward", reward(10)}, {"qInfo", {{"weekId", 202610}, {"compTask", 4}}}});
    EXPECT_THAT(player().getnotClaimedDailyChest(), ElementsAre(0, 1, 1, 1));
    EXPECT_THAT(player().getDailyQReward(), ElementsAre(Record(), reward(5), reward(10), reward(11)));
    EXPECT_THAT(player().getNotClaimedWeeklyChest(), ElementsAre(0, 1, 0, 0, 0, 0, 0));
    EXPECT_EQ(player().getCurrentWeeklyCData()["compTask"], 6) << "an older count doesn't undo a task";

    for (const char* uid : {"u1", "u2"}) player().enterAccount(uid, {});
    // For another account the lower count must be taken; the rule that a count doesn't fall holds
    // for one player only.
    signIn(1);
    EXPECT_EQ(player().getCurrentWeeklyCData()["compTask"], 1);
}

TEST_F(DailyTasks, count_the_particular_power_up_twice_when_it_is_asked_for) {
    preferences->set("partQuest", 3); // instant win
    have({powerUp, bingo, card}, 9);
    // No task asks for the particular power-up yet, so using it is counted as any power-up and not
    // as that one.
    player().countPowerUp(7);
    EXPECT_EQ(player().getRawDataForDailyQuest(particularPowerUp), 0);
    have({powerUp, particularPowerUp, card}, 9);
    // Kind 7 is the one that quest 3 means. All three uses count for the first task, and the 7
    // alone counts for the second.
    for (const int kind : {7, 3, 1}) player().countPowerUp(kind);
    EXPECT_THAT(counts(), ElementsAre(3, 1, 0));
}

TEST_F(DailyTasks, begin_anew_with_the_devices_day_and_the_servers_week) {
    struct Case {
        int days, week;
        bool newDay, newWeek;
    };
    for (const auto [days, week, newDay, newWeek] :
         {Case{0, 202610, false, false}, {1, 202610, true, false}, {7, 202611, true, true}}) {
        signIn(4, week);
        // A target of 9 keeps the single daub from completing a task, so a request found below can
        // come only from the new week.
        have({daub, bingo, card}, 9);
        does(daub);
        player().setnotClaimedDailyChest(1, 1);
        player().getNotClaimedWeeklyChest()[0] = 1;
        clock.setUtc(clock.utc() + days * 86400);
        player().resetDailyNWeeklyData();
        EXPECT_EQ(counts()[0], newDay ? 0 : 1) << days;
        EXPECT_EQ(player().getCurrentWeeklyCData()["compTask"], newWeek ? 0 : 4);
        EXPECT_EQ(requests.size(), newWeek ? 1u : 0u);
        // The reset clears waiting rewards in every case, even when no day has passed, so they
        // have to be paid out before it is called.
        EXPECT_THAT(player().getnotClaimedDailyChest(), Each(0));
        EXPECT_THAT(player().getNotClaimedWeeklyChest(), Each(0));
    }
    EXPECT_EQ(requests.at(0).body, Record({{"weekId", 202611}}));

    does(player().getCurrentRandomSet()[0].kind);
    // Drops the report of the new week, so that the last check sees just what follows the restart.
    requests.clear();
    start(); // the server names no week: only the day turns
    clock.setUtc(clock.utc() + 86400);
    player().resetDailyNWeeklyData();
    EXPECT_THAT(counts(), Each(0));
    EXPECT_TRUE(requests.empty());
}

TEST_F(DailyTasks, of_the_next_day_come_also_while_a_reward_waits) {
    player().resetDailyNWeeklyData();
    // The day has been turned by the reset above, so there is nothing to do until midnight.
    EXPECT_FALSE(player().turnTheDay());
    player().setnotClaimedDailyChest(1, 1);
    for (int day = 0; day < 2; ++day) {
        clock.setUtc(clock.utc() + 86400);
        // A waiting reward doesn't stop the new day, and turning the day doesn't throw the reward
        // away. Two days in a row show that this isn't a matter of the first one.
        EXPECT_TRUE(player().turnTheDay());
        EXPECT_TRUE(player().isPayoutLeft());
    }
    // Unlike turnTheDay, the reset clears what is waiting, which is why it has to come after the
    // payout.
    player().resetDailyNWeeklyData(); // once it is paid out
    EXPECT_FALSE(player().isPayoutLeft());
}
