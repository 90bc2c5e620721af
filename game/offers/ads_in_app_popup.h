// Power-ups for watching a video.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class AdsInAppPopup {
public:
    static Task getAdsPowerupGameEnd(Ref<Group> host) { co_return; } // UNBUILT
};
