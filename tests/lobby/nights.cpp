// Nights, midnights and week's ends, in Tokyo and in Honolulu: what the lobby counts, offers and says is right then too.
#include "game/connection/connection.h"
#include "game/kit/texture_manager.h"
#include "game/offers/ads_manager.h"
#include "game/state/player.h"
#include "tests/city/builder.h"
#include "tests/daily/collector.h"
#include "tests/quests/tasks.h"
#include "tests/results/ended_round.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using testing::Each;

namespace {
// Minutes east of UTC, so Tokyo is 540 and Honolulu -600. The tests begin on Monday at 08:00 UTC,
// which is 17:00 in Tokyo and still Sunday, 22:00, in Honolulu.
constexpr int tokyo = 9 * 60, newYork = -5 * 60, honolulu = -10 * 60;
// 08:00 and 17 hours make 01:00 on Tuesday, so setting this zone starts a new day on the device
// while the server stays on Monday.
constexpr int tomorrow = 17 * 60; // so far east it has begun when a test does

// How far each of the day's tasks has come, in their order. All of them at 0 is how the tests
// recognise a new day.
std::vector<int> counts() {
    std::vector<int> all;
    for (const auto& task : player().getDailyProgress()) all.push_back(task.count);
    return all;
}
} // namespace

TEST(Nights, count_for_the_power_ups_of_the_first_day) {
    Player player;
    player.toLobby();
    player.wait(3s);
    player.sleep(5h);
    // The power-ups last 24 hours: after five of them 19 remain, less the seconds since the start.
    // Another 20 hours then go past the end, and the icon must be gone.
    player.until("18:59:", 9s);
    player.sleep(20h);
    player.wait(2s);
    EXPECT_FALSE(player.sees(art::mainmenu["infinityicon"]));
}

TEST(Nights, make_old_news_of_an_answer_that_was_on_its_way) {
    Player player;
    player.toLobby();
    // The first question is answered ten seconds late and the next not at all. The late answer
    // therefore arrives after the three hours' sleep with a time from before it, and nothing else
    // comes to correct a clock that believes it.
    player.server().mishap("getUTCtime", {.kind = server::Mishap::delay, .seconds = 10});
    player.server().mishap("getUTCtime", {server::Mishap::drop}); // what is asked after it
    connection().enterAgain();
    player.wait(1s);
    player.sleep(3h);
    player.wait(10s);
    EXPECT_NEAR(::player().getUTCTime(), player.server().now().utc, 30);
}

// The server's week ends on Monday at nine in Tokyo.
TEST(Nights, of_one_week_lie_between_eight_days) {
    WithTasks player({.zone = tokyo});
    // The start is Monday at 17:00 in Tokyo, so six days later it is Sunday at 17:00. The server's
    // week still has 16 hours to go.
    player.sleep(6 * 24h); // to Sunday
    player.account().extended()["quest_info"]["compTask"] = 18;
    player.restart();
    toTasks(player);
    const std::vector<Quests::Drawn> tasks{{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 1}};
    giveTasks(tasks);
    player.does(DailyQuest::daub);
    player.does(DailyQuest::bingo);
    EXPECT_EQ(player.week()["reward"][0], 2 + 5);

    player.unplug();
    player.does(DailyQuest::card); // fills the last chest, and nobody hears of it
    // Until Monday at 07:00, two hours before the server's week ends. The device has a new day and
    // new tasks, but what they bring still belongs to the old week, its eighth day in Tokyo.
    player.sleep(14h);
    giveTasks(tasks);
    player.does(DailyQuest::daub); // on Monday
    player.plug();
    // 18 from the account, three from Sunday and one from Monday make 22. Sunday's third was done
    // without a line, so the server must learn of it now and count it once.
    player.until([&] { return player.week()["compTask"] == 22; }, 30s);
    // Sunday's first two tasks brought 2 and 5, the third 10 and, with the chest it filled, 100.
    // Monday's rewards start again at 2.
    EXPECT_EQ(player.week()["reward"][0], 2 + 5 + 10 + 100 + 2);
    player.does(DailyQuest::bingo);
    player.does(DailyQuest::card);
    EXPECT_EQ(player.week()["reward"][0], 2 + 5 + 10 + 100 + 2 + 5 + 10 + 10);
}

TEST(Nights, lie_between_monday_and_the_next_monday_of_the_same_week) {
    WithTasks player({.zone = tokyo});
    player.doesAll();
    // Monday at 07:00, a week later: the same weekday as at the start and, for the server, still
    // the same week. Neither tells the two days apart, yet yesterday's counts must go.
    player.sleep(6 * 24h + 14h);
    player.restart();
    toTasks(player);
    player.tap("Continue"); // what was not claimed
    player.wait(4s);
    EXPECT_THAT(counts(), Each(0));
}

