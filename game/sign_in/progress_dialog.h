// The account that signs in is behind what the player has reached on this device as a guest. Only one progress can stay.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/display.h"

struct ChosenProgress {
    Record account; // as it is in force from now on
    bool replaced = false;
};

// Asks until the server has done what the player chose. Replacing the account's progress has to be confirmed with a word.
Async<ChosenProgress> chooseProgress(Ref<Group> parent, int accountLevel, int deviceLevel);
