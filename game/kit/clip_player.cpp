/*
 * Drives one skeleton by a step on every frame: place() puts it up and registers step(), start()
 * sets the clip going after a delay, and stop() takes all of it back. The frame function holds a
 * shared pointer, which keeps the player alive, while the waiting start holds only a weak one.
 */
#include "game/kit/clip_player.h"

#include "engine/engine.h"

// The player must already be owned by a shared_ptr, or shared_from_this() throws. A skeleton from
// an earlier call is taken down first.
void ClipPlayer::place(Group& parent, std::string_view name, Point at, SkeletonOptions options) {
    stop();
    skeleton = parent.make<Skeleton>(name, options);
    skeleton->x = at.x, skeleton->y = at.y;
    skeleton->onComplete = [this] { passed(); }; // runs in step() only
    last = engine().clock.now();
    frame = engine().frames.add([self = shared_from_this()](Millis now) { return self->step(now); });
}

void ClipPlayer::start(Millis delay, std::string clip, Playback options) {
    starting.cancel();
    // With START at 50 ms, delays up to 100 ms show the first picture at once.
    if (delay <= 2 * START) skeleton->show(clip); // others come later on purpose
    starting = engine().timers.after(delay, [self = weak_from_this(), clip = std::move(clip), options] {
        if (const auto player = self.lock()) player->skeleton->play(clip, options);
    });
}

void ClipPlayer::stop() {
    starting.cancel();
    // The step may be the last owner, and whoever stops the player goes on with it.
    if (frame) {
        engine().timers.after(0ms, [self = weak_from_this().lock()] {});
        engine().frames.remove(std::exchange(frame, 0));
    }
    skeleton->remove();
    skeleton = nullptr;
}

bool ClipPlayer::step(Millis now) {
    const float passed = std::chrono::duration<float>(now - last).count();
    // Moves on even while the speed is 0, so that a clip that stood still doesn't jump ahead by
    // the pause when it goes on.
    last = now;
    if (!skeleton) {
        lost();
        return false;
    }
    if (const float pace = speed(); pace > 0) skeleton->advance(passed * pace);
    return true;
}
