// The end of a day, the wheel, the league and the tasks.
#include "tests/state/store.h"
#include <gtest/gtest.h>

using testing::ElementsAre;

// The tests run the daily countdown, the wheel's tier, the league and the tasks against a clock
// they move themselves. pass() lets timers run second by second, sleep() jumps ahead like a phone
// that was off, and start() begins again with what the preferences have kept. When the countdown
// is over, both marks for the finished day are set and the wheel's spins are forgotten. Broken
// messages are mixed in to show that they leave the former state alone.
TEST_F(Store, ends_the_day_when_its_time_is_up) {
    player().saveTierValues(5);
    player().setDailyTourData({{"remainTime", 60'000}, {"timerId", 77}});
    player().setDailyTourData({{"remainTime", 5000}}); // takes the place of the first countdown
    // The second message names no day, so the first one's stays.
    EXPECT_EQ(player().getUTCDayId(), 77);
    pass(4s);
    // A countdown left over from the first message would be a second timer here.
    EXPECT_EQ(timers.count(), 1u);
    EXPECT_EQ(player().getDailyTourTimer(), 1);
    EXPECT_FALSE(player().getDT24Done());
    // Five spins make tier 5 / 3 + 1 = 2, and the end of the day brings it back to 1.
    EXPECT_EQ(player().getTier(), 2);
    pass(1s);
    EXPECT_EQ(player().getDailyTourTimer(), 0);
    EXPECT_TRUE(player().getDT24Done());
    EXPECT_TRUE(player().getPS24Done());
    EXPECT_EQ(player().getTier(), 1);

    player().setDT24Done(false); // again until the next day is told
    player().saveTierValues(6);
    pass(1s);
    // The countdown runs on below zero, and each second there ends the day again, until a new time
    // is set.
    EXPECT_EQ(player().getDailyTourTimer(), -1);
    EXPECT_TRUE(player().getDT24Done());
    EXPECT_EQ(player().getTierValues(), 0);
    player().setDailyTourTimer(3600);
    player().setDT24Done(false);
    pass(2s);
    EXPECT_FALSE(player().getDT24Done());
}

TEST_F(Store, ends_the_day_that_the_phone_slept_through) {
    player().setDailyTourTimer(3600);
    pass(1s);
    sleep(24h);
    // The time left comes from the clock and not from counted ticks: one second and then 86,400
    // are taken from 3600.
    EXPECT_EQ(player().getDailyTourTimer(), 3599 - 86400);
    EXPECT_TRUE(player().getDT24Done());

    player().setDailyTourTimer(3600);
    player().saveTierValues(5);
    sleep(24h);
    // The old countdown ran out during the sleep. It has to be settled before the new time
    // replaces it, or yesterday's five spins would last into the new day.
    player().setDailyTourTimer(3600); // the lobby hears of the next day before a second has passed
    EXPECT_EQ(player().getTierValues(), 0);
}

TEST_F(Store, ignores_a_day_without_a_time) {
    EXPECT_EQ(player().getDailyTourTimer(), std::nullopt);
    // None of these may start a countdown. The time must stay unknown and not become 0, which
    // would mean that the day is over.
    for (const Record& bad :
         {Record(), Record("x"), Record({{"remainTime", {1}}, {"timerId", "x"}}), Record({1, 2}), Record({{"remainTime", -1}})})
        player().setDailyTourData(bad);
    EXPECT_EQ(player().getDailyTourTimer(), std::nullopt);
    EXPECT_EQ(player().getUTCDayId(), 0);
    // Adding needs a list to add to. Without one the new entry is dropped.
    player().updateDailyTourPrevData({1});
    EXPECT_TRUE(player().getDailyTourPrevData().is_null());
    player().setDailyTourPrevData({1, 2});
    player().updateDailyTourPrevData({3});
    EXPECT_EQ(player().getDailyTourPrevData(), Record({1, 2, 3}));
}

TEST_F(Store, raises_the_tier_of_the_wheel_with_every_spin) {
    // The first entry is the tier before any spin. It rises with every third spin, and the count
    // stops at six, so spins seven and eight change nothing.
    std::vector<int> tiers{player().getTier()};
    for (int spin = 1; spin <= 8; ++spin) {
        player().saveTierValues();
        tiers.push_back(player().getTier());
    }
    EXPECT_THAT(tiers, ElementsAre(1, 1, 1, 2, 2, 2, 3, 3, 3));
    start();
    EXPECT_EQ(player().getTierValues(), 6);
    // The count is not stored as a plain number. Whatever doesn't have the expected form counts as
    // no spins, so such a value can't raise the tier.
    for (const Record& forged : {Record("6"), Record("110"), Record(6), Record(std::string(5000, '1')), Record("")}) {
        preferences->set("tierValues", forged);
        EXPECT_EQ(player().getTierValues(), 0) << forged;
    }
    for (const auto& [spins, kept] : {std::pair{4, 4}, {-3, 0}, {99, 6}}) {
        player().saveTierValues(spins);
        EXPECT_EQ(player().getTierValues(), kept) << spins;
    }
}

TEST_F(Store, begins_a_challenge_a_day) {
    EXPECT_EQ(player().getTotalBingoDC(), 10);
    player().setUTCDayId(8);
    player().setDailyChallengeCollect(true);
    // This takes the day from the ID set above, so that has to come first. It also takes back the
    // mark that the reward was collected.
    player().setDailyChallengeDay();
    EXPECT_EQ(player().getDailyChallengeDay(), 8);
    EXPECT_FALSE(player().getDailyChallengeCollect());
}

TEST_F(Store, finds_the_player_in_the_league) {
    // The uid may come as a number, while the player's own ID is text, so 42 must match "42". The
    // last row is no record and is passed over.
    const Record rows{{{"uid", "u1"}, {"rank", 1}}, {{"uid", 42}, {"rank", 4}}, "noise"};
    player().setWeeklyChallengeData({{"leagueId", 2}, {"list", rows}}); // nobody has joined yet
    EXPECT_EQ(player().getLeagueRank(), std::nullopt);
    player().setLocalID("42");
    player().setWeeklyChallengeData({{"leagueId", 3}, {"remainingTime", 86'400'000}, {"list", rows}});
    EXPECT_EQ(player().getLeagueId(), 3);
    EXPECT_EQ(player().getLeagueRank(), 4);
    // The time left is in milliseconds and makes exactly one day, so this is the seventh day.
    EXPECT_EQ(player().getWeekDay(), 7);
    EXPECT_EQ(player().getUserWeeklyLeagueData()["rank"], 4);

    // Put aside before the next messages replace the table.
    player().setOldWeeklyChallengeData(player().getWeeklyChallengeData());
    player().setWeeklyChallengeData({{"list", "none"}});
    player().setWeeklyChallengeData(Record());
    // The rank last known stays, though the player's row has gone with the table.
    EXPECT_EQ(player().getLeagueRank(), 4);
    EXPECT_TRUE(player().getUserWeeklyLeagueData().is_null());
    start();
    // The row is looked up by the player's ID, which has to be set again after a start.
    player().setLocalID("42");
    EXPECT_EQ(player().getUserOldWeeklyLeagueData()["rank"], 4);
}

TEST_F(Store, takes_whole_league_tables_only) {
    // The last row is one number short, so the whole table is refused and the built-in 75 stays.
    Record rows{{1, 5, 1, 2, 3}, {6, 9, 0, 0, 0}, {0, 0, 0, 0, 0}, {0, 0, 0, 0, 0}, {0, 0, 0, 0}};
    player().setWeeklyLeagueInfo(rows);
    EXPECT_EQ(player().getWeeklyLeagueInfo()[4].lowest, 75);
    rows[4].push_back(0);
    player().setWeeklyLeagueInfo(rows);
    // With the missing number added the table is taken. The second number of a row is the highest
    // rank.
    EXPECT_EQ(player().getWeeklyLeagueInfo()[0].highest, 5);
    EXPECT_EQ(player().getWeeklyChallLeagueNames(5), "diamond");
    EXPECT_EQ(player().getWeeklyChallLeagueNames(6), "");
}

TEST_F(Store, keeps_the_days_tasks_once_the_week_is_known) {
    const Record fresh{{"curDayData", {{0, 3}, {0, 3}, {0, 3}}}, {"currentDay", 1}, {"date", 2026061}, {"claimRew", 0}};
    EXPECT_EQ(player().getCurrentDailyQData(), fresh);
    // Without a week the tasks can be read but are not saved.
    EXPECT_FALSE(preferences->has("currentQuest"));
    player().setNewWeekId(202610);
    EXPECT_EQ(player().getCurrentDailyQData()["weekId"], 202610);
    clock.setUtc(QuietEngine::morning + 86400);
    start();
    EXPECT_EQ(player().getCurrentDailyQData()["currentDay"], 1); // until the engine of the tasks begins a new day

    player().setCurrentWeeklyCData({{"compTask", 5}});
    // The record came without a week, so the current one is filled in: 10, the end of 202610.
    EXPECT_EQ(player().getCurrentWeeklyCData()["weekId"], 10);
    // A record that names another week is taken as well, here as text.
    player().setCurrentWeeklyCData(R"({"weekId":7,"compTask":5})");
    EXPECT_EQ(player().getCurrentWeeklyCData()["compTask"], 5);
}
