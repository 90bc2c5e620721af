// Something for a video: how all such offers ask for it, and what they tell when it doesn't come about.
#pragma once
#include "base/task.h"
#include "game/connection/goods.h"

#include <functional>
#include <string>

// True when the reward is earned: then EVENT is logged, else EVENTUn. Without a video to show, the player has been told so.
Later<bool> watchVideo(const std::string& event, const Record& parameters = Record::object());

// An earned reward is asked for also when its offer has gone during the video. No goods without one.
Later<Goods> onceEarned(const Later<bool>& video, std::function<Later<Goods>()> ask);

// A reward that was asked for and not answered is the account's still.
Later<Goods> askForPowerUps(const Record& body); // {type}
Later<Goods> askForBoost(std::string_view boost);
void settleVideos(); // asks again, after every entry
