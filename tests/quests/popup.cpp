// The window of the tasks: what it shows, and that every reward is paid once.
#include "game/connection/connection.h"
#include "tests/quests/tasks.h"
#include "tests/support/analytics.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using server::Mishap;
using testing::IsSupersetOf;

TEST(QuestPopup, words_each_task_and_counts_the_day_down) {
    WithTasks player;
    // The preference is stored before the tasks are given and the window is opened, so that the
    // window is built with it already in place.
    player.engine->preferences->set("partQuest", 3);
    giveTasks({{DailyQuest::building, 1}, {DailyQuest::particularPowerUp, 2}, {DailyQuest::shadowItem, 1}});
    // One use out of two puts this task at 1/2, while the untouched ones stay at 0/1. The window
    // has to show both states side by side.
    player.does(DailyQuest::particularPowerUp);
    player.openTasks();
    EXPECT_THAT(player.texts(), IsSupersetOf({"DAILY TASK", "Build 1", " building", "Use Instant Win", "2 times", " shadow card",
                                              "0/1", "1/2", "TASK 4", "Collect"}));
    EXPECT_TRUE(player.sees(art::dailyQuest["useinstantwin"]));
    player.wait(1s);
    EXPECT_TRUE(player.sees("15:59:"));

    player.tap("WEEKLY");
    EXPECT_THAT(player.texts(), IsSupersetOf({"WEEKLY QUEST", "CHEST REFRESHES IN 6 DAYS", "CHEST 7"}));
    EXPECT_FALSE(player.sees("TASK 1"));
    // Seven chests, one for each day, and each waits for the three tasks of its day.
    EXPECT_EQ(player.all("0/3").size(), 7u);
    player.tap("DAILY");
    // The countdown is read on both sides of this jump: 15:59 before it and 13:59 after it. The
    // second of waiting that follows lets the text catch up.
    player.engine->step(2h);
    player.wait(1s);
    EXPECT_TRUE(player.sees("13:59:"));
}

TEST(QuestPopup, keeps_a_number_with_its_counting_word) {
    WithTasks player({.language = "ja"});
    giveTasks({{DailyQuest::round, 2}, {DailyQuest::particularPowerUp, 2}, {DailyQuest::shadowItem, 3}});
    player.openTasks();
    // The list holds whole pieces of text. A line break between 2 and ラウンド would leave two shorter
    // pieces, and the match would fail.
    EXPECT_THAT(player.texts(), IsSupersetOf({"プレイ:", "2ラウンド", "2回", "ビンゴ:", "3枚のシャドウカード"}));
}

TEST(QuestPopup, keeps_the_name_of_a_chest_beside_its_lock) {
    WithTasks player({.language = "it"});
    player.openTasks();
    player.tap("7 GIORNI");
    ASSERT_TRUE(player.sees("FORZIERE 7"));
    // The area that both boxes have in common must be empty. The ASSERT above comes first because
    // a name that isn't shown can't be measured.
    EXPECT_TRUE(player.where("FORZIERE 7").shared(player.where(art::dailyQuest["lockicon"])).empty());
}

