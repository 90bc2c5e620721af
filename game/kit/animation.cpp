/*
 * Plays one clip at a time on a skeleton and reports its end. Starting a clip notes its options in
 * `playing`, and passed() reads them at the end of a pass to freeze the picture and call the
 * completion. Delayed calls hold the player weakly, so a timer doesn't keep it alive. Living
 * players register in one list, through which they can be destroyed together.
 */
#include "game/kit/animation.h"

#include "engine/engine.h"

namespace {
std::vector<Animation*> all; // that are alive
}

Animation::Animation(const AnimationOptions& options)
    : x(options.x), y(options.y), _dontClear(options.dontClear), _atlasName(options.atlasName), _onDestroy(options.onDestroy) {
    all.push_back(this);
}

Animation::~Animation() { std::erase(all, this); }

std::shared_ptr<Animation> Animation::create(AnimationOptions options) {
    const std::shared_ptr<Animation> animation(new Animation(options));
    if (options.skeleton.empty()) return animation;
    animation->place(options.parent == Ref<Group>() ? stage() : *options.parent, options.skeleton, {options.x, options.y},
                     {.scale = options.scale, .skin = options.skin});
    return animation;
}

void Animation::play(std::string clip, Playing how) {
    if (_stop || !skeleton || clip.empty()) return;
    show();
    _pause = false;
    playing = std::move(how);
    start(START, std::move(clip), {.loop = playing.loop});
}

void Animation::playWithDelay(std::string clip, Millis delay, Playing how) {
    if (delay <= START) skeleton->show(clip);
    engine().timers.after(delay, [self = weak_from_this(), clip = std::move(clip), how = std::move(how)] {
        if (const auto player = self.lock()) static_cast<Animation&>(*player).play(clip, how);
    });
}

Later<> Animation::playOnce(std::string clip, Millis delay) {
    Later<> over;
    // Set by the clip's completion, so it stays unset if the player is destroyed before the end.
    playWithDelay(std::move(clip), delay, {.completed = [over] { over.set(); }});
    return over;
}

void Animation::passed() {
    if (starting.active()) return; // the clip before, while the next one waits
    if (!playing.loop) _pause = true;
    // A copy, because the completion may call play(), which overwrites `playing`.
    if (const auto completed = playing.completed) completed();
}

void Animation::destroy() {
    // The listener is taken out before the call, so a nested destroy() can't call it again.
    if (const auto listener = std::exchange(_onDestroy, nullptr)) listener(_atlasName); // while it still stands
    if (std::exchange(_stop, true)) return;
    stop();
    playing = {};
}

void Animation::destroyInTime(Millis delay, Completion afterwards) {
    engine().timers.after(delay, [self = weak_from_this(), afterwards = std::move(afterwards)] {
        if (const auto player = self.lock()) static_cast<Animation&>(*player).destroy();
        if (afterwards) afterwards();
    });
}

void Animation::clearAllAnimations() {
    // Gathered as owners first: destroying one can run a listener that lets others go, and their
    // destructors alter `all`.
    std::vector<std::shared_ptr<Animation>> chosen;
    for (auto* animation : all)
        if (!animation->_dontClear) chosen.push_back(std::static_pointer_cast<Animation>(animation->shared_from_this()));
    for (auto& animation : chosen) animation->destroy();
}
