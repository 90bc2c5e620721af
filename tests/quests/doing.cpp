// Tasks are done by playing.
#include "game/connection/connection.h"
#include "tests/city/builder.h"
#include "tests/quests/tasks.h"
#include "tests/round/seat.h"
#include "tests/tutorial/newcomer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Mishap;
using testing::Each;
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
    // Leaves out the empty cell, whose number is 0, and the numbers with a chest or cash. The
    // counter is the last condition, so it rises for plain numbers only and the first three of
    // them are daubed.
    for (const int number : card.numbers)
        if (number && !card.chests.contains(number) && !card.cash.contains(number) && daubs++ < 3) daub(number);
    // The fourth entry turns to 1 when all three tasks are done, so waiting for it covers the
    // other three as well.
    player.until([] { return ::player().getnotClaimedDailyChest()[3] == 1; });
    EXPECT_THAT(::player().getnotClaimedDailyChest(), ElementsAre(1, 1, 1, 1));

    // One daub on a chest does two of the new tasks, the chest and the daub, while the bingo stays
    // open. With the three done before, compTask reaches 5.
    giveTasks({{DailyQuest::chest, 1}, {DailyQuest::daub, 1}, {DailyQuest::bingo, 1}});
    daub(*card.chests.begin());
    player.until([&] { return player.account().extended()["quest_info"]["compTask"] == 5; }, 5s);
}

TEST(DoingTasks, games_cards_bingos_and_shadow_cards_count_when_the_round_is_over) {
    using enum DailyQuest;
    // The same play is measured against two sets. Four cards and one bingo finish the whole first
    // set, which gives four "Claim": three tasks and the chest for all. In the second only the
    // shadow card is done, leaving 4/5 cards, 1/2 bingos and one "Claim".
    for (const auto& tasks :
         {std::vector<Quests::Drawn>{{round, 1}, {card, 4}, {bingo, 1}}, {{shadowItem, 1}, {card, 5}, {bingo, 2}}}) {
        Seat player({.cards = 4});
        ::player().setAutoPowerUp(false);
        giveTasks(tasks);
        int shadow = 0;
        while (!player.card(shadow).shadow) ++shadow;
        player.call({player.column(4)[0]});                      // the round has begun
        if (shadow >= 2) player.tap(art::game["pagenumber1-2"]); // to the second page
        player.wait(500ms);
        for (const int number : player.column(0, shadow)) {
            player.call({number});
            player.daub(number, shadow);
        }
        player.until([&] { return player.card(shadow).hasBingo(); });
        player.tap(art::game["Bingo_on"]); // the shadow card lies in front
        player.until([&] { return player.seat().shadowCards == 1; }, 5s);
        // The bingo is already won, but no reward may be asked for while the round still runs.
        EXPECT_EQ(player.asked("dailyQuestReward"), 0);

        player.server().pace = 50;
        player.until([&] { return !player.round(); });
        player.server().pace = 1;
        pastTheResults(player, "DAILY TASK");
        EXPECT_EQ(player.all("Claim").size(), tasks[0].kind == round ? 4u : 1u);
        EXPECT_EQ(player.sees("4/5") && player.sees("1/2"), tasks[0].kind == shadowItem);
    }
}

TEST(DoingTasks, a_building_counts_once_it_stands_whatever_becomes_of_its_answer) {
    Builder player;
    giveTasks({{DailyQuest::building, 5}, {DailyQuest::daub, 1}, {DailyQuest::bingo, 1}});
    const auto counted = [] { return ::player().getDailyProgress()[0].count; };
    player.openBuildMode();
    player.build(1);
    EXPECT_EQ(counted(), 1);
    int building = 1;
    // Buildings 2, 3 and 4 each meet another mishap. The count must equal the number of buildings
    // after every one: less would mean a lost answer lost the task, more that a repeated or late
    // answer counted twice.
    for (const Mishap& mishap : {Mishap{Mishap::cut}, Mishap{Mishap::drop}, Mishap{.kind = Mishap::delay, .seconds = 25}}) {
        player.server().mishap("addCityBuildings", mishap);
        player.build(++building);
        player.until([&] { return player.stars() == building; }, 40s); // the next entry tells
        player.wait(15s);
        player.tap("Continue"); // after "Connection Interrupted"
        EXPECT_EQ(counted(), building);
    }
    // The fifth building is ordered and the player leaves without seeing the answer, so coming
    // back has to bring the count to 5. That finishes the one task that building can do, hence
    // compTask 1.
    player.server().mishap("addCityBuildings", {Mishap::drop});
    player.order(5);
    player.wait(1s);
    player.comeBack();
    EXPECT_EQ(counted(), 5);
    EXPECT_EQ(player.account().extended()["quest_info"]["compTask"], 1);
}

TEST(DoingTasks, a_newcomer_who_loses_the_line_while_welcomed_is_paid_for_the_first_day) {
    Newcomer player;
    player.tap("Collect");
    player.wait(500ms); // the balances count up
    // The line is cut while the newcomer is being welcomed and restored before the first round, so
    // the tasks played afterwards must still reach the server.
    player.unplug();
    player.until("Hey there! I am Wexley. Welcome to Pellory");
    player.plug();
    player.until([] { return connection().isConnected(); });
    player.step = Newcomer::greeting;

    giveTasks({{DailyQuest::daub, 5}, {DailyQuest::bingo, 1}, {DailyQuest::card, 4}});
    player.goOnTo(Newcomer::bingo);
    player.callBingo();
    player.wait(1s);
    player.sitOutRound();
    player.until("CONGRATULATIONS!");
    player.wait(1s);
    // Added up this is 47 of the first kind and 9 of the second, with none of the third.
    const Record all{2 + 5 + 10 + 10 + 20, 0 + 1 + 2 + 3 + 3, 0}; // the tasks, all three of them, and the chest
    EXPECT_EQ(player.account().extended()["quest_info"],
              Record({{"weekId", player.server().now().week()}, {"compTask", 3}, {"reward", all}}));
}

TEST(DoingTasks, last_weeks_chest_is_gone_also_for_who_loses_the_line_as_the_week_turns) {
    Builder player;
    // Two finished tasks are left over from the week that ends with the clock's jump of seven
    // days. The compTask of 1 at the end, and not 3, shows that they weren't carried over.
    player.account().extended()["quest_info"]["compTask"] = 2;
    player.engine->clock.setUtc(player.engine->clock.utc() + 7 * 86'400);
    player.restart();
    player.toLobby();
    // The connection goes just after the return to the lobby in the new week, and the first
    // building is placed only once it is back.
    player.unplug();
    player.wait(5s); // the clouds part
    player.plug();
    player.until([] { return connection().isConnected(); });

    giveTasks({{DailyQuest::building, 1}, {DailyQuest::daub, 1}, {DailyQuest::bingo, 1}});
    player.openBuildMode();
    player.build(1);
    EXPECT_EQ(player.account().extended()["quest_info"],
              Record({{"weekId", player.server().now().week()}, {"compTask", 1}, {"reward", {2, 0, 0}}}));
    EXPECT_THAT(::player().getNotClaimedWeeklyChest(), Each(0));
}
