// Offers a guest to save the progress with an account that the player has elsewhere.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

Task loginPopUp(Ref<Group> host); // after a sign-in the game loads anew
