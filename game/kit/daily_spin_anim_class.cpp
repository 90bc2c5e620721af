/*
 * Keeps one skeleton in a group of its own and plays clips on its tracks. Both ways of creating go
 * through create(), which has to succeed before play() or playTut() do anything. clear() takes
 * down skeleton and group and forgets the completion.
 */
#include "game/kit/daily_spin_anim_class.h"

bool DailySpinAnimClass::create(const ClipOptions& options, float speed) {
    if (!options.parent || options.skeleton.empty() || options.clip.empty()) return false;
    factor = speed;
    completed = options.completed;
    // A player that is created again keeps its group, which moves to the new parent, while place()
    // replaces the skeleton in it.
    if (animationGroup) options.parent->add(animationGroup);
    else animationGroup = options.parent->group();
    place(*animationGroup, options.skeleton, {options.x, options.y}, {.scale = options.scale, .skin = options.skin});
    return true;
}

void DailySpinAnimClass::createAnimation(const ClipOptions& options, float speed) {
    if (create(options, speed)) start(START, options.clip, {.loop = options.loop});
}

void DailySpinAnimClass::createAnimationWithDelay(const ClipOptions& options, DelayedStart how) {
    // A delay of 200 ms makes 250 ms in all, beyond the limit in start(), so no first picture
    // shows while it waits.
    if (create(options, how.speed) && how.start) start(START + how.delay, options.clip, {.loop = true, .track = 1});
}

void DailySpinAnimClass::play(int track, const std::string& clip, Playing how) {
    if (!skeleton) return;
    completed = std::move(how.completed);
    skeleton->play(clip, {.loop = how.loop, .track = track});
}

void DailySpinAnimClass::playTut(std::string clip) {
    if (skeleton) start(START, std::move(clip), {.loop = true});
}

void DailySpinAnimClass::clear() {
    stop();
    completed = nullptr;
    animationGroup->remove();
    animationGroup = nullptr;
}

void DailySpinAnimClass::passed() {
    // Called through a copy, since the listener may call play() or clear(), which replace the
    // completion while it is still running.
    if (const auto listener = completed) listener();
}
