// Draws the eye to one thing at a time: it swells and shrinks until another one takes its place.
//
//   pulse.zoomInOut(claimBtn, 300ms);
#pragma once
#include "engine/move.h"

#include <optional>

class Pulse {
public:
    ~Pulse() { clear(); }

    void zoomInOut(Ref<> next, Millis halfPeriod = 150ms) {
        clear();
        object = std::move(next);
        beating.emplace().start(beat(halfPeriod));
    }

    void clear() { // the thing is as large as it was
        beating.reset();
        motion.cancel();
        std::exchange(object, nullptr)->setScale(1);
    }

private:
    Task beat(Millis halfPeriod) {
        for (bool large = true;; large = !large) {
            motion = move(object, {.scale = large ? 1.1f : 1, .time = halfPeriod, .ease = Ease::inOut});
            co_await wait(halfPeriod);
        }
    }
    Ref<> object;
    Motion motion;
    std::optional<Scope> beating;
};
