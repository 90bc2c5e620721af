/*
 * Delays each attempt by the time since the last one ran; a call parked meanwhile is made good
 * after the run.
 */
#include "game/connection/reconnection_handler.h"

#include "engine/engine.h"
#include "game/connection/trace.h"

void ReconnectionHandler::call() {
    constexpr Millis shortest = 2s, longest = 5s;
    const Millis elapsed = lastCall ? engine().clock.now() - *lastCall : longest;
    if (elapsed < 1s && inProgress && !parked) {
        parked = true;
        return;
    }
    // Up to 1000 ms elapsed give 5 s, 2000 ms give 2.5 s, 2500 ms or more give 2 s.
    delay = std::clamp(Millis(5'000'000 / std::max<int64_t>(elapsed.count(), 1)), shortest, longest);
    inProgress = true;
    trace("From Reconnection Handler : in", delay.count());
    scope.after(delay, [this] { run(); });
}

void ReconnectionHandler::run() {
    inProgress = false;
    lastCall = engine().clock.now();
    attempt();
    if (!parked) return;
    scope.after(delay, [this] {
        if (std::exchange(parked, false)) call();
    });
}
