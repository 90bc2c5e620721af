// PLAY, at the middle of the screen's foot: the lobby's, and the one that the tutorial lays over it.
#pragma once
#include "game/kit/new_button.h"

Ref<NewButton> playButton(Group& parent, std::function<void(Ref<Button> pressed)> onRelease);
