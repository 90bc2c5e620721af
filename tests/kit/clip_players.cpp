/*
 * Checks the players of skeleton clips, Animation, AnimationClass and DailySpinAnimClass, for when
 * they draw, when they report the end of a clip and what they leave behind. The tests put their
 * players into one group of a quiet engine, move time on in small steps and compare the list of
 * completions told so far with the names expected. Many checks come in pairs, one shortly before a
 * moment and one shortly after, so that a completion that is early, late or repeated shows up.
 * Others remove, hide or reuse a player halfway and look for leftovers.
 */
#include "base/log.h"
#include "base/preferences.h"
#include "game/kit/animation.h"
#include "game/kit/daily_spin_anim_class.h"
#include "game/shell/config.h"
#include "game/state/player.h"
#include "tests/support/quiet_engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
using testing::ElementsAre;

class ClipPlayers : public testing::Test {
protected:
    // Stands first because the view is taken from its stage: members are built in this order and
    // destroyed in the reverse one.
    QuietEngine engine;
    Ref<Group> view = engine.stage().group();
    std::vector<std::string> told;
    // The name is copied into the completion, which may be called many times; a looping clip adds
    // the name once per pass.
    Completion tell(std::string what) {
        return [this, what] { told.push_back(what); };
    }
    void pass(Millis time) {
        // Small steps let a timer started by one completion run from about its true moment, which
        // a single long step would blur. A time that is no multiple of 10 ms is rounded up.
        for (; time > 0ms; time -= 10ms) engine.step(10ms);
    }
};

// "out" of Placebingotext takes 400 ms, "idle2" of powerupbuy loops in 1200 ms.

TEST_F(ClipPlayers, animation_shows_its_first_picture_at_once_starts_after_50_ms_and_pauses_at_the_end) {
    auto ribbon = Animation::create({.skeleton = "Placebingotext", .parent = view});
    ribbon->play("out", {.completed = tell("out")});
    // The width of the first picture serves as the mark: as long as it is unchanged, the clip has
    // not begun to move.
    const float whole = ribbon->skeleton->drawn().width();
    EXPECT_GT(whole, 600);
    pass(40ms);
    EXPECT_EQ(ribbon->skeleton->drawn().width(), whole);
    pass(30ms);
    EXPECT_NE(ribbon->skeleton->drawn().width(), whole);
    // 420 ms have passed here. The end is due at 50 + 400 = 450 ms, and the next check comes at
    // 470.
    pass(350ms);
    EXPECT_THAT(told, ElementsAre());
    pass(50ms);
    EXPECT_THAT(told, ElementsAre("out"));
    EXPECT_TRUE(ribbon->_pause);
    // A finished clip that does not loop must not report again.
    pass(1s);
    EXPECT_THAT(told, ElementsAre("out"));

    // The delay, the usual 50 ms and the clip at half speed make 30 + 50 + 1000 = 1080 ms, between
    // the checks at 1050 and 1110.
    ribbon->count = 0.5f;
    ribbon->playWithDelay("in", 30ms, {.completed = tell("in")}); // 500 ms at half the speed
    pass(1050ms);
    EXPECT_THAT(told, ElementsAre("out"));
    pass(60ms);
    EXPECT_THAT(told, ElementsAre("out", "in"));
}

TEST_F(ClipPlayers, animation_stands_still_while_hidden) {
    auto plate = Animation::create({.skeleton = "powerupbuy", .parent = view});
    plate->play("idle2", {.loop = true, .completed = tell("pass")});
    pass(1s);
    plate->hide();
    // Hidden time does not count. The first pass is due after 50 + 1200 = 1250 visible ms; there
    // are 1000 before this and 1300 after the next 300.
    pass(3s);
    EXPECT_THAT(told, ElementsAre());
    plate->show();
    pass(300ms);
    EXPECT_THAT(told, ElementsAre("pass"));
    pass(1200ms);
    EXPECT_THAT(told, ElementsAre("pass", "pass"));
}

TEST_F(ClipPlayers, animation_ends_with_its_screen_or_all_together) {
    const auto make = [&](std::string name, bool stays) {
        auto animation = Animation::create({.skeleton = "Placebingotext",
                                            .parent = view,
                                            .dontClear = stays,
                                            .atlasName = name,
                                            .onDestroy = [this](const std::string& which) { told.push_back(which); }});
        animation->play("out", {.completed = tell("never")});
        return animation;
    };
    auto first = make("first", false), gift = make("gift", true);
    pass(100ms);
    // Ends the first and spares the one with dontClear. Neither "never" is told: an animation that
    // is cut off does not complete.
    Animation::clearAllAnimations();
    EXPECT_THAT(told, ElementsAre("first"));
    EXPECT_FALSE(first->getGroup());
    // Calls on an animation that has ended must do nothing; above all the second destroy must not
    // tell "first" again.
    first->destroy();
    first->play("in");
    first->setXY(3, 4);
    // dontClear guards against clearing only, not against the loss of the parent, with which the
    // gift ends too.
    view->remove();
    pass(1s);
    EXPECT_THAT(told, ElementsAre("first", "gift"));
    // No frame listener may remain once both are gone.
    EXPECT_EQ(engine.frames.count(), 0u);
}

