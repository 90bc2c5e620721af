// A new level in one of the events: a chest or a gift box opens, its rewards rise out of it and stay until the player goes on.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/display.h"
#include "game/state/gain.h"

#include <optional>

// At the arrival of a reply's levelUpReward: its items are on offer in the profile from now on, and new there.
void takeLevelUpItems(const Record& levelUpReward);

struct LevelUpReveal {
    enum Event { potions, puzzles } event;
    Record levelUpReward;                         // names the items
    std::optional<int64_t> token = {}, cash = {}; // won; none: no box
    Gain gain;                                    // counts up when the reveal has gone
    std::function<void()> skipped = [] {};        // the player goes on; the chest is still closing
};

Task xpRewardUI(Ref<Group> host, LevelUpReveal reveal);
