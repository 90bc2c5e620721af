// Spaces the attempts to connect again: 5 seconds apart when they fail at once, 2 when failing takes long.
#pragma once
#include "base/task.h"

class ReconnectionHandler {
public:
    explicit ReconnectionHandler(std::function<void()> attempt) : attempt(std::move(attempt)) {}
    void call(); // asks for one attempt

private:
    void run();
    std::function<void()> attempt;
    std::optional<Millis> lastCall; // when the last attempt ran
    Millis delay{2000};
    bool inProgress = false, parked = false;
    Scope scope;
};
