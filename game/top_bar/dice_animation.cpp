/*
 * Plays one scripted skeleton animation at a time and tells when it is over. An operation calls
 * setUp, which clears the former one and makes a new group, skeleton and frame callback, and then
 * run, which starts a choreography in a fresh scope. The choreography moves the group and waits in
 * pass until the skeleton completes a clip. The dice are the exception: once made, the same group
 * is rolled and landed again, and run alone replaces the choreography.
 */
#include "game/top_bar/dice_animation.h"

#include "engine/engine.h"
#include "engine/move.h"
#include "game/kit/shine.h"
#include "game/top_bar/top_menu.h"

namespace {
Point orMiddle(const std::optional<Point>& place) { return place.value_or(screen().middle()); }
Point leftOfMiddle() { return {screen().width / 2.5f, screen().height / 2}; }

Task thenTell(Task choreography, Later<> over) {
    // A choreography whose scope is dropped doesn't get past this wait, so its end is never told.
    co_await std::move(choreography);
    over.set();
}
} // namespace

Point DiceAnimationClass::chestPlace() { return {screen().width / 2, screen().height / 1.2f}; }

void DiceAnimationClass::setUp(const DiceAnimationParams& params, Point at, Stacking stacking) {
    clear();
    animationGroup = (params.group ? *params.group : stage()).group({.x = at.x, .y = at.y});
    skeleton = animationGroup->make<Skeleton>(params.skeleton, SkeletonOptions{.scale = params.scaleVal});
    // passed is emptied before it is set, so a choreography that goes straight on to its next clip
    // can store a new wait here without losing it. A looping clip completes again and again; the
    // later times find nobody waiting.
    skeleton->onComplete = [this] { std::exchange(passed, {}).set(); };
    engine().frames.add([view = animationGroup, figure = skeleton, speed = params.speed, stacking,
                         last = engine().clock.now()](Millis now) mutable {
        if (!figure) return false;
        // Done on each frame, so that what joins the parent later doesn't stay on top.
        if (stacking == Stacking::inFront) view->toFront();
        figure->advance(std::chrono::duration<float>(now - std::exchange(last, now)).count() * speed);
        return true;
    });
}

Later<> DiceAnimationClass::run(Task choreography) {
    Later<> over;
    // emplace destroys the old scope, and with it the choreography that still ran there.
    playing.emplace().start(thenTell(std::move(choreography), over));
    return over;
}

Later<> DiceAnimationClass::pass(std::string_view clip, Playback how) {
    skeleton->play(clip, how);
    return passed = {};
}

Task DiceAnimationClass::playRewardAnimationWithTrans(std::string clip, Point to, Millis time) {
    co_await wait(50ms);
    // The move isn't awaited: flight and clip run side by side, and the clip's end decides when
    // this is over, even if the flight takes longer.
    move(animationGroup, {.x = to.x, .y = to.y, .time = time});
    co_await pass(clip);
}

void DiceAnimationClass::clearAfter(Millis time) {
    // A choreography calls this as its last step. Clearing on the spot would drop the scope it
    // runs in before thenTell could tell the end; the delay lets that happen first.
    playing->after(time, [this] { clear(); });
}

void DiceAnimationClass::startGroupSkelton() {
    animationGroup->visible = true;
    animationGroup->toFront();
}

void DiceAnimationClass::clear() {
    playing.reset();
    animationGroup->remove();
    animationGroup = nullptr;
    skeleton = nullptr;
}

// ---- rewards

Later<> DiceAnimationClass::createRewardStartAnimation(const DiceAnimationParams& params) {
    setUp(params, orMiddle(params.start), Stacking::asMade);
    return run(flyIn(params));
}

Task DiceAnimationClass::flyIn(DiceAnimationParams params) {
    co_await playRewardAnimationWithTrans(params.animationName, orMiddle(params.end), 300ms);
    co_await wait(30ms);
    co_await pass(params.animationName1);
}

Ref<Image> DiceAnimationClass::flyOn(Group& layer, const Frame& picture) {
    constexpr float size = 200; // of the clips' rewards
    skeleton->visible = false;
    const Point from = layer.fromStage(animationGroup->toStage({}));
    // A picture 400 wide gets scale 0.5 and one 100 wide gets 2, so both come out 200 wide.
    return layer.image(picture, {.x = from.x, .y = from.y, .scale = size / picture.area.width()});
}

Later<> DiceAnimationClass::createRewardEndAnimation1(const DiceAnimationParams& params, Balance counter) {
    setUp(params, params.start.value_or(leftOfMiddle()), Stacking::inFront);
    return run(flyOut(params, counter));
}

