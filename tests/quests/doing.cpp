// Tasks are done by playing.
#include "tests/city/builder.h"
#include "tests/quests/tasks.h"
#include "tests/round/seat.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::ElementsAre;

TEST(DoingTasks, daubs_chests_and_power_ups_count_in_the_round) {
    Seat player({.powerUp = 5}); // double XP
    player.engine->preferences->set("partQuest", 2);
    giveTasks({{DailyQuest::daub, 3}, {DailyQuest::powerUp, 1}, {DailyQuest::particularPowerUp, 1}});
    const auto daub = [&](int number) {
        player.call({number});
        player.daub(number);
    };
    const auto& card = player.card();
    int daubs = 0;
    for (const int number : card.numbers)
        if (number && !card.chests.contains(number) && !card.cash.contains(number) && daubs++ < 3) daub(number);
    player.until([] { return ::player().getnotClaimedDailyChest()[3] == 1; });
    EXPECT_THAT(::player().getnotClaimedDailyChest(), ElementsAre(1, 1, 1, 1));

    giveTasks({{DailyQuest::chest, 1}, {DailyQuest::daub, 1}, {DailyQuest::bingo, 1}});
    daub(*card.chests.begin());
    player.until([&] { return player.account().extended()["quest_info"]["compTask"] == 5; }, 5s);
}

TEST(DoingTasks, a_building_counts_once_it_stands) {
    Builder player;
    giveTasks({{DailyQuest::building, 1}, {DailyQuest::daub, 1}, {DailyQuest::bingo, 1}});
    player.openBuildMode();
    player.build(1);
    EXPECT_THAT(::player().getnotClaimedDailyChest(), ElementsAre(1, 0, 0, 0));
}
