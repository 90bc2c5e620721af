/*
 * Plays skeleton clips inside a group that can be hidden, shown and moved to the front as a whole.
 * A create operation sets the kind, by which passed() decides what the end of a pass does:
 * complete now or later, repeat, clear or hide. The group stays until clear(), and its presence
 * tells the repeatable operations to reuse the skeleton instead of making another. Replaying or
 * changing a clip therefore needs a successful create before it.
 */
#include "game/kit/animation_class.h"

#include "engine/engine.h"

namespace {
constexpr Millis AFTERWARDS{300}, PAUSE{3000}, CURTAIN{1500};
} // namespace

bool AnimationClass::create(Kind of, const ClipOptions& options) {
    if (!options.parent || options.skeleton.empty() || options.clip.empty()) return false;
    kind = of;
    animationName = options.clip;
    loop = options.loop;
    if (options.completed) callback = options.completed;
    if (!animationGroup) animationGroup = stage().group();
    // Clouds stay directly on the stage instead of moving under the parent.
    if (kind != Kind::clouds) options.parent->add(animationGroup);
    backGroundAnimation->remove();
    // Laid before the skeleton is placed, so that it lies beneath it.
    if (options.clip == "progress" && kind <= Kind::event) backGroundAnimation = blocker(*animationGroup, {.alpha = 0.02f});
    place(*animationGroup, options.skeleton, {options.x, options.y}, {.scale = options.scale, .skin = options.skin});
    start(START, options.clip, {.loop = options.loop});
    return true;
}

void AnimationClass::createAnimation(const ClipOptions& options, bool repeat) {
    if (create(Kind::plain, options)) delayflag = repeat;
}

void AnimationClass::cityBuildTreasureAnimation(const ClipOptions& options) { create(Kind::treasure, options); }
void AnimationClass::createAnimationEventGame(const ClipOptions& options) { create(Kind::event, options); }

void AnimationClass::createAnimation1(const ClipOptions& options, float speed) {
    factor = speed;
    // Once the group exists, the skeleton, scale, skin and completion in the options are ignored;
    // clip, place and loop count.
    if (!animationGroup) return void(create(Kind::restartable, options));
    animationStopFlag = false;
    restart(options);
}

void AnimationClass::createTreasureAnimation(const ClipOptions& options, Completion listener) {
    if (animationGroup) {
        animationGroup->visible = true;
        animationGroup->toFront();
    } else {
        if (!create(Kind::plain, options)) return;
        start(190ms, options.clip, {.loop = options.loop});
    }
    // Renewed at each call, so the newest listener counts even when the clip isn't started again.
    touchArea({skeleton->x, skeleton->y - 15}, 180, 150, std::move(listener));
}

void AnimationClass::createCloudAnimation(const ClipOptions& options, bool hold) {
    dontPlaySecndFlag = hold;
    firstTimeFlag = true;
    if (!animationGroup) return void(create(Kind::clouds, options));
    if (options.completed) callback = options.completed;
    skeleton->clear(0);
    restart(options);
}

void AnimationClass::restart(const ClipOptions& options) {
    animationName = options.clip;
    animationGroup->visible = true;
    animationGroup->toFront();
    skeleton->x = options.x, skeleton->y = options.y;
    skeleton->toFront();
    start(START, options.clip, {.loop = options.loop});
}

void AnimationClass::playSecondANimation(Completion opening) {
    if (!opening) return;
    dontPlaySecndFlag = false;
    firstTimeFlag = false;
    skeleton->clear(0);
    // A closing clip still waiting to start would otherwise run during the pause before the
    // opening.
    starting.cancel();
    // The shared pointer keeps the player alive until the curtain parts.
    engine().timers.after(CURTAIN, [self = shared_from_this(), this, opening = std::move(opening)] {
        skeleton->play("cloudanimationout");
        opening();
    });
}

void AnimationClass::changeAnimation(std::string clip, Playing how) {
    skeleton->clear(0);
    // `loop` keeps its value from creation: plain and treasure go by that one, event by repeat1.
    repeat1 = how.loop;
    callback = std::move(how.completed);
    start(START, std::move(clip), {.loop = how.loop});
}

void AnimationClass::invisibleGroupSkelton() {
    if (!animationGroup) return;
    animationGroup->visible = false;
    animationStopFlag = true;
}

void AnimationClass::startGroupSkelton(std::optional<Point> at) {
    if (!animationGroup) return;
    animationStopFlag = false;
    const Point place = at.value_or(Point{skeleton->x, skeleton->y});
    restart({.x = place.x, .y = place.y, .clip = animationName, .loop = true});
}

void AnimationClass::clear() {
    animTIMER.cancel();
    stop();
    callback = nullptr;
    factor = 1;
    delayflag = animationStopFlag = false;
    repeat1.reset();
    animationGroup->remove();
    // Without the reset the next create operation would take the removed group for a live one.
    animationGroup = nullptr;
}

void AnimationClass::touchArea(Point middle, float width, float height, Completion released, TouchListener swiped) {
    rect->remove();
    rect = animationGroup->rect({.x = middle.x, .y = middle.y, .width = width, .height = height, .alpha = 0.01f});
    rect->onTouch(
        [released = std::move(released), swiped = std::move(swiped), rect = rect, skeleton = skeleton](const Touch& touch) {
            const bool inside = rect->bounds().contains({touch.x, touch.y});
            if (touch.phase == Touch::began) rect->takeFocus();
            skeleton->setScale(inside && touch.phase <= Touch::moved ? 0.9f : 1); // gives way under the finger
            // A true answer ends the handling, so the end of a swipe doesn't also count as a tap.
            if (swiped && swiped(touch)) return true;
            if (touch.phase == Touch::ended && inside && released) released();
            return true;
        });
}

void AnimationClass::completeAfter(Millis delay) {
    // The timer takes a copy, so a later changeAnimation() or clear() doesn't stop it.
    if (callback) engine().timers.after(delay, callback);
}

void AnimationClass::passed() {
    switch (kind) {
    case Kind::plain:
        if (!loop) completeAfter(AFTERWARDS);
        if (!delayflag) break;
        animTIMER.cancel();
        animTIMER = engine().timers.after(PAUSE, [self = weak_from_this(), clip = animationName] {
            if (const auto player = self.lock()) player->skeleton->play(clip);
        });
        break;
    case Kind::treasure:
        // Copied first, since the completion may call changeAnimation(), which replaces the
        // callback.
        if (const auto completed = callback; completed && !loop) completed();
        break;
    case Kind::event:
        // While empty, before any changeAnimation(), it doesn't equal false, so the clip it was
        // created with brings no completion.
        if (repeat1 == false) completeAfter(AFTERWARDS);
        break;
    case Kind::restartable:
        if (animationStopFlag) skeleton->clear(0);
        break;
    case Kind::clouds:
        // Held clouds keep the flag true and stay closed. Otherwise it goes from true to false
        // when they have closed, and to empty when they have parted and are hidden. Once it is
        // empty, no branch applies.
        if (firstTimeFlag == true && dontPlaySecndFlag) {
            completeAfter(CURTAIN);
        } else if (firstTimeFlag == true) {
            firstTimeFlag = false;
            skeleton->clear(0);
            if (const auto completed = callback) completed();
        } else if (firstTimeFlag == false) {
            animationGroup->visible = false;
            firstTimeFlag.reset();
        }
        break;
    }
}