TEST(Nights, end_the_tasks_with_the_devices_day_and_the_chests_with_the_servers_week) {
    WithTasks player({.zone = honolulu}); // it is Sunday, at ten in the evening; the server's Monday has begun
    player.doesAll();
    player.openTasks();
    player.wait(1s);
    EXPECT_TRUE(player.sees("01:59:"));
    player.tap("WEEKLY");
    // The server's Monday is eight hours old, so six whole days and 16 hours remain and 6 is
    // shown. The tasks, by contrast, end in two hours, at the device's midnight.
    EXPECT_TRUE(player.sees("CHEST REFRESHES IN 6 DAYS"));
    player.tap("DAILY");
    player.closeTasks();
    player.sleep(2h);
    player.until("Claim your Reward:"); // what was not claimed
    player.wait(1s);
    player.tap("Continue");
    player.wait(4s);
    EXPECT_THAT(counts(), Each(0)) << "without another start";
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Nights, of_the_server_count_for_the_chests_in_an_open_window) {
    WithTasks player({.zone = tokyo});
    // 08:50 in Tokyo is 23:50 UTC on Monday. Just under six days and ten minutes remain, so the
    // window says 6; ten minutes later it is less than six days, and the open window has to change
    // to 5 by itself.
    player.sleep(15h + 50min); // to ten to nine on Tuesday
    player.wait(20s);
    player.openTasks();
    player.tap("WEEKLY");
    EXPECT_TRUE(player.sees("CHEST REFRESHES IN 6 DAYS"));
    player.sleep(10min);
    player.wait(2s);
    EXPECT_TRUE(player.sees("CHEST REFRESHES IN 5 DAYS"));
}

// At nine on Monday, with the day's tasks half done.
TEST(Nights, of_the_server_bring_new_chests_and_leave_the_tasks_of_a_day_in_tokyo) {
    WithTasks player({.zone = tokyo}); // Monday, five in the afternoon
    // Monday at 08:00 in Tokyo, an hour before the server's week ends.
    player.sleep(6 * 24h + 15h);
    player.restart();
    toTasks(player);
    // The card task asks for two and gets one, so it is still open when the week changes.
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 2}});
    player.does(DailyQuest::daub);
    player.does(DailyQuest::bingo);
    player.does(DailyQuest::card);
    // At 10:00 the chests are those of a new week, but in Tokyo it is the same day. The tasks
    // therefore keep their counts of 1, while the week's count begins again at 0.
    player.sleep(2h);
    player.until("Claim your Reward:", 30s);
    player.wait(1s);
    player.tap("Continue");
    player.wait(4s);
    EXPECT_THAT(counts(), Each(1));
    EXPECT_EQ(player.week()["compTask"], 0);
    player.does(DailyQuest::card);
    EXPECT_EQ(player.week()["compTask"], 1);
    EXPECT_EQ(player.week()["reward"][0], 10 + 10) << "for the last task, and for all of them";
}

TEST(Nights, end_the_tasks_under_a_hint_too) {
    WithTasks player;
    // Leaves the tutorial at a point where the hint about the daily reward is still to come.
    engine().preferences->set("tutorial", {{"gameplay", true}});
    player.restart();
    toTasks(player);
    player.until("Your daily reward is ready.");
    player.does(::player().getCurrentRandomSet()[0].kind);
    EXPECT_EQ(counts()[0], 1);
    player.sleep(24h);
    player.wait(15s);
    EXPECT_THAT(counts(), Each(0));
    EXPECT_TRUE(player.sees("Your daily reward is ready.")) << "nobody has touched it";
}

TEST(Nights, end_the_tasks_between_two_rounds_too) {
    WithTasks player;
    // Nine cards are out of reach here, so the day ends with one task done and its reward of 2
    // tokens waiting.
    giveTasks({{DailyQuest::daub, 1}, {DailyQuest::bingo, 1}, {DailyQuest::card, 9}});
    player.does(DailyQuest::daub); // and leaves its reward unclaimed
    const int tokens = player.account().tokens();
    ::player().setInGame(true); // one round follows the other
    // Moves the clock by a week directly, while the game believes itself between two rounds and no
    // lobby is there to notice the new day.
    player.engine->clock.advance(0ms, 7 * 24h);
    const auto next = endRound(player, {.daubs = 0});
    // Steps by hand and taps away each Continue that comes up, because the way to the next round
    // stays blocked behind it. It ends when the round's end has given its result.
    player.until(
        [&] {
            player.engine->step(200ms);
            if (!player.all("Continue").empty()) player.tap("Continue");
            return next->has_value();
        },
        120s);
    EXPECT_THAT(counts(), Each(0));
    EXPECT_EQ(::player().getCurrentWeeklyCData()["weekId"], player.server().now().week());
    EXPECT_EQ(player.account().tokens(), tokens + 2);
}

