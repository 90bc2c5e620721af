// Transitions: times, overlaps and ends.
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>

namespace {
class Moves : public testing::Test {
protected:
    QuietEngine engine;
    Ref<Shape> ball = engine.stage().rect({.width = 10, .height = 10});
    // Steps of 10 ms, so that motions see many frames instead of one jump.
    void pass(Millis time) {
        for (; time > 0ms; time -= 10ms) engine.step(10ms);
    }
};
} // namespace

TEST_F(Moves, start_gently_on_their_way_and_arrive_exactly) {
    int arrived = 0;
    move(ball, {.x = 100, .alpha = 0, .time = 200ms, .delay = 100ms}).then([&] { ++arrived; });
    ball->x = 50; // where it starts is read when the delay is over
    pass(150ms);
    // A quarter of the 200 ms has passed since the delay. The place eases in, with 2 × 0.25² =
    // 0.125 of the way from 50 to 100, while alpha runs evenly.
    EXPECT_FLOAT_EQ(ball->x, 56.25f);
    EXPECT_FLOAT_EQ(ball->alpha, 0.75f);
    pass(50ms);
    EXPECT_FLOAT_EQ(ball->x, 75);
    EXPECT_FLOAT_EQ(ball->alpha, 0.5f);
    EXPECT_EQ(arrived, 0);
    pass(100ms);
    EXPECT_EQ(ball->x, 100);
    EXPECT_EQ(ball->alpha, 0);
    pass(100ms);
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(engine.motions.count(), 0);
}

TEST_F(Moves, of_a_shared_property_the_newest_has_the_say) {
    int arrived = 0;
    move(ball, {.x = 100, .y = 100, .time = 200ms}).then([&] { ++arrived; });
    pass(100ms);
    move(ball, {.x = 0, .time = 50ms});
    pass(60ms);
    EXPECT_EQ(ball->x, 0);
    pass(40ms);
    // The older motion lost x for good and does not take it back when the newer one ends. It still
    // brings y to 100 and reports its arrival.
    EXPECT_EQ(ball->x, 0);
    EXPECT_EQ(ball->y, 100);
    EXPECT_EQ(arrived, 1);
}

TEST_F(Moves, end_silently_when_cancelled_or_removed) {
    int arrived = 0;
    const auto count = [&] { ++arrived; };
    auto motion = move(ball, {.x = 100, .time = 100ms});
    motion.then(count);
    pass(50ms);
    motion.cancel();
    motion.cancel();
    pass(100ms);
    EXPECT_FLOAT_EQ(ball->x, 50);
    auto other = engine.stage().rect({.width = 10, .height = 10});
    // This callback comes in the frame in which the two motions below would also end, and must
    // keep both from counting.
    move(ball, {.x = 100, .time = 100ms}).then([&] { other->remove(), stopMoves(ball); });
    move(other, {.x = 100, .time = 100ms}).then(count);
    move(ball, {.y = 100, .time = 100ms}).then(count);
    pass(200ms);
    EXPECT_EQ(arrived, 0);
    // A move of a removed object must leave no motion behind.
    move(other, {.x = 3});
    EXPECT_EQ(engine.motions.count(), 0);
}
