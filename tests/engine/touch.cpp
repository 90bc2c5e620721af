// Who hears a touch: small scenes, each with the story of a finger.
#include "engine/widgets.h"
#include "tests/support/quiet_engine.h"

#include <gtest/gtest.h>

namespace {
// Squares at (100, 100), made back to front, write down what they hear.
class Touches : public testing::Test {
protected:
    QuietEngine engine;
    Group& root = engine.stage();
    std::string heard;

    Ref<Shape> square(Group& parent, char name, bool takes, RectOptions look = {}) {
        look.width = look.height = 100;
        // An x of 0 means that no place was given, and then y is set as well; a y without an x is
        // lost.
        if (look.x == 0) look.x = look.y = 100;
        auto made = parent.rect(look);
        listen(made, name, takes);
        return made;
    }
    void listen(const Ref<>& object, char name, bool takes) {
        object->onTouch([this, name, takes](const Touch& touch) {
            heard += name;
            // The phase picks the letter: b for began, m for moved, e for ended, c for cancelled.
            // The order is that of Touch's enumeration.
            heard += "bmec"[touch.phase];
            heard += ' ';
            return takes;
        });
    }
    std::string told() { return std::exchange(heard, ""); }
};
constexpr Point here{100, 100};
} // namespace

TEST_F(Touches, go_from_front_to_back_until_somebody_takes_them) {
    square(root, 'a', true);
    square(root, 'b', true);
    auto group = root.group();
    listen(group, 'g', false);
    square(*group, 'c', false);
    square(*group, 'd', false);
    square(root, 'e', false, {.alpha = 0});
    square(root, 'f', false, {.visible = false});
    square(root, 'h', false, {.alpha = 0.01f});
    engine.press(here);
    engine.lift();
    // From front to back: h, nearly transparent, still hears; e and f, with no alpha or not
    // visible, don't. The children d and c come before their group g. b takes the touch, so a
    // hears nothing. The end goes the same way.
    EXPECT_EQ(told(), "hb db cb gb bb he de ce ge be ");
    group->alpha = 0;
    engine.press(here);
    // A group without alpha silences its children too.
    EXPECT_EQ(told(), "hb bb ");
}

TEST_F(Touches, move_only_when_the_finger_does) {
    square(root, 'a', true);
    engine.press(here);
    // Seven pixels are still a finger at rest; the 11 of the next move are not. Once it has moved,
    // the way back to the start is told too.
    engine.moveFinger({107, 100});
    EXPECT_EQ(told(), "ab ");
    engine.moveFinger({111, 100});
    engine.moveFinger({100, 100});
    engine.press(here); // a second finger
    EXPECT_EQ(told(), "am am ");
    engine.moveFinger({500, 500});
    engine.lift();
    // Away from the square, without a focus, neither the move nor the end is told to it.
    EXPECT_EQ(told(), "");
}

TEST_F(Touches, reach_what_lies_beneath_a_listener_that_removes_itself) {
    square(root, 'a', true);
    auto b = square(root, 'b', false);
    b->onTouch([&](const Touch&) {
        b->remove();
        square(root, 'n', true); // too late for this event
        return false;
    });
    engine.press(here);
    // The event goes on to a although b vanished in the middle of it, and the new square in front
    // hears nothing yet. It does hear the end of this touch and takes it from a.
    EXPECT_EQ(told(), "bb ab ");
    engine.lift();
    EXPECT_EQ(told(), "ne ");
}

TEST_F(Touches, stay_with_the_focus_even_when_it_is_gone) {
    square(root, 'a', true);
    auto b = square(root, 'b', true);
    b->onTouch([](const Touch&) { return true; });
    auto c = square(root, 'c', false);
    c->onTouch([&](const Touch& touch) {
        if (touch.phase == Touch::began) c->takeFocus();
        return true;
    });
    engine.press(here);
    engine.moveFinger({900, 900});
    // The focus brings c the move although the finger is far outside it.
    EXPECT_EQ(told(), "cb cm ");
    c->remove();
    engine.moveFinger({100, 100});
    engine.lift();
    // The touch still belongs to the removed c, so the squares under the finger don't inherit it.
    EXPECT_EQ(told(), "");
    engine.press(here);
    engine.suspend();
    // Suspending cancels the touch for b, which had heard it begin.
    EXPECT_EQ(told(), "bb bc ");
}

TEST_F(Touches, tap_only_what_was_there_when_the_finger_came_down) {
    int below = 0, above = 0;
    root.rect({.x = 100, .y = 100, .width = 100, .height = 100})->onTap([&](const Touch&) { return ++below; });
    engine.tap(here);
    EXPECT_EQ(below, 1);
    auto veil = blocker(root);
    veil->onTouch([&](const Touch&) { return true; });
    auto popup = root.rect({.x = 100, .y = 100, .width = 100, .height = 100});
    popup->onTap([&](const Touch&) { return ++above; });
    popup->onTouch([&](const Touch& touch) {
        if (touch.phase == Touch::ended) popup->remove(), veil->remove();
        return true;
    });
    engine.tap(here);
    // The popup goes away at the end of the touch, before a tap can count for it. The square below
    // is free by then, but it was covered when the finger came down.
    EXPECT_EQ(above, 0);
    EXPECT_EQ(below, 1);
    engine.press(here);
    engine.moveFinger({150, 100});
    engine.lift();
    // A finger that moved 50 pixels makes a scroll, not a tap, though it is lifted near the
    // square.
    EXPECT_EQ(below, 1);
}

TEST_F(Touches, end_once_even_when_their_end_opens_something) {
    int taps = 0;
    auto a = square(root, 'a', true);
    a->onTap([&](const Touch&) { return ++taps; });
    auto b = square(root, 'b', false);
    b->onTouch([&](const Touch& touch) {
        if (touch.phase == Touch::ended) engine.suspend();
        return false;
    });
    engine.press(here);
    engine.lift();
    // The suspension falls into the middle of the end: a still hears its one end, nobody hears a
    // cancel on top of it, and the tap is dropped. After resume a new touch begins as usual.
    EXPECT_EQ(told(), "bb ab be ae ");
    EXPECT_EQ(taps, 0);
    engine.resume();
    engine.press(here);
    EXPECT_EQ(told(), "bb ab ");
}
