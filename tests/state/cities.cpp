// Cities, their buildings, and the tables that both sides know.
#include "tests/state/store.h"
#include <gtest/gtest.h>

#include <set>

// The tests hand the player's state values such as a server may send, sound or broken, and read
// them back to see what is kept, limited or replaced by a default. Cities and buildings count from
// 1 in the getters, while the lists behind them count from 0. Lists can arrive as records or as
// text, and an unusable one leaves the former in place. The last test needs no player and checks
// that the rule tables grow from city to city and from level to level.
TEST_F(Store, counts_buildings) {
    struct Case {
        Record entry;
        int locked, stars;
    };
    // The digits of an entry are finished buildings: 132 has three, so of five buildings two are
    // locked. Text with digits counts like a number, while null and other text count as 0. The
    // entry -1 stands for a completed city, with nothing locked and -1 as its count. Seven digits
    // give seven stars, but the locked ones don't fall below 0.
    const Case cases[]{{0, 5, 0},     {132, 2, 3},     {12345, 0, 5}, {-1, 0, -1},
                       {"152", 2, 3}, {nullptr, 5, 0}, {"x", 5, 0},   {1234567, 0, 7}};
    for (const auto& [entry, locked, stars] : cases) {
        SCOPED_TRACE(entry.dump());
        player().setCityBuildingData({0, entry, -1});
        player().setActiveCity(2);
        EXPECT_EQ(player().getLockedBuildingCount(), locked);
        EXPECT_EQ(player().getCollectionCountArray(2), stars);
    }
    player().setCityBuildingData("[0,-1,13,-1]");
    // The text breaks off, so the list before it stays, with its two completed cities.
    player().setCityBuildingData("[0,-1"); // no list
    EXPECT_EQ(player().getAchievementsCompleted(), 2);
    // The list has four cities. A number outside it counts as a city where nothing is built.
    for (const int noCity : {-1, 0, 5, 99}) EXPECT_EQ(player().getLockedBuildingCount(noCity), 5) << noCity;
    // This works only because the getter returns a reference. Index 0 is city 1, and one digit
    // leaves 5 - 1 = 4 locked.
    player().getCityBuildingData()[0] = 1; // build mode changes it in place
    EXPECT_EQ(player().getLockedBuildingCount(1), 4);
}

TEST_F(Store, starts_in_the_first_city) {
    EXPECT_EQ(player().getActiveCity(), 1);
    // The number is held between 1 and 35, and what can't be read as a number opens the first
    // city.
    const std::pair<Record, int> cases[]{{9, 9}, {"12", 12}, {nullptr, 1}, {"[]", 1}, {99, 35}, {-4, 1}};
    for (const auto& [sent, open] : cases) {
        player().setUnLockedCities(sent);
        EXPECT_EQ(player().getUnLockedCities(), open) << sent;
    }
    // Unlike the count of open cities, a stored city that is out of range is not moved to the
    // nearest one but falls back to the first.
    preferences->set("activeCity", 99);
    EXPECT_EQ(player().getActiveCity(), 1);
}

TEST_F(Store, knows_every_city_by_name) {
    EXPECT_EQ(player().getCityName(1), "London");
    EXPECT_EQ(player().getCityName(35), "Krakow");
    EXPECT_EQ(player().getCityName(0), "");
    EXPECT_EQ(player().getCityName(36), "");
    // This list counts from 0, so index 34 is city 35.
    EXPECT_EQ(player().getlevelArr()[34], 115);
}

TEST_F(Store, knows_what_buildings_take_and_give) {
    EXPECT_EQ(player().getBuildingReqsCash(3, 2), 3600);
    EXPECT_EQ(player().getBuildingReqsCash(1, 4), 1750);
    // A city or building outside the table costs 5 and is no error.
    EXPECT_EQ(player().getBuildingReqsCash(40, 1), 5);
    EXPECT_EQ(player().getBuildingReqsCash(1, 6), 5);
    EXPECT_EQ(player().getBuildingReqsCollection(35, 4), 23);
    EXPECT_EQ(player().getBuildingRewardsToken(1, 2), std::nullopt);
    EXPECT_EQ(player().getBuildingRewardsPowerUps(1, 2), 1);
    EXPECT_EQ(player().getBuildingRewardsCash(22, 5), 125000);
    EXPECT_EQ(player().getCityTreasureCount(35), 300);
    EXPECT_EQ(player().getCityTreasureCount(36), std::nullopt);
}

TEST_F(Store, takes_the_remote_file_of_buildings) {
    // None of the three is a usable table, so the built-in numbers below still hold.
    player().setBuildingReqs({{"cash", "much"}});
    player().setBuildingReqs(Record());
    player().setCityTreasureCount("few");
    EXPECT_EQ(player().getBuildingReqsCash(1, 1), 500);
    EXPECT_EQ(player().getCityTreasureCount(1), 5);

    // A row is a building and a column a city, so the 8 is for building 1 in city 2. The second
    // row is no list, and building 2 then has no price at all: a usable file replaces the whole
    // table, and gaps are not filled from the built-in one.
    player().setBuildingReqs({{"cash", {{7, "8", -9, nullptr}, "row"}}, {"collections", {{1}}}});
    player().setBuildingRewards({{"token", {{4}}}});
    player().setCityTreasureCount({6, 7});
    EXPECT_EQ(player().getBuildingReqsCash(1, 1), 7);
    EXPECT_EQ(player().getBuildingReqsCash(2, 1), 8);
    EXPECT_EQ(player().getBuildingReqsCash(3, 1), std::nullopt); // nobody is paid for building
    EXPECT_EQ(player().getBuildingReqsCash(4, 1), std::nullopt);
    EXPECT_EQ(player().getBuildingReqsCash(1, 2), std::nullopt);
    EXPECT_EQ(player().getBuildingRewardsToken(1, 1), 4);
    EXPECT_EQ(player().getBuildingRewardsCash(1, 4), std::nullopt);
    EXPECT_EQ(player().getCityTreasureCount(2), 7);
    EXPECT_EQ(player().getCityTreasureCount(3), std::nullopt);
}

TEST(Tables, agree_with_the_games_rules) {
    const std::set withoutFrame{1, 2, 4, 5, 6, 7, 9, 11};
    for (int city = 1; city <= rules::cityCount; ++city) {
        SCOPED_TRACE(city);
        const auto reward = rules::collectionReward(city);
        EXPECT_EQ(reward.frame, !withoutFrame.contains(city));
        EXPECT_EQ(reward.tokens, city <= 10 ? 5 : city <= 20 ? 8 : 10);
        // The first city has none before it to compare with.
        if (city == 1) continue;
        const auto &before = rules::cities[city - 2], &here = rules::cities[city - 1];
        EXPECT_GT(here.level, before.level);
        // The collection may stay the same from one city to the next. The other three must grow.
        EXPECT_GE(here.collection, before.collection);
        EXPECT_GT(here.treasure, before.treasure);
        EXPECT_GT(here.cash, before.cash);
    }
    for (int level = 2; level <= rules::levelCount; ++level)
        EXPECT_GT(rules::experience[level - 1], rules::experience[level - 2]) << level;
    EXPECT_EQ(rules::puzzleReward(40)->cash, 2000);
    EXPECT_EQ(rules::puzzleReward(40)->token, 100);
    EXPECT_EQ(rules::puzzleReward(41), std::nullopt);
}
