/*
 * Checks how balances count up in the top bar and when their collections report that they are
 * done. The tests build the bar with createTopArea, start collections through the bar or a
 * RewardUpdateUI, and then move the engine's clock on while they read the texts on the screen. The
 * end is told by the function given to then(); a collection that is replaced, closed or cleared is
 * known by its silence.
 */
#include "game/lobby/reward_update_ui.h"
#include "tests/lobby/top_bar.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;

namespace {
// What the front copy of a counter shows, each value once.
std::vector<std::string> numbers(TopBarPlayer& player, Millis time) {
    std::vector<std::string> seen;
    for (; time > 0ms; time -= 30ms) {
        player.engine->step(30ms);
        // The copy is drawn over the rest, so its text comes last. A value that stands for less
        // than a step of 30 ms could be missed.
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
    RewardUpdateUI().updateToken(100);
    // 100 / 17 is about 5.9, so the steps are of 6: sixteen of them reach 96, and the last one
    // stops at 100 instead of 102.
    EXPECT_THAT(numbers(player, 1500ms), ElementsAre("0", "6", "12", "18", "24", "30", "36", "42", "48", "54", "60", "66",
                                                     "72", "78", "84", "90", "96", "100"));
    EXPECT_EQ(player.bar().counter(Balance::tokens).shown(), 0); // only the copy counts
}

TEST(CountUps, a_collection_ends_with_its_first_balance) {
    struct Case {
        const char* what;
        std::vector<Reward> rewards;
        Millis until;
        const char* note; // below the cash, 200 ms before the end
    };
    // Tokens with cash end after 2410 ms like tokens alone, not after the 3230 ms of cash, though
    // the cash note is already in sight.
    for (const auto& [what, rewards, end, note] : {
             Case{"tokens", {{Balance::tokens, 100}}, 2410ms, nullptr},
             Case{"no tokens", {{Balance::tokens, 0}}, 1930ms, nullptr},
             Case{"cash spent", {{Balance::cash, -500}}, 3230ms, "-500"},
             Case{"no cash", {{Balance::cash, 0}}, 3230ms, "You are out of cash"},
             Case{"with tokens the cash goes early", {{Balance::tokens, 5}, {Balance::cash, 300}}, 2410ms, "300"},
             Case{"nothing", {{Balance::none, 0}}, 0ms, nullptr},
         }) {
        TopBarPlayer player;
        player.bar().createTopArea({.group = player.view});
        player.wait(100ms);
        const auto began = player.engine->clock.now();
        std::optional<Millis> took;
        // May run at once, as with no balance at all, so both loops look at took first.
        player.bar().rewardCollection(rewards).then([&] { took = player.engine->clock.now() - began; });
        while (!took && player.engine->clock.now() - began < end - 500ms) player.engine->step(10ms);
        if (note) EXPECT_THAT(player.texts(), Contains(note)) << what;
        while (!took && player.engine->clock.now() - began < 5s) player.engine->step(10ms);
        // Ends the test here, as there would be no time to read below.
        ASSERT_TRUE(took) << what;
        EXPECT_NEAR(took->count(), end.count(), 60) << what;
    }
}

TEST(CountUps, a_newer_collection_replaces_the_last_and_overlays_stand_side_by_side) {
    TopBarPlayer player;
    auto& bar = player.bar();
    bar.createTopArea({.group = player.view});
    std::vector<std::string> done;
    // The text pointer is copied, since say() has returned long before the function runs; the list
    // is shared.
    const auto say = [&](const char* what) { return [&done, what] { done.push_back(what); }; };
    bar.rewardCollection({{Balance::tokens, 1}}).then(say("replaced"));
    bar.rewardCollection({{Balance::tokens, 2}}).then(say("second"));
    // Each of the two replaces its own earlier update of the same kind: 4 takes the place of 3,
    // while cash and the other object's tokens go on beside it.
    RewardUpdateUI overlays, others;
    overlays.updateToken(3).then(say("replaced"));
    overlays.updateToken(4).then(say("overlay"));
    overlays.updateCash(5).then(say("cash"));
    others.updateToken(6).then(say("other"));
    auto popup = stage().group();
    others.updatePowerUp(7, popup).then(say("gone with its popup"));
    popup->remove();
    player.wait(3000ms);
    EXPECT_THAT(done, testing::UnorderedElementsAre("second", "overlay", "cash", "other"));

    done.clear();
    bar.outOfCash().then(say("closed"));
    player.wait(500ms);
    EXPECT_TRUE(player.sees("You are out of cash"));
    bar.closeRewardCollection();
    EXPECT_FALSE(player.sees("You are out of cash"));
    bar.rewardCollection({{Balance::tokens, 1}}).then(say("cleared"));
    bar.clear();
    player.wait(3000ms);
    // Neither closing nor clearing counts as an end, so both functions stay uncalled.
    EXPECT_THAT(done, ElementsAre());
    others.updateToken(8).then(say("without a bar"));
    // No time passes in between: without a bar there is nothing to count, and the update is done
    // at once.
    EXPECT_THAT(done, ElementsAre("without a bar"));
}
