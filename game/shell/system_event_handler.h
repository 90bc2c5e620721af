// The game goes to the background and comes back: the one place that hears of it, and the two actions of the screen that
// shows.
#pragma once
#include "base/signal.h"

#include <functional>

class SystemEventHandler {
public:
    explicit SystemEventHandler(std::function<void()> leaving); // runs first at every suspend
    ~SystemEventHandler();

    // Runs at the next suspend, once.
    void setPause(std::function<void()> action) { pause = std::move(action); }
    // The phone's store covers the game like another app would: the screen under it isn't left.
    void setAtStore(bool open) { atStore = open; }
    // Runs at every resume until it is replaced. Wrap it with Scope::guard: it outlives the screen that sets it.
    void setResume(std::function<void()> action) { resume = std::move(action); }

    Signal resumed; // for windows and services, beside the screen that shows

    void onSuspend();
    void onResume();

private:
    std::function<void()> leaving, pause, resume;
    bool atStore = false;
};
