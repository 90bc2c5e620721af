// Timers on the game clock. Each fires at most once a frame; firings that a slow frame missed are dropped, the beat stays.
#pragma once
#include "base/clock.h"

#include <functional>
#include <memory>
#include <vector>

class Timers;

// Asks a timer to stop. Harmless once it has fired for the last time. Dropping the handle does not stop the timer.
class Timer {
public:
    Timer() = default;
    void cancel();
    bool active() const;

private:
    friend class Timers;
    struct State;
    explicit Timer(std::weak_ptr<State> s) : state(std::move(s)) {}
    std::weak_ptr<State> state;
};

class Timers {
public:
    explicit Timers(const Clock& clock) : clock(clock) {}

    // A delay of 0 means the next frame.
    Timer after(Millis delay, std::function<void()> action) { return every(delay, std::move(action), 1); }
    // The first firing comes one interval after the start; times 0 means without end.
    Timer every(Millis interval, std::function<void()> action, int times = 0);

    void run();   // once a frame: everything that is due, in the order of its time
    void sweep(); // those that are over let go of what their actions hold
    size_t count() const { return active.size(); }

private:
    const Clock& clock;
    std::vector<std::shared_ptr<Timer::State>> active, due;
};
