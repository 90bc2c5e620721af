// The daily reward and the wheels, with taps only.
#include "server/wheels.h"
#include "game/connection/connection.h"
#include "game/daily/daily_wheel.h"
#include "game/daily/power_up_spinner.h"
#include "game/shell/config.h"
#include "game/shell/regional.h"
#include "game/shell/system_event_handler.h"
#include "rules/power_ups.h"
#include "server/worth.h"
#include "tests/daily/collector.h"
#include "tests/support/analytics.h"

#include <cmath>
#include <gtest/gtest.h>

using server::Mishap;

namespace {
// Searches depth first and returns the first match, or an empty reference. Texture and area are
// both compared, since several pictures may share one texture. Callers use the result unchecked,
// so the wheel has to be on the stage.
Ref<Image> findImage(Group& group, const Frame& frame) {
    for (size_t i = 0; i < group.count(); ++i) {
        const auto image = group.child(i).as<Image>();
        if (image && image->frame.texture == frame.texture && image->frame.area == frame.area) return image;
        if (const auto inner = group.child(i).as<Group>())
            if (const auto found = findImage(*inner, frame)) return found;
    }
    return {};
}

// Counts the skeletons at every depth of the group, without looking inside a skeleton itself.
int clipsIn(Group& group) {
    int clips = 0;
    for (size_t i = 0; i < group.count(); ++i) {
        if (group.child(i).as<Skeleton>()) ++clips;
        else if (const auto inner = group.child(i).as<Group>()) clips += clipsIn(*inner);
    }
    return clips;
}

// Segment n is painted n times 24 degrees clockwise from the top.
int underThePointer(const Ref<Image>& wheel) {
    // Turning the wheel clockwise brings the segments to the pointer in falling order. A rotation
    // of 1776 degrees is 74 steps, 74 % 15 leaves 14, and 15 - 14 gives segment 1; whole turns
    // leave 0 and give 15. A segment reaches 12 degrees to either side of its middle, so the
    // tolerance of 9 keeps the pointer at least 3 degrees from the edge.
    const int steps = static_cast<int>(std::lround(wheel->rotation / 24));
    EXPECT_NEAR(wheel->rotation, steps * 24, 9) << "too near a peg";
    return 15 - steps % 15;
}

// Reads from the server's account whatever a prize's name stands for. Power-ups are numbered from
// 1, hence the + 1 on the position in the list. For credits and cash that position is worked out
// too, but not used.
int holding(server::Account& account, const std::string& name) {
    const auto kind = std::find(rules::powerUps.begin(), rules::powerUps.end(), name) - rules::powerUps.begin();
    return name == "credits" ? account.tokens() : name == "cash" ? account.cash() : account.powerUps(static_cast<int>(kind) + 1);
}

// Makes the spinner a plain Task, so that it fits into the same tables as the daily wheels. The
// options are taken by value and live as long as the coroutine does.
Task powerUpWheel(SpinnerOptions options) { co_await PowerUpSpinner::spinnerTab(nullptr, options); }

// Goes to the server past the windows, as a game with other ideas of its own might. The callback
// fills a local variable, so the engine is run until the answer is in; null means that none has
// come yet.
Record ask(Player& player, const std::string& route, const Record& body) {
    Record answer;
    connection().request("connector.entryHandler." + route, body, [&](const Record& reply) { answer = reply; });
    player.until([&] { return !answer.is_null(); });
    return answer;
}
} // namespace

// Spins three wheels on each of their 15 segments, 45 spins in all. What counts is the picture:
// the segment is read from the wheel's rotation, and the server's payment is compared with what is
// painted there.
TEST(Wheels, stop_on_the_segment_whose_prize_is_paid) {
    const std::tuple<const char*, const char*, Task (*)()> wheels[]{
        {"free", "basicspinner", [] { return DailyWheel::spinnerTab(nullptr, DailyWheel::basic); }},
        {"golden", "spinner", [] { return DailyWheel::spinnerTab(nullptr, DailyWheel::golden); }},
        {"powerups", "powerupspinner", [] { return powerUpWheel({}); }}};
    Collector player;
    for (const auto& [name, picture, open] : wheels)
        for (int segment = 1; segment <= 15; ++segment) {
            SCOPED_TRACE(fmt::format("{} {}", name, segment));
            // The free wheel opens just when no countdown runs, so the timer is cleared before
            // each round.
            player.account().extra()["daily_spin_timer"] = 0;
            player.deal(name, segment);
            // Taken before the spin, since the difference in holdings is what was paid.
            server::Account before = player.account();
            Scope scope;
            scope.start(open());
            player.press("SPIN", 500ms);
            player.pass(1s);
            // One step of 7 seconds in place of 28 short ones: the wheel must come to rest on the
            // right segment even when frames are very long.
            player.engine->step(7s);
            player.await("COLLECT");
            const int stop = underThePointer(findImage(stage(), art::dailySpin[picture]));
            const Record painted = server::segmentOf(player.server(), name, stop);
            EXPECT_EQ(stop, segment);
            // COLLECT is on screen but has not been pressed, so the server has paid before the
            // player takes the prize.
            EXPECT_EQ(holding(player.account(), painted["name"]) - holding(before, painted["name"]), painted["value"]);
            EXPECT_TRUE(player.reads(grouped(whole(painted, "value"))));
        }
    EXPECT_TRUE(player.agreesWithServer()) << "closing a wheel before COLLECT loses nothing";
}

