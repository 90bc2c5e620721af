// Finds what is written on the screen, and taps it.
#pragma once
#include "engine/engine.h"

#include <string_view>

Ref<> inFront(Point at);                              // what is drawn last at a point of the stage
Ref<Text> findText(std::string_view words);           // the frontmost that shows exactly this; empty when none does
bool tapText(Engine& engine, std::string_view words); // false when it isn't there