Task DiceAnimationClass::flyOut(DiceAnimationParams params, Balance counter) {
    co_await wait(10ms);
    const Point target = topMenu().isBuilt() ? topMenu().counter(counter).place() - Point{90, 0} : screen().middle();
    co_await playRewardAnimationWithTrans(params.animationName1, target, 700ms);
    co_await pass(params.animationName);
}

Later<> DiceAnimationClass::createRewardEndAnimation(const DiceAnimationParams& params) {
    setUp(params, leftOfMiddle(), Stacking::inFront);
    return run(openChest(params.animationName1));
}

Task DiceAnimationClass::openChest(std::string clip) {
    co_await wait(10ms);
    co_await playRewardAnimationWithTrans(clip, chestPlace(), 500ms);
    skeleton->clear(0);
    skeleton->play("treasureidleanimation", {.loop = true});
}

Later<> DiceAnimationClass::createTreaserOpenAnimation(const DiceAnimationParams& params) {
    setUp(params, screen().middle(), Stacking::inFront);
    return run(comeDown(params.animationName));
}

Task DiceAnimationClass::comeDown(std::string clip) {
    co_await wait(30ms);
    co_await playRewardAnimationWithTrans(clip, chestPlace(), 500ms);
    clearAfter(100ms);
}

Later<> DiceAnimationClass::createCommonAnimation(const DiceAnimationParams& params) {
    setUp(params, orMiddle(params.start), Stacking::inFront);
    return run(playCommon(params));
}

Task DiceAnimationClass::playCommon(DiceAnimationParams params) {
    co_await wait(30ms);
    const auto rewardImg = params.rewardImg ? animationGroup->image(params.rewardImg) : nullptr;
    fadeIn(rewardImg);
    // pass is over after the first completion even if the clip loops, so the picture fades while
    // the clip goes on.
    co_await pass(params.animationName, {.loop = params.loopFlag});
    move(rewardImg, {.alpha = 0, .time = 100ms});
}

// ---- the board

Later<> DiceAnimationClass::createKeyAnimation(const DiceAnimationParams& params) {
    setUp(params, orMiddle(params.start), Stacking::inFront);
    return run(flyKey(params));
}

Task DiceAnimationClass::flyKey(DiceAnimationParams params) {
    if (params.end) move(animationGroup, {.x = params.end->x, .y = params.end->y, .time = 1s});
    co_await wait(30ms);
    co_await pass(params.animationName);
    co_await wait(50ms);
    clearAfter(150ms);
}

void DiceAnimationClass::createKEYAnimation1(Ref<Group> group, Point at) {
    const DiceAnimationParams params{.group = group, .skeleton = "keyeffect", .animationName = "keyloop", .loopFlag = true};
    setUp(params, at, Stacking::asMade);
    run(playCommon(params));
}

Later<> DiceAnimationClass::createGameAnimation(const DiceAnimationParams& params, std::vector<Point> objPositions,
                                                int startIndex, int playCount) {
    setUp(params, objPositions.at(startIndex - 1), Stacking::inFront);
    return run(hop(params.animationName, std::move(objPositions), startIndex, playCount));
}

Task DiceAnimationClass::hop(std::string clip, std::vector<Point> places, int from, int hops) {
    // from counts from 1 and the group already stands at index from - 1, so places[from] is the
    // next one. With 5 places, from 4 and 3 hops, it visits indexes 4, 0 and 1.
    for (int made = 0; made < hops; ++made)
        co_await playRewardAnimationWithTrans(clip, places[(from + made) % places.size()], 50ms);
}

void DiceAnimationClass::createDiceAnimation(const DiceAnimationParams& params) {
    // Dice left from an earlier roll are kept, so the new roll starts where they lie; of params
    // only animationName counts then.
    if (!animationGroup) setUp(params, screen().middle(), Stacking::asMade);
    startGroupSkelton();
    run(rollDice(params.animationName));
}

Task DiceAnimationClass::rollDice(std::string clip) {
    move(animationGroup, {.y = screen().middle().y, .scale = 1, .time = 150ms}); // from where it lay
    co_await wait(50ms);
    co_await pass(clip);
    co_await wait(30ms);
    skeleton->play("rolling", {.loop = true});
}

Later<> DiceAnimationClass::lastAnimationDice(std::string landing) {
    // Without a group there are no dice to land, and the Later handed back is one that nothing
    // sets.
    return animationGroup ? run(landDice(std::move(landing))) : Later<>();
}

Task DiceAnimationClass::landDice(std::string clip) {
    co_await wait(50ms);
    co_await pass(clip);
    co_await wait(1s);
    // Leaves the group small and a little above the middle, the pose from which rollDice brings it
    // back to full size. The move isn't awaited, so the end is told as it starts.
    move(animationGroup, {.y = screen().middle().y - 50, .scale = 0.5f, .time = 150ms});
}
