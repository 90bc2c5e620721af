// The puzzle pieces that a round has brought: the picture pops up on the reward screen's side panel, and their covers blink away.
#pragma once
#include "base/task.h"
#include "engine/display.h"

class PiecesFound {
public:
    static Task show(Ref<Group> host); // over at once when the round has found none
};
