// The player's profile: statistics, looks and achievements.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class ProfileTab {
public:
    static Task show(Ref<Group> host) { co_return; } // UNBUILT
};
