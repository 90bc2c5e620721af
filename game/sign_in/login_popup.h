// Offers a guest to save the progress with an account that the player has elsewhere.
#pragma once
#include "base/task.h"
#include "engine/display.h"

Task loginPopUp(Ref<Group> host); // after a sign-in the game loads anew
