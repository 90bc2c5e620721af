// What stands behind the lobby's wheel: the countdown to the next free spin, and what a tap opens.
#pragma once
#include "base/task.h"
#include "engine/display.h"

#include <functional>
#include <string>

class DailySpin {
public:
    // Is told what the button says, now and at every change: "Daily Spin", or the time that is left.
    explicit DailySpin(std::function<void(const std::string&)> caption);

    // The daily reward and the free wheel, or the golden one while the countdown runs. A ring turns over the icon when the line
    // is slow. False: nothing could be opened.
    Async<bool> open(Ref<Group> host, Point icon);

private:
    void createDailySpinTimer();
    void tick();

    std::function<void(const std::string&)> caption;
    bool counting = false, opening = false;
    Scope scope;
};