TEST_F(ClipPlayers, animation_tells_of_its_end_while_it_still_stands) {
    std::shared_ptr<Animation> ribbon;
    const auto farewell = [&](const std::string&) {
        told.push_back(ribbon->getGroup() ? "stands" : "gone");
        // Destroys again from inside the farewell. It must neither call itself endlessly nor tell
        // twice, hence the single "stands".
        ribbon->destroy();
    };
    ribbon = Animation::create({.skeleton = "Placebingotext", .parent = view, .onDestroy = farewell});
    ribbon->destroy();
    EXPECT_THAT(told, ElementsAre("stands"));
    EXPECT_EQ(view->count(), 0u);
}

TEST_F(ClipPlayers, animation_is_destroyed_in_time_and_from_its_own_end) {
    auto spinner = Animation::create({.skeleton = "progresscirlce", .parent = view});
    spinner->playWithDelay("progress", 30ms, {.loop = true});
    // A looping clip has no end of its own, so this limit is what takes the spinner away, between
    // 9990 and 10010 ms.
    spinner->destroyInTime(10s, tell("gave up"));
    pass(9990ms);
    EXPECT_TRUE(spinner->skeleton);
    pass(20ms);
    EXPECT_FALSE(spinner->skeleton);
    EXPECT_THAT(told, ElementsAre("gave up"));

    auto ribbon = Animation::create({.skeleton = "Placebingotext", .parent = view});
    // A raw pointer, since a shared one inside the animation's own completion would make it hold
    // itself. Destroying from here removes the player while its completion is still running.
    ribbon->play("out", {.completed = [&, raw = ribbon.get()] { raw->destroy(); }});
    ribbon = nullptr; // the screen alone holds it
    pass(600ms);
    EXPECT_EQ(view->count(), 0u);
}

TEST_F(ClipPlayers, lobby_player_completes_300_ms_later_also_when_cleared) {
    auto ribbon = std::make_shared<AnimationClass>();
    const ClipOptions once{.parent = view, .skeleton = "Placebingotext", .clip = "out", .completed = tell("out")};
    ribbon->createAnimation(once);
    pass(460ms);
    // The clip is over by now and its completion is waiting out the 300 ms. Clearing empties the
    // view at once but does not cancel what is already due.
    ribbon->clear();
    EXPECT_EQ(view->count(), 0u);
    EXPECT_THAT(told, ElementsAre());
    pass(300ms);
    EXPECT_THAT(told, ElementsAre("out"));

    ribbon->createAnimation(once, true); // again 3 s after each end
    pass(800ms);
    EXPECT_EQ(told.size(), 2u);
    // The second round ends after about 400 + 3000 + 400 ms, and its completion follows 300 ms
    // later: 4100 ms, within the 4200 passed.
    pass(3400ms);
    EXPECT_EQ(told.size(), 3u);
    // Clearing during the pause must stop the repetition; 5 s would be enough for another round.
    ribbon->clear();
    pass(5s);
    EXPECT_EQ(told.size(), 3u);
}

TEST_F(ClipPlayers, lobby_player_chest_tells_at_once_and_plays_on) {
    auto chest = std::make_shared<AnimationClass>();
    chest->cityBuildTreasureAnimation(
        {.parent = view, .skeleton = "giftbox", .clip = "reward_boxin", .completed = [&, raw = chest.get()] {
             told.push_back("in");
             // The clip is changed from within the completion of the one before. The idle loop has
             // no completion, so the 4 s below add nothing to the list.
             raw->changeAnimation("reward_boxidle", {.loop = true});
         }});
    pass(970ms);
    EXPECT_THAT(told, ElementsAre("in"));
    pass(4s);
    chest->changeAnimation("reward_boxout", {.completed = tell("out")});
    pass(670ms);
    EXPECT_THAT(told, ElementsAre("in", "out"));
}

TEST_F(ClipPlayers, lobby_player_of_events_follows_the_last_change) {
    auto witch = std::make_shared<AnimationClass>();
    witch->createAnimationEventGame({.parent = view, .skeleton = "witch", .clip = "mixed", .completed = tell("first")});
    pass(2s);
    EXPECT_THAT(told, ElementsAre()) << "none before the first change";
    witch->changeAnimation("mixing", {.loop = true, .completed = tell("mixing")});
    pass(3s);
    // Takes over from a running loop. The loop's completion must not be told any more, only that
    // of this last change.
    witch->changeAnimation("mixed", {.completed = tell("mixed")});
    pass(1200ms);
    EXPECT_THAT(told, ElementsAre());
    pass(200ms);
    EXPECT_THAT(told, ElementsAre("mixed"));
}