TEST(Wheels, the_words_of_the_greatest_prize_go_and_leave_it_to_be_collected) {
    Collector player;
    player.deal("powerups", 15);
    Scope scope;
    scope.start(powerUpWheel({.free = true}));
    player.press("SPIN");
    player.await("COLLECT");
    // The words are one skeleton among others, so they are known by the count: after six seconds
    // there has to be exactly one less, and COLLECT must still work.
    const int withWords = clipsIn(stage());
    player.pass(6s);
    EXPECT_EQ(clipsIn(stage()), withWords - 1);
    player.collectPrize();
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Wheels, gather_speed_and_slow_down) {
    Collector player;
    player.toFreeWheel();
    const auto wheel = findImage(stage(), art::dailySpin["basicspinner"]);
    player.tap("SPIN");
    // The wheel doesn't move at the very moment of the tap, and measuring begins with its first
    // turn.
    player.until([&] { return wheel->rotation > 0; });
    std::vector<float> speeds;
    // Takes 68 samples of 100ms, or 6.8 seconds, each being the degrees turned in that tenth of a
    // second.
    for (int i = 0; i < 68; ++i) {
        const float before = wheel->rotation;
        player.engine->step(100ms);
        speeds.push_back(wheel->rotation - before);
    }
    const auto fastest = std::max_element(speeds.begin(), speeds.end());
    EXPECT_LT(speeds.front(), *fastest / 2);
    // With std::greater the range counts as sorted as long as no later speed exceeds an earlier
    // one, so once past its fastest the wheel must not speed up again. Equal neighbours are
    // allowed.
    EXPECT_TRUE(std::is_sorted(fastest, speeds.end(), std::greater()));
    EXPECT_LT(speeds.back(), 1);
}

// Plays three days as a guest of the free wheel and three as a VIP. After each spin the countdown
// must run, the icon must lead to the golden wheel, and after 18 hours the next reward must be
// waiting.
TEST(DailySpin, three_days_of_rewards_and_a_second_spin_for_a_vip) {
    Collector player;
    for (const bool vip : {false, true}) {
        if (vip) player.becomeVip();
        for (int day = 0; day < 3; ++day) {
            SCOPED_TRACE(fmt::format("day {}, VIP {}", day, vip));
            const Amounts before = ::player().getBalances();
            player.deal("free", 9); // 300 cash
            player.toFreeWheel();
            player.tap("SPIN");
            player.await("COLLECT");
            if (vip) {
                // The second spin is dealt another prize than the first, so the sums below tell
                // whether both were paid.
                player.deal("free", 1); // 5 tokens
                player.collectPrize();
                EXPECT_TRUE(player.reads("Daily_Spin_1"));
                EXPECT_FALSE(player.sees("2X rewards")) << "the same wheel would come again";
                player.press("SPIN");
            }
            player.collectPrize();
            EXPECT_TRUE(player.reads("Golden_Spin_1"));
            player.closeWheel();
            // Amounts are tokens, cash and power-ups. The reward brings 17 tokens and 600 cash,
            // the spin 300 more, which makes 900. A VIP gets 3 power-ups and the 5 tokens of the
            // second spin, so 22 tokens.
            EXPECT_EQ(::player().getBalances() - before, (Amounts{vip ? 22 : 17, 900, vip ? 3 : 0}));
            EXPECT_TRUE(player.agreesWithServer());
            // The countdown begins at 18 hours and has already lost some seconds; the digits of
            // the seconds are left out.
            EXPECT_TRUE(player.sees("17:59:"));
            EXPECT_TRUE(local<LocalNotifications>(player.engine->phone->notifications).reminder.has_value());

            // While the countdown runs, the same icon opens the golden wheel instead of a reward.
            player.tapWheelIcon();
            player.await("Golden_Spin_1");
            player.closeWheel();
            player.engine->suspend();
            // The game sleeps through the whole countdown, so the time has to be taken from the
            // clock and not from steps of the engine.
            player.engine->resume(18h);
            player.until("DAILY SPIN");
            player.until([] { return connection().isConnected(); });
            player.pass(2s);
        }
    }
    // Two rounds of three days make 6. The icon was tapped 12 times, so the visits that led to the
    // golden wheel have asked for no offer.
    EXPECT_EQ(player.offersAsked("before_daily_spin"), 6);
}

