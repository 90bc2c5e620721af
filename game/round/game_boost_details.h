// The panel at the left edge: which boosts help the player in this round, the double payout, and the chests daubed so far.
// Cards ask it whether a boost works.
#pragma once
#include "base/task.h"
#include "engine/display.h"
#include "game/round/round_records.h"
#include "rules/power_ups.h"

#include <array>

class GameBoostDetails {
public:
    GameBoostDetails(Group& parent, const GameDetails& round);

    void activate(rules::Boost boost) { light(boosts[boost - 1]); }
    void activateDoublePayout() { light(payout); }
    bool isActive(rules::Boost boost) const { return begun[boost - 1] || worksNow(boost); }

    void incrementBox();
    void increamentCash() { ++_cash; }

private:
    bool worksNow(rules::Boost boost) const;
    void light(const Ref<Image>& icon);
    const bool isTour;
    std::array<bool, rules::boosts.size()> begun{};      // they work to the end of the round, also when their time is over before
    std::array<Ref<Image>, rules::boosts.size()> boosts; // their icons, in that order
    Ref<Image> payout, chest;
    Ref<Text> chests;
    int _count = 0, _cash = 0;
    Scope scope;
};
