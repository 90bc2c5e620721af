// The lobby of the daily tournament.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class DailyTour {
public:
    static Task show(Ref<Group> host) { co_return; } // UNBUILT
};
