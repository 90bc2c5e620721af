/*
 * Checks how the counters run up to a new balance, and when the calls that start them answer.
 * player.gain() books an amount in the state and holds it back; the call that receives the gain
 * lets the counter catch up. The tests step the engine's clock by hand and compare what shows, and
 * when the answer came, with fixed numbers.
 */
#include "game/top_bar/reward_flight.h"
#include "game/top_bar/reward_update_ui.h"
#include "tests/top_bar/top_bar.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;

namespace {
// What the front copy of a counter shows, each value once.
std::vector<std::string> numbers(TopBarPlayer& player, Millis time) {
    std::vector<std::string> seen;
    // One look per frame of 30 ms, so 1500 ms make 50 looks.
    for (; time > 0ms; time -= 30ms) {
        player.engine->step(30ms);
        const auto last = player.texts().back();
        if (seen.empty() || seen.back() != last) seen.push_back(last);
    }
    return seen;
}
} // namespace

TEST(CountUps, run_in_seventeen_steps) {
    TopBarPlayer player({{"credits", 0}});
    player.bar().createTopArea({.group = player.view});
    player.wait(100ms);
    RewardUpdateUI().updateToken(player.gain({.tokens = 100}));
    // 100 / 17 is 5.9, and the steps are of 6: sixteen of them reach 96, and the seventeenth stops
    // at 100 instead of 102.
    EXPECT_THAT(numbers(player, 1500ms), ElementsAre("0", "6", "12", "18", "24", "30", "36", "42", "48", "54", "60", "66", "72",
                                                     "78", "84", "90", "96", "100"));
    EXPECT_EQ(player.bar().counter(Balance::tokens).shown(), 100);
}

TEST(CountUps, a_collection_ends_with_its_first_balance) {
    struct Case {
        const char* what;
        Amounts rewards;
        Millis until;
        const char* note; // below the cash, 200 ms before the end
    };
    for (const auto& [what, rewards, end, note] : {
             Case{"tokens", {.tokens = 100}, 2410ms, nullptr},
             Case{"cash spent", {.cash = -500}, 3230ms, "-500"},
             Case{"with tokens the cash goes early", {.tokens = 5, .cash = 300}, 2410ms, "300"},
             Case{"nothing", {}, 0ms, nullptr},
         }) {
        TopBarPlayer player;
        player.bar().createTopArea({.group = player.view});
        player.wait(100ms);
        const auto began = player.engine->clock.now();
        std::optional<Millis> took;
        // The case without rewards expects about 0 ms, so the answer may be there before the loops
        // below first look.
        player.bar().rewardCollection(player.gain(rewards)).then([&] { took = player.engine->clock.now() - began; });
        while (!took && player.engine->clock.now() - began < end - 500ms) player.engine->step(10ms);
        if (note) EXPECT_THAT(player.texts(), Contains(note)) << what;
        while (!took && player.engine->clock.now() - began < 5s) player.engine->step(10ms);
        // The loop above gives up after 5 s, so a collection that never answers fails here instead
        // of hanging the test.
        ASSERT_TRUE(took) << what;
        EXPECT_NEAR(took->count(), end.count(), 60) << what;
    }
}

TEST(CountUps, one_that_is_cut_short_answers_and_loses_nothing) {
    TopBarPlayer player({{"credits", 0}, {"coins", 0}});
    auto& bar = player.bar();
    bar.createTopArea({.group = player.view});
    std::vector<std::string> done;
    const auto say = [&](const char* what) { return [&done, what] { done.push_back(what); }; };
    // 1, 2 and 4 tokens go to the same counter. The second collection replaces the first, which
    // answers and leaves its 1 on the counter; the 2 and the 4 arrive later and make 7.
    bar.rewardCollection(player.gain({.tokens = 1})).then(say("replaced"));
    bar.rewardCollection(player.gain({.tokens = 2})).then(say("second"));
    RewardUpdateUI overlays;
    overlays.updateToken(player.gain({.tokens = 4})).then(say("overlay"));
    auto popup = stage().group();
    overlays.updateCash(player.gain({.cash = 7}), popup).then(say("gone with its popup"));
    // Removing the popup cuts its count short: the 7 show without delay, and the caller still gets
    // an answer.
    popup->remove();
    player.wait(100ms);
    EXPECT_THAT(done, ElementsAre("replaced", "gone with its popup"));
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 1);
    EXPECT_EQ(bar.counter(Balance::cash).shown(), 7);
    player.wait(3000ms);
    EXPECT_EQ(done.size(), 4);
    EXPECT_EQ(bar.counter(Balance::tokens).shown(), 7);

    bar.refusePurchase("You are out of cash");
    player.wait(500ms);
    EXPECT_TRUE(player.sees("You don’t have enough cash"));
    bar.closeRewardCollection();
    EXPECT_FALSE(player.sees("You don’t have enough cash"));
    bar.clear();
    EXPECT_TRUE(overlays.updateToken(player.gain({.tokens = 8})).ready()) << "without a bar";
}

TEST(CountUps, flights_reach_the_counters_while_the_bar_is_slid_away) {
    TopBarPlayer player({{"credits", 10}});
    auto& bar = player.bar();
    bar.createTopArea({.group = player.view});
    // Taken before the bar slides away, since this is where the flight must end.
    const Point place = bar.counter(Balance::tokens).place();
    bar.slide(true);
    player.wait(1s);
    // Shifted and scaled, so a flight that took the popup's coordinates for the stage's would land
    // elsewhere.
    const auto popup = stage().group({.x = 900, .y = 500, .scale = 0.8f});
    const auto over = flyToTopBar(player.gain({.tokens = 25}), {.parent = popup, .plus = PlusNote{}});
    player.wait(1900ms);
    EXPECT_NEAR(player.where("35").middle().x, place.x, 20);
    EXPECT_NEAR(player.where("35").middle().y, place.y, 20);
    EXPECT_TRUE(player.sees("+25"));
    player.until([&] { return over.ready(); }, 1s);
}
