// What other rooms show between the rewards of a round and the next round. They put it in here; what is missing is left out.
// Everything answers once, as soon as the player has left it.
#pragma once
#include "engine/display.h"
#include "engine/record.h"
#include "engine/task.h"

#include <functional>
#include <optional>
#include <string>

struct FollowUps {
    std::function<Later<>(Ref<> beside)> puzzlePieces; // that were found in the round
    std::function<Later<>()> puzzles;                  // all of them: one is complete
    struct PowerUps {
        int amount = 0;
        Record counts; // of each kind, afterwards
    };
    std::function<Later<std::optional<PowerUps>>()> powerUpOffer;
    std::function<Later<>(std::string page)> quests; // "Daily" or "weekly": something can be claimed there
};

inline FollowUps followUps;
