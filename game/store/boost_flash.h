// A boost has been granted: the top bar's panel and the boost's light flash once, behind the panel of a window that covers them.
#pragma once
#include "engine/display.h"

// The parent's coordinates are those of the stage.
void celebrateBoost(const Ref<Group>& parent, std::string_view boost, const Ref<>& panel = {});
