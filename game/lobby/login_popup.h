// Offers a guest to save the progress with an account that the player has elsewhere.
#pragma once
#include "engine/display.h"

#include <functional>

void openLoginPopUp(const Ref<Group>& host, std::function<void()> closed);
