// The puzzle pieces that a round has brought: the picture pops up on the reward screen's side panel, and their covers blink away.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

class PiecesFound {
public:
    static Task show(Ref<Group> host); // over at once when the round has found none
};
