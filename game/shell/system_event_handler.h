// The game goes to the background and comes back: the one place that hears of it, and the two actions of the screen that
// shows.
#pragma once
#include "engine/task.h"

#include <functional>

class SystemEventHandler {
public:
    SystemEventHandler();
    ~SystemEventHandler();

    // Runs at the next suspend, once.
    void setPause(std::function<void()> action) { pause = std::move(action); }
    // Runs at every resume until it is replaced. Wrap it with Scope::guard: it outlives the screen that sets it.
    void setResume(std::function<void()> action) { resume = std::move(action); }

    void onSuspend();
    void onResume();

private:
    void remindOfDailyBonus();
    std::function<void()> pause, resume;
};