TEST_F(ClipPlayers, lobby_player_blocks_touches_under_the_spinner) {
    int taps = 0;
    // Covers the whole screen, so a tap in a corner far from the spinner shows whether touches are
    // blocked everywhere and not just on its picture.
    auto button = view->rect({.x = 960, .y = 540, .width = 1920, .height = 1080});
    button->onTap([&](const Touch&) { return ++taps, true; });
    auto spinner = std::make_shared<AnimationClass>();
    spinner->createAnimation(
        {.parent = view, .x = 960, .y = 540, .skeleton = "progresscirlce", .clip = "progress", .loop = true});
    engine.step();
    engine.tap({200, 200});
    EXPECT_EQ(taps, 0);
    spinner->clear();
    engine.tap({200, 200});
    EXPECT_EQ(taps, 1);
}

TEST_F(ClipPlayers, lobby_player_restarts_where_it_was_hidden) {
    auto pawn = std::make_shared<AnimationClass>();
    const ClipOptions idle{.parent = view, .x = 10, .skeleton = "Gameindicator", .clip = "idel", .loop = true};
    pawn->createAnimation1(idle, 2);
    // Kept for comparison by identity: the later checks ask for this very skeleton, not for one
    // that looks the same.
    const auto first = pawn->skeleton;
    pass(200ms);
    pawn->invisibleGroupSkelton();
    pass(2s);
    EXPECT_FALSE(pawn->animationGroup->visible);
    // The point given here replaces the place from the options, until createAnimation1 below puts
    // x back from 70 to 10.
    pawn->startGroupSkelton(Point{70, 80});
    EXPECT_TRUE(pawn->animationGroup->visible);
    EXPECT_EQ(pawn->skeleton, first);
    EXPECT_EQ(pawn->skeleton->x, 70);
    pawn->createAnimation1(idle, 2);
    EXPECT_EQ(pawn->skeleton, first) << "nothing is built anew";
    EXPECT_EQ(pawn->skeleton->x, 10);
}

TEST_F(ClipPlayers, lobby_player_keeps_nothing_of_its_last_use) {
    auto clips = std::make_shared<AnimationClass>();
    clips->createAnimation1({.parent = view, .skeleton = "Gameindicator", .clip = "idel", .loop = true}, 4);
    // The same object goes on to another kind of clip, and nothing of the looping one may carry
    // over into it.
    clips->clear();
    clips->cityBuildTreasureAnimation({.parent = view, .skeleton = "Placebingotext", .clip = "out", .completed = tell("out")});
    pass(400ms);
    EXPECT_THAT(told, ElementsAre());
    clips->clear();

    const ClipOptions treasure{.parent = view, .x = 500, .y = 500, .skeleton = "specialtreasure", .clip = "idle", .loop = true};
    clips->createTreasureAnimation(treasure, tell("first"));
    // Both treasures lie on the same spot, so a tap would reach the first one's handler too if it
    // were still there.
    clips->createTreasureAnimation(treasure, tell("second"));
    engine.tap({500, 500});
    EXPECT_THAT(told, ElementsAre("second"));
}

TEST_F(ClipPlayers, city_arrows_lead_to_the_neighbours) {
    // Built on the engine of this test but stored in the global config, so it must be reset at the
    // end, before the engine is destroyed.
    config.classes.setGetClass = std::make_shared<SetGetClass>(Outside{.clock = engine.clock,
                                                                       .timers = engine.timers,
                                                                       .preferences = *engine.preferences,
                                                                       .random = engine.random,
                                                                       .temporary = engine.path});
    std::vector<int> offered;
    std::vector<std::shared_ptr<AnimationClass>> arrows;
    for (auto [clip, x] : {std::pair("arrowleft", 200.0f), std::pair("arrowright", 1700.0f)}) {
        arrows.push_back(std::make_shared<AnimationClass>());
        arrows.back()->createAnimationArrowBtn(
            {.parent = view, .x = x, .y = 500, .skeleton = "arrowanimation", .clip = clip, .loop = true},
            [&](int city) { offered.push_back(city); });
    }
    engine.step();
    // City 7 offers 6 and 8. City 1 has no left neighbour and offers 2, city 35 has no right one
    // and offers 34, so six taps make four offers.
    for (int city : {7, 1, 35}) {
        config.classes.setGetClass->setActiveCity(city);
        engine.tap({200, 500});
        engine.tap({1700, 500});
    }
    EXPECT_THAT(offered, ElementsAre(6, 8, 2, 34)) << "from 1 to 35";
    EXPECT_EQ(engine.preferences->get("tutorial")["unlockCity"], true);
    config.classes.setGetClass = nullptr;
}

