// A boost has been granted: the top bar's panel and the boost's light flash once.
#pragma once
#include "engine/display.h"

void celebrateBoost(const Ref<Group>& parent, std::string_view boost); // the parent's coordinates are those of the stage