// A wheel closed before its spin, or a VIP's after the first of two, must not keep the next day
// from beginning with a reward. toFreeWheel() proves it, as it needs a COLLECT before the wheel.
TEST(DailySpin, each_day_begins_with_its_reward_whatever_was_left_undone) {
    Collector player;
    for (const bool vip : {false, true}) {
        if (vip) player.becomeVip();
        for (int day = 0; day < 2; ++day) {
            SCOPED_TRACE(fmt::format("day {}, VIP {}", day, vip));
            const Amounts before = ::player().getBalances();
            player.deal("free", 9); // 300 cash
            player.toFreeWheel();
            if (vip) player.tap("SPIN"), player.collectPrize(); // the first of two
            player.closeWheel();
            // Without a spin there is just the reward of 600 cash; the VIP has 300 more from the
            // first spin.
            EXPECT_EQ(::player().getBalances() - before, (Amounts{17, vip ? 900 : 600, vip ? 3 : 0}));
            EXPECT_TRUE(player.agreesWithServer());
            // A full day always carries the clock past midnight, whatever the hour was.
            player.sleep(24h);
            player.pass(15s); // the line comes back
        }
    }
}

// Midnight passes while the wheel turns. The prize is credited to the day on which the spin began,
// and the new day still has its reward and its spins.
TEST(DailySpin, a_prize_that_comes_the_next_morning_leaves_that_day_its_reward) {
    Collector player;
    for (const bool vip : {false, true}) {
        SCOPED_TRACE(vip);
        if (vip) player.becomeVip();
        const Amounts before = ::player().getBalances();
        player.deal("free", 9); // 300 cash
        player.toFreeWheel();
        player.tap("SPIN");
        player.pass(1s);
        player.server().endDay(); // while the wheel turns
        player.collectPrize();
        player.closeWheel();
        // The same 900 cash holds for a VIP, whose second spin of the old day is not played here.
        EXPECT_EQ(::player().getBalances() - before, (Amounts{17, 900, vip ? 3 : 0}));
        EXPECT_TRUE(player.sees("DAILY SPIN"));
        // Enters anew so that the game learns of the new day before the wheel is opened.
        connection().enterAgain();
        player.pass(3s);

        player.deal("free", 9);
        player.toFreeWheel();
        player.tap("SPIN");
        player.collectPrize();
        if (vip) player.deal("free", 9), player.press("SPIN"), player.collectPrize();
        player.closeWheel();
        // Measured from before the first day: 900 from the old day, then 600 + 300 from the new
        // one, makes 1800, and the VIP's second spin brings it to 2100. Tokens and power-ups come
        // twice, with the two rewards.
        EXPECT_EQ(::player().getBalances() - before, (Amounts{34, vip ? 2100 : 1800, vip ? 6 : 0}));
        EXPECT_TRUE(player.sees("17:59:"));
        EXPECT_TRUE(player.agreesWithServer());
        // Clears the countdown, or the next round would find the golden wheel behind the icon.
        player.comeBack([](server::Account& account) { account.extra()["daily_spin_timer"] = 0; });
    }
}

TEST(DailySpin, a_night_that_begins_while_the_wheel_turns_costs_no_spin) {
    Collector player;
    // The wheel is almost still after 6.8 seconds, so these moments reach from its fast turning to
    // the time around its stop.
    for (const Millis turning : {2s, 4s, 6s, 7s, 8s}) {
        SCOPED_TRACE(turning.count());
        const int cash = player.account().cash();
        player.deal("free", 9); // 300 cash
        player.toFreeWheel();
        player.tap("SPIN");
        player.pass(turning);
        // Sleeps past midnight by two hours, however early or late the day was when the test
        // began.
        player.sleep(Millis(player.server().now().msToEndOfDay()) + 2h); // the server ends the connection
        player.collectPrize();
        player.closeWheel();
        // The reward's 600 and the spin's 300, paid once, wherever the night cut in.
        EXPECT_EQ(player.account().cash(), cash + 900);
        EXPECT_TRUE(player.agreesWithServer());
        player.comeBack([](server::Account& account) { account.extra()["daily_spin_timer"] = 0; });
    }
}

TEST(DailySpin, the_countdown_ends_and_a_closed_or_refused_reward_waits) {
    Collector player;
    // The timer holds the second at which the countdown ends, here half a minute ahead; it is set
    // before the restart so that the game loads it.
    player.comeBack([&](server::Account& account) { account.extra()["daily_spin_timer"] = player.server().now().utc + 30; });
    player.until("00:00:00");
    player.until("DAILY SPIN", 3s);

    player.tapWheelIcon();
    player.await("COLLECT");
    player.pass(500ms);
    player.tap(art::dailySpin["Close_up"]);
    // Closing the window asks the server for nothing, so the reward stays where it was.
    EXPECT_EQ(player.asked("updateCCB"), 0);

    // The refusal holds for one request. The next attempt, in toFreeWheel(), goes through.
    player.server().mishap("updateCCB", {Mishap::refuse, {{"update", false}}});
    player.tapWheelIcon();
    player.press("COLLECT");
    player.await("Something went wrong"); // the network is there
    player.pass(3s);
    EXPECT_FALSE(player.reads("COLLECT") || player.reads("SPIN"));
    player.toFreeWheel();
    player.closeWheel();
    player.tapWheelIcon(); // the reward is taken, the spin is not
    player.await("Daily_Spin_1");
    player.closeWheel();
    // 50 tokens from the start and 17 from the reward: the refused attempt has not paid, and the
    // later one has paid once.
    EXPECT_EQ(player.account().tokens(), 67);

    // Without a line the icon leads to the message instead of a wheel.
    player.unplug();
    player.tapWheelIcon();
    player.until("No Internet Connection", 3s);
}

