// A window belongs to whoever opened it.
#include "game/kit/popup.h"
#include "game/kit/busy.h"
#include "game/kit/dialog.h"
#include "game/kit/new_button.h"
#include "tests/top_bar/top_bar.h"

#include <gtest/gtest.h>

namespace {
// The popup lives in the coroutine's frame. If the host goes, left() ends, the last line runs and
// the popup is destroyed on return. If the opener's Scope closes, the frame is destroyed while it
// waits, so left stays false. The caller's resumes and left have to outlive the task, since they
// are held by reference.
Task show(Ref<Group> host, int& resumes, bool& left) {
    Popup popup({.parent = host});
    popup.view->text("Continue");
    popup.onResume([&] { ++resumes; });
    co_await popup.left();
    left = true;
}
} // namespace

TEST(Popup, goes_with_its_host_or_its_opener_and_hears_of_a_resume_until_then) {
    TopBarPlayer player;
    for (const bool hostGoes : {true, false}) {
        const auto host = stage().group();
        Scope opener;
        int resumes = 0;
        bool left = false;
        opener.start(show(host, resumes, left));
        // The first round counts one resume while the popup is there and then takes it away. The
        // second suspends and resumes again without it, so resumes has to stay at 1.
        for (int time = 0; time < 2; ++time) {
            player.engine->suspend();
            player.engine->resume();
            if (hostGoes) host->remove();
            else opener.close();
            player.wait(100ms);
        }
        EXPECT_FALSE(player.sees("Continue"));
        EXPECT_EQ(resumes, 1);
        EXPECT_EQ(left, hostGoes) << "who still waits is told";
    }
}

TEST(Popup, its_light_fades_in_front_of_the_next_ones_veil) {
    TopBarPlayer player;
    Popup won({});
    celebrate(won);
    player.wait(500ms);
    // Held on its own, so that the rays can still be looked at after won has closed.
    const auto rays = won.light[0];
    won.close();
    const Popup next({});
    EXPECT_TRUE(rays->shown());
    // Child 1 lies above child 0, so the old light is drawn over what lies lowest in the new
    // popup's layer.
    EXPECT_TRUE(next.layer->child(1) == rays);
    player.wait(500ms);
    EXPECT_FALSE(rays->shown());
}

TEST(Popup, its_waiting_ring_turns_in_the_middle_of_the_screen) {
    TopBarPlayer player;
    // The popup sits 40 off the middle, and without popIn it doesn't move while it is measured.
    // The ring has to make up for that shift, which is why its place is compared in stage
    // coordinates.
    Popup popup({.y = 40, .popIn = false});
    const Busy busy(*popup.view);
    const auto ring = popup.view->child(0).as<Group>()->child(1);
    EXPECT_EQ(ring->toStage({0, 0}).x, screen().middle().x);
    EXPECT_EQ(ring->toStage({0, 0}).y, screen().middle().y);
}

TEST(Popup, white_words_on_its_buttons_are_outlined_unasked) {
    TopBarPlayer player;
    Popup popup({.popIn = false});
    const auto outline = [&](Caption words) {
        const auto frame = art::mainmenu["menuup"];
        return newButton(*popup.view, {.up = frame, .down = frame, .txt = std::move(words)})->txt->style().outline;
    };
    // No colour is given here, and the default is white. Another colour goes without an outline,
    // and an outline of 0 that was asked for is kept.
    EXPECT_GT(outline({.text = "Continue"}), 0);
    EXPECT_EQ(outline({.text = "Continue", .color = black}), 0);
    EXPECT_EQ(outline({.text = "Continue", .outline = 0}), 0);
}

TEST(ClipPlayer, may_be_cleared_when_nobody_else_holds_it) {
    TopBarPlayer player;
    auto held = std::make_shared<AnimationClass>();
    held->createAnimation({.parent = player.view, .skeleton = "pointer", .clip = "pointer_up", .loop = true});
    const std::weak_ptr<AnimationClass> known = held;
    // The temporary pointer from exchange dies at the end of this line. The reference stays valid
    // only because the running animation holds the object too; clear() then drops that last owner
    // while its own method is running.
    AnimationClass& pointer = *std::exchange(held, nullptr);
    pointer.clear();
    EXPECT_EQ(player.view->count(), 0);
    // The object may go a little after clear() has returned, so expiry is checked some frames
    // later.
    player.wait(100ms);
    EXPECT_TRUE(known.expired());
}
