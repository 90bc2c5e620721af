// Something for a video: how all such offers ask for it, and what they tell when it doesn't come about.
#pragma once
#include "engine/task.h"
#include "game/connection/goods.h"

#include <string>

// True when the reward is earned: then EVENT is logged, else EVENTUn. Without a video to show, the player has been told so.
Async<bool> watchVideo(std::string event, Record parameters = Record::object());

Later<Goods> askForPowerUps(const Record& body); // {type}