TEST_F(ClipPlayers, clouds_close_wait_and_open) {
    auto clouds = std::make_shared<AnimationClass>();
    ClipOptions curtain{.parent = view, .x = 960, .y = 540, .skeleton = "clouds", .clip = "static", .completed = tell("closed")};
    clouds->createCloudAnimation(curtain, true);
    // The clouds hang on the stage itself and not in the view given as parent.
    EXPECT_EQ(clouds->animationGroup->parent().get(), &engine.stage());
    pass(1600ms);
    EXPECT_THAT(told, ElementsAre());
    pass(100ms); // 300 ms at three times the speed, and 1.5 s
    EXPECT_THAT(told, ElementsAre("closed"));
    // The callback comes after 1.5 s, while the clouds still cover everything; only then do they
    // open, and they are hidden within another 1410 ms.
    clouds->playSecondANimation(tell("opening"));
    pass(1490ms);
    EXPECT_THAT(told, ElementsAre("closed"));
    pass(20ms);
    EXPECT_THAT(told, ElementsAre("closed", "opening"));
    EXPECT_TRUE(clouds->animationGroup->visible);
    pass(1410ms);
    EXPECT_FALSE(clouds->animationGroup->visible);

    curtain.clip = "cloudanimationin";
    // Chains the opening to the closing. The clip takes up to 560 ms and the wait 1500, after
    // which "next city" is told.
    curtain.completed = [&] { clouds->playSecondANimation(tell("next city")); };
    clouds->createCloudAnimation(curtain);
    EXPECT_TRUE(clouds->animationGroup->visible);
    pass(560ms + 1500ms);
    EXPECT_THAT(told, ElementsAre("closed", "opening", "next city"));
    pass(1410ms);
    EXPECT_FALSE(clouds->animationGroup->visible);
    clouds->clear();
}

TEST_F(ClipPlayers, wheel_player_tells_every_pass_of_every_track) {
    auto reward = std::make_shared<DailySpinAnimClass>();
    const ClipOptions chest{.parent = view, .skeleton = "daily rewards", .clip = "animation", .completed = tell("pass")};
    reward->createAnimationWithDelay(chest, {.start = true, .delay = 100ms});
    // At 140 ms the delay of 100 ms is over, yet nothing is drawn. The first pass is told by 1160
    // ms and the second by 2160.
    pass(140ms);
    EXPECT_TRUE(reward->skeleton->drawn().empty());
    pass(1020ms);
    EXPECT_THAT(told, ElementsAre("pass"));
    pass(1s);
    EXPECT_THAT(told, ElementsAre("pass", "pass")) << "loops, whatever its loop flag says";

    told.clear();
    reward->play(1, "animation", {.completed = [&] {
                     told.push_back("open");
                     // Starts another track from within a completion. Its loop must not call the
                     // completion of the track before, so 5 s leave a single "open".
                     reward->play(2, "idle", {.loop = true});
                 }});
    pass(5s);
    EXPECT_THAT(told, ElementsAre("open")) << "the idle clip has no completion of its own";
    reward->clear();
    // After clear there is nothing to play on; both calls must pass quietly and register no frame
    // listener.
    reward->play(1, "animation");
    reward->playTut("idle");
    pass(1s);
    EXPECT_EQ(engine.frames.count(), 0u);

    auto waits = std::make_shared<DailySpinAnimClass>();
    waits->createAnimationWithDelay(chest, {});
    pass(3s);
    EXPECT_TRUE(waits->skeleton->drawn().empty()) << "until play()";
}

TEST_F(ClipPlayers, report_the_end_of_what_is_missing) {
    // Swallows the messages about missing things, which are expected here. The listener is global
    // and is therefore taken off again below.
    setLogListener([](std::string_view) {});
    // Whoever waits for a completion must get it even if there is nothing to play, and just once,
    // although this clip is meant to loop.
    Animation::create({.skeleton = "nobody", .parent = view})->play("x", {.loop = true, .completed = tell("animation")});
    auto lobby = std::make_shared<AnimationClass>();
    lobby->createAnimation({.parent = view, .skeleton = "giftbox", .clip = "x", .completed = tell("lobby")});
    auto wheel = std::make_shared<DailySpinAnimClass>();
    wheel->createAnimation({.parent = view, .skeleton = "nobody", .clip = "x", .loop = true, .completed = tell("wheel")});
    pass(500ms);
    // The players report after different delays, so the order is left open; 500 ms also cover the
    // 300 of the lobby player.
    EXPECT_THAT(told, testing::UnorderedElementsAre("animation", "lobby", "wheel"));
    clearMissingThings();
    setLogListener(nullptr);
}
} // namespace
