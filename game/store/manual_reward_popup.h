// A gift from whoever runs the game, if one waits.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class ManualRewardPopup {
public:
    static Task show(Ref<Group> host) { co_return; } // UNBUILT
};
