// The forty puzzles, a page each.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class PuzzleScroll {
public:
    static Task show(Ref<Group> host) { co_return; } // UNBUILT
};
