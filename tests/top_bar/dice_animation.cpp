// The choreographies of rewards and board pieces.
#include "game/top_bar/dice_animation.h"

#include "tests/support/quiet_engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
// Each test gets an engine and a driver of its own. The engine is declared first, so it is there
// before the driver and outlives it.
class DiceAnimation : public testing::Test {
protected:
    QuietEngine engine;
    DiceAnimationClass driver;
    const DiceAnimationParams reward{.skeleton = "buildgamereward",
                                     .animationName = "tokenin",
                                     .animationName1 = "tokenidle",
                                     .speed = 1.5f,
                                     .start = Point{100, 100},
                                     .end = Point{700, 400}};
    // In frames of 10 ms; a rest below that counts as a whole one, so 25 ms would pass as 30.
    void pass(Millis time) {
        for (; time > 0ms; time -= 10ms) engine.step(10ms);
    }
    Point place() const { return {driver.animationGroup->x, driver.animationGroup->y}; }
};
} // namespace

TEST_F(DiceAnimation, a_reward_flies_in_idles_and_stays) {
    const auto over = driver.createRewardStartAnimation(reward);
    pass(370ms);
    EXPECT_EQ(place(), *reward.end);
    pass(950ms); // 450 and 1500 ms of clips, half as fast again
    // After 370 + 950 = 1320 ms it isn't over yet, after 1470 ms it is.
    EXPECT_FALSE(over.ready());
    pass(150ms);
    EXPECT_TRUE(over.ready());
    EXPECT_TRUE(driver.animationGroup);
}

// Whoever waits for a cleared animation gets no answer, so nothing may count on one to go on.
TEST_F(DiceAnimation, what_is_cleared_never_ends) {
    const auto over = driver.createRewardStartAnimation(reward);
    driver.clear();
    pass(3s);
    EXPECT_FALSE(over.ready());
    EXPECT_EQ(engine.stage().count(), 0);
}

TEST_F(DiceAnimation, the_token_hops_round_the_loop) {
    const auto over = driver.createGameAnimation({.skeleton = "Gameindicator", .animationName = "jump", .speed = 2.8f},
                                                 {{10, 0}, {20, 0}, {30, 0}, {40, 0}}, 3, 3);
    std::vector<float> stops;
    for (int hop = 0; hop < 3; ++hop) {
        // The looks come at 250, 590 and 930 ms. At the last one the token has reached its final
        // place, but the answer follows only within the next 200 ms.
        pass(hop ? 340ms : 250ms);
        stops.push_back(place().x);
    }
    // The first hop lands on the last of the four places, so the second wraps round to the first.
    EXPECT_THAT(stops, testing::ElementsAre(40, 10, 20));
    EXPECT_FALSE(over.ready());
    pass(200ms);
    EXPECT_TRUE(over.ready());
}

TEST_F(DiceAnimation, a_chest_comes_down_opens_and_goes) {
    const auto over =
        driver.createTreaserOpenAnimation({.skeleton = "specialtreasure", .animationName = "treasureopenanimation"});
    // At most 500 frames of 10 ms, so the test gives up after 5 s.
    for (int step = 0; step < 500 && !over.ready(); ++step) pass(10ms);
    ASSERT_TRUE(over.ready());
    EXPECT_EQ(place(), DiceAnimationClass::chestPlace());
    // The answer comes while the chest still stands in its place; 120 ms later the stage is empty.
    pass(120ms);
    EXPECT_EQ(engine.stage().count(), 0);
}
