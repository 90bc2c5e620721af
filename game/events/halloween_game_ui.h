// The potion event.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class HalloweenGameUI {
public:
    static Task show(Ref<Group> host) { co_return; } // UNBUILT
};
