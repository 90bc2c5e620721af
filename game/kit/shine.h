// Small lights for the moment in which the player gains something.
#pragma once
#include "engine/display.h"

void bump(const Ref<>& object, float to = 1.2f, float rest = 1); // it swells for a moment
void fadeIn(const Ref<>& object);
void burst(Group& parent, Point at, float scale = 1); // stars fly out of a flash
