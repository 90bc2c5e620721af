// The puzzle pieces that a round has brought.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class PiecesFound {
public:
    static Task show(Ref<Group> host) { co_return; } // UNBUILT
};