TEST(QuestPopup, a_week_of_tasks_leads_to_the_seventh_chest) {
    WithTasks player;
    const int before = player.account().tokens();
    int won = 0;
    for (int day = 1; day <= 7; ++day) {
        // The daub task needs two deeds. doesAll reads each target back from the drawn set and
        // repeats the deed that often.
        giveTasks({{DailyQuest::daub, 2}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
        player.doesAll();
        player.openTasks();
        // Three tasks and the reward for doing all three make four buttons. With any other number
        // the loop below would claim the wrong things, hence the ASSERT.
        ASSERT_EQ(player.claims(), 4u) << day;
        while (player.claims()) player.openClaim(), player.takeReward();
        EXPECT_EQ(player.all("Completed").size(), 3u);
        EXPECT_TRUE(player.sees("Collected"));

        player.tap("WEEKLY");
        ASSERT_EQ(player.claims(), 1u) << day;
        // The small overlay belongs to the first six days. On the seventh the big chest opens, and
        // it must be gone.
        EXPECT_EQ(player.sees(art::dailyQuest["chestsmalloverlay"]), day < 7);
        player.openClaim();
        player.takeReward();
        EXPECT_EQ(player.all("Completed").size(), static_cast<size_t>(day));
        player.closeTasks();
        EXPECT_TRUE(player.agreesWithServer());
        // Opening the window afresh shows whether a claimed reward comes back. After the tasks and
        // the chest of the day, nothing may be left to claim.
        player.openTasks();
        EXPECT_EQ(player.claims(), 0u);

        // The balance is put back to its starting value every evening, so this difference is the
        // income of one day and not of all days so far.
        const int today = player.account().tokens() - before;
        won += today;
        player.account().addTokens(-today); // who hoards them would win fewer
        // One day in seconds. The restart and the arrival in the lobby must come after it, for the
        // arrival draws the new day's tasks.
        player.engine->clock.setUtc(player.engine->clock.utc() + 86'400);
        player.restart();
        toTasks(player);
        EXPECT_EQ(::player().getDailyProgress()[0].count, 0);
    }
    // Every day pays 2, 5 and 10 for the tasks and 10 for all of them, 27 in total. The chests add
    // 20 on four days, 40 on two and 100 on the last: 189 + 80 + 80 + 100 = 449.
    EXPECT_EQ(won, 7 * (2 + 5 + 10 + 10) + 4 * 20 + 2 * 40 + 100);
    // The seventh turn of the loop has moved the clock into the next week, so the record starts
    // again from zero under a new week's number.
    EXPECT_EQ(player.week(), Record({{"weekId", player.server().now().week()}, {"compTask", 0}, {"reward", {0, 0, 0}}}));
}

TEST(QuestPopup, shows_a_reward_only_as_far_as_the_server_pays_it) {
    WithTasks player;
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
    player.doesAll();
    player.openTasks();
    const int before = player.account().tokens();

    // The place is taken now, while the button can still be found. The tap further down goes to
    // the same spot once the prizes lie over it.
    const Point closing = player.where(art::dailyQuest["closeup"]).middle();
    player.openClaim(2);
    EXPECT_THAT(player.texts(), IsSupersetOf({"Token", "10", "Single Daub", "Double Daub"}));
    EXPECT_NEAR(player.where("Token").middle().x, 0.3f * 1920, 1);
    EXPECT_FALSE(player.sees("TASK 1")) << "between the prizes";
    player.tap(closing); // covered
    // takeReward taps this button again right away. Both taps together may send only one
    // clearQuestReward, which is counted below.
    player.tap(art::avatarNFlag["fastforword_off"]);
    player.takeReward();
    player.until("+10");
    EXPECT_TRUE(player.sees("+2"));
    EXPECT_EQ(player.asked("clearQuestReward"), 1);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(logged("claimDayQuest", "questType").at(0), "cards_hard");

    // First the server refuses the claim of 2, then it answers the claim of 5 after 14 seconds. In
    // both cases the balance must stay at the 10 already paid for as long as no payment is
    // confirmed.
    for (const Mishap& mishap : {Mishap{Mishap::refuse}, {.kind = Mishap::delay, .seconds = 14}}) {
        player.server().mishap("clearQuestReward", mishap);
        player.openClaim();
        player.takeReward();
        player.wait(300ms);
        EXPECT_FALSE(player.sees("+2") || player.sees("+5"));
        EXPECT_EQ(::player().getCredits(), before + 10);
        EXPECT_EQ(player.sees("Connection Interrupted"), mishap.kind == Mishap::delay);
    }
    player.tap("Continue");
    player.until([&] { return ::player().getCredits() == before + 15; }); // late, but once
    // The day earned 2 + 5 + 10 + 10 + 20 = 47. With 10 and 5 paid out, 32 remain.
    EXPECT_EQ(::player().getCurrentWeeklyCData()["reward"][0], 2 + 10 + 20) << "the refused one is still held";
    player.closeTasks();
    EXPECT_FALSE(player.sees("TASK 1"));
}

TEST(QuestPopup, a_claim_that_is_cut_short_is_paid_once) {
    WithTasks player;
    const int before = player.account().tokens();
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
    player.doesAll();
    player.openTasks();
    player.openClaim(2);
    player.takeReward();
    player.closeTasks(); // in the middle of the count
    EXPECT_TRUE(player.agreesWithServer());

    player.openTasks();
    // The third task is already claimed. Of the three buttons left, the second from the left is
    // the task worth 5.
    player.openClaim(1);
    // The mishap is set while the prizes are open, so it strikes the request that taking the
    // reward sends. The game also sleeps for a minute before that.
    player.server().mishap("clearQuestReward", {Mishap::cut});
    player.engine->suspend();
    player.engine->resume(1min);
    player.takeReward();
    EXPECT_TRUE(player.agreesWithServer(30s));

    player.openClaim(0);
    // The answer takes a second, and the player leaves for the lobby before it arrives. The 2
    // tokens must still be paid, and only once.
    player.server().mishap("clearQuestReward", {.kind = Mishap::delay, .seconds = 1});
    player.tap(art::avatarNFlag["fastforword_off"]);
    config.ui.loadingScene(true);
    player.toLobby();
    EXPECT_FALSE(player.sees("TASK 1") || player.sees(art::avatarNFlag["fastforword_off"]));
    player.until("Claim your Reward:"); // what was not claimed
    player.wait(1s);
    player.tap("Continue");
    player.wait(3s);
    EXPECT_TRUE(player.agreesWithServer());
    // Claimed by hand were 10, 5 and 2. The reward for all tasks, 10, and the chest, 20, come
    // through the lobby's window: 47 altogether.
    EXPECT_EQ(player.account().tokens() - before, 10 + 5 + 2 + 10 + 20);
}

TEST(QuestPopup, a_task_done_without_a_connection_is_paid_later) {
    WithTasks player;
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
    player.unplug();
    // Pulling the plug isn't noticed at once. The deed has to wait for it, or the game might still
    // try to report it over the old connection.
    player.until([] { return !connection().isConnected(); });
    player.does(DailyQuest::daub);
    player.plug();
    player.until([] { return connection().isConnected(); });
    player.wait(1s);
    player.does(DailyQuest::bingo);
    EXPECT_EQ(player.week()["compTask"], 2);
    // The daub task done offline is worth 2 and the bingo task 5, so both reports must have
    // arrived.
    EXPECT_EQ(player.week()["reward"], Record({2 + 5, 1, 0}));
    player.openTasks();
    EXPECT_EQ(player.all("Completed").size(), 1u);
    EXPECT_EQ(player.claims(), 1u);
}

TEST(QuestPopup, a_task_whose_report_is_refused_counts_here_as_it_does_there) {
    WithTasks player;
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
    player.server().mishap("dailyQuestReward", {Mishap::refuse, {{"code", 500}}});
    player.does(DailyQuest::daub);
    EXPECT_EQ(player.week()["compTask"], 0);
    connection().enterAgain(); // which reports it once more
    player.wait(1s);
    EXPECT_EQ(player.week()["compTask"], 1);

    // The day's allowance on the server is used up before the bingo task is reported. The game
    // must then not count it either, and compTask stays at 1.
    player.account().own()["tasksToday"]["paid"] = 2 * rules::tasksADay; // on other devices
    player.does(DailyQuest::bingo);
    EXPECT_EQ(player.week()["compTask"], 1);
    EXPECT_EQ(player.taskDifferences(), "");
}

TEST(QuestPopup, the_reward_for_all_tasks_reads_collected_once_it_is_paid) {
    WithTasks player;
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
    player.does(DailyQuest::daub);
    player.does(DailyQuest::bingo);
    player.server().mishap("dailyQuestReward", {Mishap::drop});
    player.does(DailyQuest::card);
    player.openTasks();
    // The report of the last task was dropped, so the server has not paid for all three, and the
    // window may not claim that it has.
    EXPECT_EQ(player.all("Completed").size(), 1u);
    EXPECT_FALSE(player.sees("Collected"));

    player.restart();
    toTasks(player);
    player.tap("Continue"); // which pays it
    player.wait(3s);
    player.openTasks();
    EXPECT_TRUE(player.sees("Collected"));
}

TEST(QuestPopup, a_task_done_without_a_connection_outlives_the_game) {
    WithTasks player;
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
    player.unplug();
    player.until([] { return !connection().isConnected(); });
    player.does(DailyQuest::daub);
    // The game ends before the plug is back in, so the finished task has to be kept on the device
    // until the next start.
    player.quit();
    player.plug();
    player.start();
    toTasks(player);
    player.does(DailyQuest::bingo);
    player.does(DailyQuest::card);
    EXPECT_EQ(player.week()["reward"][0], 2 + 5 + 10 + 10 + 20) << "the tasks, all three of them, and the chest";
}

TEST(QuestPopup, a_days_last_task_done_without_a_connection_is_paid_with_all_that_it_earns) {
    WithTasks player;
    const int before = player.account().tokens();
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}});
    player.does(DailyQuest::daub);
    player.unplug();
    player.until([] { return !connection().isConnected(); });
    // This repeats the daub task that is already done and reported. The sum below has room for its
    // 2 tokens once only.
    player.doesAll();
    player.quit();
    player.plug();
    player.server().endWeek(); // no later task can catch up for it
    player.start();
    toTasks(player);
    player.tap("Continue");
    player.wait(3s);
    EXPECT_EQ(player.account().tokens() - before, 2 + 5 + 10 + 10 + 20) << "the tasks, all three of them, and the chest";
    EXPECT_TRUE(player.agreesWithServer());
    // The count is taken after everything has been settled, so that any report sent by the next
    // start shows up as a difference.
    const int reports = player.asked("dailyQuestReward");
    player.restart();
    toTasks(player);
    EXPECT_EQ(player.asked("dailyQuestReward"), reports) << "what the server knows is not repeated";
}