TEST(Nights, end_the_tasks_wherever_the_player_goes_on) {
    Builder player;
    giveTasks({{DailyQuest::building, 1}, {DailyQuest::daub, 1}, {DailyQuest::bingo, 1}});
    player.openBuildMode();
    player.build(1);
    const int tokens = player.account().tokens();
    // Changing the zone brings a new day to the device in the middle of build mode, without time
    // passing for the server.
    player.engine->clock.setZone(tomorrow);
    player.build(2);
    // Two buildings stand, but the first belongs to yesterday, so today's count is 1.
    EXPECT_EQ(::player().getCurrentDailyQData()["did"][rules::placeOf(DailyQuest::building)], 1);
    player.tap(art::cityBuild["backtocities_up"]);
    player.until("Claim your Reward:", 30s); // for yesterday's
    player.wait(1s);
    player.tap("Continue");
    player.wait(4s);
    // Yesterday's building still pays its 2 tokens, and the window that offers them must not
    // return after Continue.
    EXPECT_EQ(player.account().tokens(), tokens + 2);
    EXPECT_FALSE(player.sees("Claim your Reward:"));
    EXPECT_TRUE(player.agreesWithServer());

    player.buyCard();
    // Puts the device back to the earlier day between buying the card and the start of the round.
    player.engine->clock.setZone(0);
    player.server().cityRoom(1).startNow();
    player.until("Ready!");
    EXPECT_FALSE(::player().isNewDay()) << "a round counts for the day on which it begins";
}

TEST(Nights, of_sunday_end_the_league) {
    Player player;
    player.toLobby();
    // Written straight into the server's account, so the restart is needed for the game to read
    // it.
    player.account().own()["week"]["bingos"] = 30;
    player.restart();
    player.toLobby();
    player.wait(3s);
    EXPECT_EQ(::player().getLeagueId(), 3);
    EXPECT_TRUE(player.sees(art::mainmenu["rankingstrip"]));
    player.sleep(7 * 24h);
    player.until([&] { return !player.sees(art::mainmenu["rankingstrip"]); });
    player.restart();
    player.toLobby();
    EXPECT_FALSE(player.sees(art::mainmenu["rankingstrip"]));
}

TEST(Nights, of_sunday_end_the_league_that_an_answer_tells_after_midnight) {
    Player player;
    player.toLobby();
    player.account().own()["week"]["bingos"] = 30;
    // Sleeps until 30 seconds before the server's week ends. After the wait of 20 seconds ten are
    // left, and the answer delayed by 15 arrives about five seconds into the new week, telling of
    // the old one.
    player.sleep(Millis(player.server().now().msToEndOfWeek()) - 30s);
    player.wait(20s);
    player.server().mishap("getOtherInfo", {.kind = server::Mishap::delay, .seconds = 15});
    connection().enterAgain();
    player.wait(20s);
    // The late answer may still show the league, but it has to go without a restart.
    EXPECT_TRUE(player.sees(art::mainmenu["rankingstrip"]));
    player.until([&] { return !player.sees(art::mainmenu["rankingstrip"]); }, 90s);
}

namespace {
// So long before the server's midnight, with a prize of the tournament to come.
void comeBackBefore(Collector& player, int64_t midnight, Millis left) {
    // The distance to midnight is in milliseconds and the clock in seconds. With 16 hours to go
    // and 30 seconds to be left, it moves on by 57600 - 30 = 57570 seconds.
    player.engine->clock.setUtc(player.engine->clock.utc() + static_cast<double>(midnight - left.count()) / 1000);
    player.comeBack(joinLeague);
    player.press("Awesome!");
    player.account().tournament()["coins"] = {9000};
}
} // namespace

// The server's midnight is 09:00 in Tokyo and 19:00 in New York. Only in zone 0 does the device's
// day change at the same moment, so only there does the daily window come first and have to be
// closed.
TEST(Nights, of_the_server_bring_the_tournaments_prize_at_once_in_every_zone) {
    for (const int zone : {tokyo, newYork, 0}) {
        SCOPED_TRACE(zone);
        Collector player({.zone = zone});
        comeBackBefore(player, player.server().now().msToEndOfDay(), 30s);
        const int before = player.account().tokens();
        player.pass(2min);
        if (!zone) player.press("Awesome!"); // which comes with every day of the device
        player.press("Collect");
        player.pass(10s);
        EXPECT_GT(player.account().tokens(), before);
        EXPECT_FALSE(player.reads("CONGRATULATIONS!"));
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(Nights, of_sunday_end_a_league_before_anybody_is_told_of_it) {
    Collector player;
    comeBackBefore(player, player.server().now().msToEndOfWeek(), 30s);
    player.until(
        [&] {
            player.engine->step(250ms);
            EXPECT_FALSE(player.reads("Good luck with your progress!"));
            return player.reads("in Weekly Ranking!") || testing::Test::HasFailure();
        },
        3min);
    // The week's prize comes first, and the tournament's waits until it has been collected.
    player.press("Collect");
    player.await("in Daily Tournament");
}

TEST(Nights, bring_what_the_operator_has_changed) {
    Player player;
    player.toLobby();
    // Changed on the server while the game is already running. A night has to be enough for it to
    // ask again, without a restart.
    player.server().keyFile["dq"][0] = {3, 4, 5};
    player.server().remoteConfig["settings"]["after_rank"] = {{"it", 7}};
    player.server().remoteConfig["special_shop"] = "true";
    player.sleep(24h);
    player.wait(80s);
    EXPECT_EQ(::player().getIdsMaxValue()[0], (std::vector{3, 4, 5}));
    EXPECT_EQ(offers().getSettings()["after_rank"]["it"], 7);
    player.until("SPECIAL OFFER", 10s);
}