// A spin that failed for want of a connection must leave the wheel usable: the same window is spun
// again, without being opened anew.
TEST(DailySpin, can_be_tried_again_once_the_line_is_back) {
    Collector player;
    player.toFreeWheel();
    player.unplug();
    player.tap("SPIN");
    player.until("No Internet Connection", 3s);
    player.plug();
    player.until([] { return connection().isConnected(); }, 30s);
    player.pass(1s);
    // A late answer, not a lost one: after nine seconds the ring still shows that the prize is
    // awaited, and COLLECT comes in the end.
    player.server().mishap("updateCCB", {.kind = Mishap::delay, .seconds = 3});
    player.tap("SPIN");
    player.pass(9s);
    EXPECT_TRUE(player.seesRing()) << "the prize is on its way";
    player.await("COLLECT");
}

TEST(DailySpin, a_reward_is_named_anew_when_the_membership_has_ended_under_its_window) {
    Collector player;
    player.becomeVip();
    // One hour in milliseconds. The end is given to the server and to the game alike, so both let
    // the membership lapse during the three hours of sleep.
    const auto ends = player.server().now().ms() + 3'600'000;
    player.account().own()["vipUntil"] = ends;
    ::player().setVIP(true, static_cast<double>(ends));
    const Amounts before = ::player().getBalances();
    player.tapWheelIcon();
    player.await("COLLECT");
    player.sleep(3h);
    player.pass(2s);
    // The window still offers a VIP's reward. This first COLLECT pays nothing, and the reward is
    // shown again without power-ups; the second pays 17 tokens and 600 cash.
    player.press("COLLECT");
    player.pass(1s);
    EXPECT_EQ(::player().getBalances(), before) << "it had promised power-ups, too";
    player.press("COLLECT");
    player.pass(2s);
    EXPECT_EQ(::player().getBalances() - before, (Amounts{17, 600, 0}));
}

TEST(DailySpin, a_reward_grows_with_the_cities_and_is_what_its_window_says) {
    Collector player;
    static constexpr int jamaica = 14;
    player.comeBack([](server::Account& account) {
        account.profile()["cities"] = jamaica;
        account.tournament()["timerId"] = 0; // another day
    });
    const auto before = ::player().getBalances();
    player.tapWheelIcon();
    player.await("COLLECT");
    player.pass(1s);
    // The server's figure changes under the open window, without the game hearing of it. The
    // player must receive what the window offered.
    player.account().stats()["daily_cash"] = server::worth::dailyCash(jamaica + 2); // by a round on another device
    player.press("COLLECT");
    player.await("SPIN");
    EXPECT_EQ(::player().getBalances() - before, (Amounts{17, 9000, 0}));
    EXPECT_TRUE(player.agreesWithServer());
    for (int spin = 0; spin < 60; ++spin) {
        // A segment once dealt stays dealt until it is used, so it is removed before each draw.
        // Sixty draws make it unlikely that a cash segment slips by unseen.
        player.account().own()["dealt"].erase("free");
        EXPECT_NE(server::dealt(player.server(), player.account(), "free")["name"], "cash") << "it would be small change";
    }
}

TEST(DailySpin, what_is_taken_stays_taken_when_older_word_comes_late) {
    Collector player;
    // The answer with the timers, asked for on return, is held back until the reward has been
    // taken in the meantime. When it comes it still tells of an unclaimed reward, and the icon
    // must lead to the wheel all the same.
    player.server().mishap("getAllTimer", {.kind = Mishap::delay, .seconds = 8});
    player.engine->suspend();
    player.engine->resume(1min);
    player.toFreeWheel();
    // Longer than the delay of 8 seconds, so the old word has arrived before the icon is tapped.
    player.pass(10s);
    player.closeWheel();
    player.tapWheelIcon();
    player.await("Daily_Spin_1");
}

