/*
 * Keeps timers as shared states and fires those that are due. run() picks them out, orders them,
 * counts each on before its action and lets sweep() drop what is over. A Timer handle only watches
 * its state, and cancelling merely marks it for the next sweep.
 */
#include "base/timers.h"

#include "base/log.h"

#include <algorithm>

struct Timer::State {
    Millis interval, next;
    std::function<void()> action;
    int left; // below 0: without end
    bool cancelled = false;
};

void Timer::cancel() {
    if (auto s = state.lock()) s->cancelled = true;
    state.reset();
}

bool Timer::active() const {
    auto s = state.lock();
    return s && !s->cancelled && s->left != 0;
}

Timer Timers::every(Millis interval, std::function<void()> action, int times) {
    interval = std::max(interval, 1ms);
    active.push_back(std::make_shared<Timer::State>(
        Timer::State{interval, clock.now() + interval, std::move(action), times > 0 ? times : -1}));
    return Timer(active.back());
}

void Timers::run() {
    const Millis now = clock.now();
    due.clear();
    // Picked out first, since an action may start timers and so change active.
    for (auto& timer : active)
        if (!timer->cancelled && timer->next <= now) due.push_back(timer);
    std::stable_sort(due.begin(), due.end(), [](auto& a, auto& b) { return a->next < b->next; });
    for (auto& timer : due) {
        // An earlier action in this round may have cancelled it.
        if (timer->cancelled) continue;
        // Due at 300 every 100 and now 550: 2 are missed, the next is at 600.
        const auto missed = (now - timer->next) / timer->interval;
        timer->next += timer->interval * (missed + 1);
        // Counted before the action, so during its last firing a timer is already inactive.
        if (timer->left > 0) --timer->left;
        guarded(timer->action);
    }
    due.clear();
    sweep();
}

void Timers::sweep() {
    for (size_t i = 0; i < active.size();) {
        if (!active[i]->cancelled && active[i]->left != 0) {
            ++i;
            continue;
        }
        const auto over = std::move(active[i]); // what its action holds may start another timer as it goes
        active.erase(active.begin() + static_cast<std::ptrdiff_t>(i));
    }
}