// Loses, refuses, delays or cuts one of the two requests around a spin. In every case the
// countdown must start and the prize be paid once.
TEST(DailySpin, the_countdown_starts_whichever_answer_goes_astray) {
    const std::pair<const char*, Mishap> troubles[]{{"updateDailySpinTimer", {Mishap::drop}},
                                                    {"updateDailySpinTimer", {Mishap::refuse}},
                                                    {"updateCCB", {Mishap::drop}},
                                                    {"updateCCB", {Mishap::delay, {}, 15}},
                                                    {"updateCCB", {Mishap::cut}}};
    Collector player;
    for (const auto& [route, mishap] : troubles) {
        SCOPED_TRACE(fmt::format("{} {}", route, static_cast<int>(mishap.kind)));
        player.comeBack([](server::Account& account) { account.extra()["daily_spin_timer"] = 0; });
        const int cash = player.account().cash();
        player.deal("free", 9); // 300 cash
        player.toFreeWheel();
        // Set after the wheel is reached, because collecting the reward uses updateCCB as well and
        // would have met the trouble instead of the spin.
        player.server().mishap(route, mishap);
        player.tap("SPIN");
        // Leaves time for the answer that is 15 seconds late and for the game to recover from a
        // lost one.
        player.pass(35s);
        // Some troubles end with the prize window and others with the wheel already gone, so it is
        // collected where it shows; the checks after it are the same for both.
        if (player.reads("COLLECT")) player.collectPrize(), player.closeWheel();
        EXPECT_TRUE(player.sees("17:59:"));
        EXPECT_EQ(player.account().cash(), cash + 900);
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(DailySpin, a_wheel_that_was_dealt_nothing_closes) {
    Collector player;
    // Marks the day's reward as taken, so that the icon goes straight to the wheel and its request
    // for segments.
    player.account().extra()["daily_reward"] = 1;
    player.comeBack();
    // A prize of a name the game doesn't know is treated like a refusal: the same words, and no
    // wheel.
    const Record unknown{{"rewards1", {{"id", 4}, {"value", 150}, {"name", "diamonds"}}}};
    for (const auto& [mishap, words] : {std::pair{Mishap{Mishap::refuse}, "Something went wrong"},
                                        {Mishap{Mishap::refuse, unknown}, "Something went wrong"},
                                        {Mishap{Mishap::drop}, "Something went wrong"},
                                        {Mishap{Mishap::cut}, "No Internet Connection"}}) {
        player.server().mishap("dailySpinner", mishap);
        player.tapWheelIcon();
        player.until(words, 12s);
        player.pass(8s);
        // Both the message and the wheel have to be gone by themselves, and the icon must then
        // open an ordinary wheel again.
        EXPECT_FALSE(player.sees(words) || player.reads("SPIN"));
    }
    player.tapWheelIcon();
    player.closeWheel();
}

TEST(DailySpin, a_reward_below_nothing_reads_as_none) {
    Collector player;
    player.comeBack([](server::Account& account) { account.stats()["daily_cash"] = -5; });
    player.tapWheelIcon();
    player.await("COLLECT"); // its digits know no minus
    // A minus among the digits would be a picture asked for in vain, so an empty list shows that
    // none was drawn.
    EXPECT_TRUE(missingThings().empty());
}

TEST(DailySpin, a_refused_prize_is_not_blamed_on_the_network) {
    // tap() takes the German word as it stands, whereas reads(), await() and press() translate
    // theirs from English.
    Collector player({.language = "de"});
    player.toFreeWheel();
    player.server().mishap("updateCCB", {Mishap::refuse, {{"update", false}}});
    player.tap("DREHEN");
    player.await("Something went wrong");
    EXPECT_FALSE(player.reads("No Internet Connection...."));
}

TEST(DailySpin, that_no_answer_came_is_told_once) {
    Collector player;
    player.toFreeWheel();
    player.server().mishap("updateCCB", {Mishap::drop});
    player.tap("SPIN");
    player.await("Connection Interrupted");
    // Half a second is given to a second message, which would come on top of the first.
    player.pass(500ms);
    EXPECT_FALSE(player.reads("Something went wrong"));
}

// Goes through a missing video, one closed early and one that runs on through a lost connection.
// The first two leave the cash at 1000 + 600 from the reward; the last earns the doubled spin.
TEST(DailySpin, only_a_whole_video_doubles_the_prize) {
    Collector player;
    player.deal("free", 9); // 300 cash
    player.toFreeWheel();
    player.tap(art::dailySpin["upgrade"]);
    player.await("double_reward_1");
    player.press("SPIN");
    player.press("OKAY"); // there is no video
    player.loadAds();
    // The video is there this time but isn't watched to its end, which counts as little as having
    // none.
    player.videos().answer = LocalAds::closedEarly;
    player.press("SPIN");
    player.press("OKAY");
    player.pass(10s);
    EXPECT_EQ(player.account().cash(), 1600);

    player.loadAds();
    player.videos().answer = LocalAds::run;
    player.press("SPIN");
    player.until("Advertisement");
    // The line goes while the video runs, so the video is watched although the spin can't follow
    // at once.
    player.unplug();
    player.await("No Internet Connection....");
    player.plug();
    player.pass(10s);
    // Another video would now fail, so a wheel that turns must be using the one already watched.
    player.videos().answer = LocalAds::failed; // nor is another one needed
    player.press("SPIN");
    player.await("600");
    player.collectPrize();
    // The dealt 300 is doubled to 600 and added to 1600; the event in the log has to name the
    // doubled value, too.
    EXPECT_EQ(player.account().cash(), 2200);
    EXPECT_EQ(whole(lastLogged("SuccessFull_ads_Spin"), "rewardValue"), 600);
    EXPECT_TRUE(player.agreesWithServer());
}

// The right to a doubled prize outlives a restart, is used up by one prize, and doesn't carry over
// to the next day.
TEST(DailySpin, a_watched_video_doubles_the_prize_also_of_who_comes_back_for_it) {
    Collector player;
    player.loadAds();
    player.videos().answer = LocalAds::watched;
    player.deal("free", 9); // 300 cash
    player.toFreeWheel();
    player.tap(art::dailySpin["upgrade"]);
    player.await("double_reward_1");
    player.press("SPIN");
    player.pass(4s); // the wheel turns
    player.comeBack();
    // The wheel had been turning, but the prize wasn't paid yet: 1600 is the starting 1000 and the
    // reward.
    EXPECT_EQ(player.account().cash(), 1600);
    // The reward is already taken, so the icon opens the wheel directly, still on the doubled one,
    // and no further video is loaded for it.
    player.tapWheelIcon();
    player.await("double_reward_1");
    player.press("SPIN");
    player.await("600");
    player.collectPrize();
    player.closeWheel();
    EXPECT_EQ(player.account().cash(), 2200);
    EXPECT_TRUE(player.agreesWithServer());

    player.comeBack([](server::Account& account) { account.extra()["daily_spin_timer"] = 0; });
    player.loadAds();
    player.videos().answer = LocalAds::watched;
    player.deal("free", 9);
    player.toFreeWheel();
    EXPECT_TRUE(player.reads("Daily_Spin_1")) << "it has doubled one";

    player.tap(art::dailySpin["upgrade"]);
    player.await("double_reward_1");
    // The answer to the doubled spin is lost. After the return on a new countdown the wheel is the
    // plain one, as it was after a doubled prize that had arrived.
    player.server().mishap("updateCCB", {Mishap::drop});
    player.press("SPIN");
    player.pass(15s);
    player.comeBack([](server::Account& account) { account.extra()["daily_spin_timer"] = 0; });
    player.deal("free", 9);
    player.toFreeWheel();
    EXPECT_TRUE(player.reads("Daily_Spin_1")) << "nor when nobody heard of it";
}

TEST(GoldenSpin, is_paid_once_whatever_breaks) {
    // The texts are more than labels: their beginnings and ends decide below which trouble is
    // prepared, so rewording one can quietly switch it off.
    const std::pair<const char*, void (*)(Collector&)> troubles[]{
        {"the connection goes while the wheel turns", [](Collector& p) { p.pass(3s), p.unplug(), p.pass(6s), p.plug(); }},
        {"the game is closed while it turns", [](Collector& p) { p.pass(3s), p.comeBack(); }},
        {"the answer with the prize is lost", [](Collector& p) { p.server().mishap("updateCCB", {Mishap::drop}); }},
        {"the verdict on the receipt is lost", [](Collector&) {}},
        {"the verdict on the receipt is late", [](Collector&) {}}};
    Collector player;
    for (const auto& [trouble, happen] : troubles) {
        SCOPED_TRACE(trouble);
        const int tokens = player.account().tokens();
        player.deal("golden", 1);
        // The receipt is checked as soon as the purchase is made, so its troubles must be in place
        // before SPIN; the others happen after it.
        if (std::string_view(trouble).ends_with("receipt is lost")) player.server().mishap("verifyPurchase", {Mishap::drop});
        if (std::string_view(trouble).ends_with("is late")) player.server().mishap("verifyPurchase", {Mishap::delay, {}, 15});
        Scope scope;
        scope.start(DailyWheel::spinnerTab(nullptr, DailyWheel::golden));
        player.press("SPIN");
        // The wheel's task belongs to this test's scope and not to the game, so it is closed here
        // before comeBack() restarts the game.
        if (std::string_view(trouble).starts_with("the game")) player.pass(3s), scope.close();
        happen(player);
        player.pass(45s);
        EXPECT_FALSE(player.reads("SPIN"));
        // Segment 1 of the golden wheel is worth 500 tokens. Measured per trouble, so a prize paid
        // twice shows in the round that caused it.
        EXPECT_EQ(player.account().tokens(), tokens + 500);
        EXPECT_TRUE(player.agreesWithServer());
        // The note about an owed spin, kept in the preferences, must be settled, or the game would
        // come back for it.
        EXPECT_FALSE(flag(player.engine->preferences->get("spinReward"), "owed"));
    }
    EXPECT_EQ(whole(player.account().extra(), "daily_spin_timer"), 0) << "the free spin is untouched";
}

TEST(GoldenSpin, whose_device_has_forgotten_it_is_paid_with_the_next_day) {
    Collector player;
    player.deal("golden", 1);
    Scope scope;
    scope.start(DailyWheel::spinnerTab(nullptr, DailyWheel::golden));
    player.press("SPIN");
    player.pass(3s);
    scope.close();
    // Removes the device's own note of the purchase, so that the prize can come from nothing but
    // the server's memory.
    player.engine->preferences->set("spinReward", nullptr);
    // The first new day pays 500 on top of 50; the second shows that it isn't paid again.
    for (int day = 0; day < 2; ++day) {
        player.server().endDay();
        player.comeBack();
        EXPECT_EQ(player.account().tokens(), 550);
    }
    EXPECT_TRUE(player.agreesWithServer());
}

// A cancelled purchase leaves no trace: the price is back on the button, the wheel can be closed,
// and the server has been asked to credit nothing.
TEST(GoldenSpin, a_cancelled_purchase_gives_the_buttons_back) {
    Collector player;
    Scope scope;
    scope.start(DailyWheel::spinnerTab(nullptr, DailyWheel::golden));
    player.till().answer = LocalStore::cancel;
    player.press("SPIN");
    player.pass(9s);
    EXPECT_TRUE(player.sees("for $0.99"));
    player.closeWheel();
    EXPECT_FALSE(player.reads("SPIN"));
    EXPECT_EQ(player.asked("updateCCB"), 0);
}

// The expected price is taken from the store itself, not written here. After a silent store the
// wheel has to go away, and the game must react to being put aside and sell again.
TEST(PaidWheels, cost_at_the_store_what_their_buttons_say_and_outlast_its_silence) {
    const std::tuple<const char*, const char*, Task (*)()> wheels[]{
        {"daily_spin1", "for ", [] { return DailyWheel::spinnerTab(nullptr, DailyWheel::golden); }},
        {"premium_spin", "", [] { return powerUpWheel({.embedded = true}); }}};
    Collector player;
    for (const auto& [product, before, open] : wheels) {
        SCOPED_TRACE(product);
        Scope scope;
        scope.start(open());
        player.await("SPIN");
        player.pass(500ms);
        EXPECT_TRUE(player.sees(before + player.till().prices.at(product)));
        player.till().answer = LocalStore::silence;
        player.press("SPIN");
        player.pass(1s);
        // Two minutes in one step; the wheel stops waiting for the store by then.
        player.engine->step(120s);
        player.pass(1s);
        EXPECT_FALSE(player.reads("SPIN"));
        bool wentAway = false;
        // Puts in a pause handler that leaves a mark. It has to be reached on suspension although
        // the store has never answered the purchase.
        config.classes.systemEventHandler->setPause([&] { wentAway = true; });
        player.engine->onSuspend();
        EXPECT_TRUE(wentAway);
    }
    player.till().answer = LocalStore::buy;
    // Buys something else through the same store, which fails if the silent purchases still hold
    // it.
    player.becomeVip();
    EXPECT_TRUE(::player().getVIP()) << "the till is free again";
}

TEST(GoldenSpin, that_is_bought_after_the_wheel_has_given_up_is_still_paid) {
    Collector player;
    player.till().answer = LocalStore::ask;
    player.deal("golden", 1);
    Scope scope;
    scope.start(DailyWheel::spinnerTab(nullptr, DailyWheel::golden));
    player.press("SPIN");
    player.until("BUY");
    // Passes the two minutes after which the wheel gives up, with the store's question still open.
    player.engine->step(121s);
    connection().enterAgain();
    player.pass(5s);
    player.tap("BUY");
    player.pass(3s);
    // The late BUY is still honoured: 50 tokens and the golden segment's 500.
    EXPECT_EQ(player.account().tokens(), 550);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(PowerUpWheel, boosts_that_come_with_a_prize_run_at_once) {
    Collector player;
    const auto ends = player.server().now().ms() + 600'000;
    // Keeps the ordinary spin of the server and adds a boost to its reply that ends in 600,000 ms,
    // or ten minutes.
    player.server().add("powerUpSpinner", [&](server::Request& request) {
        Record reply = server::spinPowerUpWheel(request.server, request.account());
        reply["boostArr"] = {{"autoDaubTimer", ends}};
        return reply;
    });
    Scope scope;
    scope.start(powerUpWheel({.free = true}));
    player.press("SPIN");
    player.pass(1s);
    // Checked before the prize is collected: the boost runs from the answer on, and the other kind
    // stays off.
    EXPECT_TRUE(::player().getBoosterActive(4));
    EXPECT_FALSE(::player().getBoosterActive(1));
    player.collectPrize();
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(PowerUpWheel, counts_its_spins_into_tiers_and_the_free_one_comes_once_a_day) {
    Collector player;
    ::player().saveTierValues(2);
    // The count is kept in the preferences and may not begin at zero, so the later check compares
    // with this value.
    const int spins = asWhole(player.engine->preferences->get("pSpinCount"));
    Scope scope;
    scope.start(powerUpWheel({.free = true, .tiers = true}));
    player.pass(1s);
    EXPECT_TRUE(player.reads("FREE") && player.sees(art::dailySpin["tier1title"]));
    // While the free spin is to be had, the wheel offers no button to close it.
    EXPECT_FALSE(player.sees(art::dailySpin["Close_up"]));
    player.press("SPIN");
    player.until([&] { return player.sees(art::dailySpin["upgradetotier2"]); });
    player.collectPrize();
    EXPECT_TRUE(player.sees(art::dailySpin["tier2down"]) && player.sees(art::dailySpin["tier2title"]));
    EXPECT_EQ(player.engine->preferences->get("pSpinCount"), spins + 1);
    // Asks for a second free spin directly at the server, which refuses it; the rule doesn't rest
    // on the window alone.
    EXPECT_EQ(ask(player, "powerUpSpinner", {{"id", 1}}), Record({{"update", false}}));

    ::player().setPS24Done(true); // at the day's end nobody has to collect
    EXPECT_TRUE(player.sees("$0.99"));
    player.press("SPIN");
    player.await("COLLECT");
    player.untilNextWheel();
    player.closeWheel();
    EXPECT_FALSE(player.reads("SPIN"));
    // Begun at 2, counted on by the free spin and by the paid one. The second tier was reached
    // with the first of them.
    EXPECT_EQ(::player().getTierValues(), 4);
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(PowerUpWheel, its_tiers_climb_to_the_third_and_fall_back_when_the_day_ends) {
    Collector player;
    ::player().saveTierValues(5);
    ::player().setDailyTourTimer(70);
    // Builds the tier display alone on the stage, without a wheel, so that its values can be set
    // by hand.
    WheelTiers tiers(stage());
    player.pass(1500ms);
    // 68.5 of the 70 seconds are left, which is shown as no hours and one minute.
    EXPECT_TRUE(player.sees("00H  01M") && player.sees(art::dailySpin["tier3lock"]));
    ::player().saveTierValues();
    tiers.updateTiers();
    const auto perks = findImage(stage(), art::dailySpin["tierperks"]);
    // The panel is told to be in or out by its middle: left of the screen's right edge it can be
    // seen, beyond it has slid away.
    EXPECT_LT(perks->bounds().middle().x, screen().right());
    tiers.moveTierInfo(true);
    player.pass(1500ms);
    EXPECT_GT(perks->bounds().middle().x, screen().right());
    EXPECT_TRUE(player.sees(art::dailySpin["tierd3down"]) && player.sees(art::dailySpin["upgradetotier3"]));
    // Runs past the rest of the countdown; the display falls back to the first tier and the time
    // disappears.
    player.pass(70s);
    EXPECT_TRUE(player.sees(art::dailySpin["tier2lock"]) && player.sees(art::dailySpin["tier1title"]));
    EXPECT_FALSE(player.sees("00H"));
}

TEST(WheelRoutes, pay_what_was_dealt_once_whatever_is_named) {
    Collector player;
    // Sends a claim and tells from the answer's "update" whether the server has credited it.
    const auto credit = [&](const Record& body) { return flag(ask(player, "updateCCB", body), "update"); };
    // Reward and prize differ in rewardClaimed, 0 for the first and 1 for the second. The amounts
    // and the membership are invented, and the sums at the end show that the server pays by its
    // own books.
    const Record reward{{"VIPPowerUps", {9, 9}}, {"isVIP", true}, {"creditsValue", 9999}, {"rewardClaimed", 0}};
    const Record prize{{"creditsValue", 9999}, {"isVIP", true}, {"rewardClaimed", 1}};
    EXPECT_TRUE(credit(reward));
    EXPECT_FALSE(credit(reward));
    EXPECT_FALSE(credit(prize)) << "nothing was dealt";
    player.deal("free", 1); // 5 tokens
    const Record dealt = ask(player, "dailySpinner", {{"dailyRewards", true}});
    // Asking again must not draw again, or a player could ask until a good prize came.
    EXPECT_EQ(ask(player, "dailySpinner", {{"dailyRewards", true}}), dealt);
    // Claims a paid spin that nobody bought. It neither pays nor uses up the deal, since the plain
    // prize is still credited after it.
    credit({{"paid", true}, {"creditsValue", dealt["rewards2"]["value"]}}); // it wasn't
    EXPECT_TRUE(credit(prize));
    ask(player, "dailySpinner", {{"dailyRewards", true}});
    EXPECT_FALSE(credit(prize));
    EXPECT_FALSE(credit(reward));
    ask(player, "loginBonusReward", {{"username", "asd"}}); // of a guest
    ask(player, "collectDTRewards", {{"creditsValue", 9999}});
    ask(player, "collectWCRewards", {{"creditsValue", 9999}});
    // From 50 tokens, 1000 cash and 20 power-ups: 17 tokens and 600 cash come from the reward and
    // 5 tokens from segment 1. The other claims, among them four of 9999, have added nothing.
    EXPECT_EQ(::player().getBalances(), (Amounts{50 + 17 + 5, 1600, 20}));
    EXPECT_EQ(player.heldDifferences(), "");

    player.account().extra()["daily_spin_timer"] = 0;
    EXPECT_TRUE(credit(reward));
    // The day ends with the spin unused, and still the new one grants its reward once more; with
    // the spin that follows the day is spent.
    player.server().endDay(); // without a spin
    EXPECT_TRUE(credit(reward));
    EXPECT_TRUE(credit(prize));
    EXPECT_FALSE(credit(reward)) << "it was the new day's spin";
}
