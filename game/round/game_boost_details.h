// The panel at the left edge: which boosts help the player in this round, the double payout, and the chests daubed so far.
// Cards ask it whether a boost works.
#pragma once
#include "engine/display.h"
#include "engine/task.h"
#include "game/state/tables/power_ups.h"

#include <array>

class GameBoostDetails {
public:
    GameBoostDetails(Group& parent, int tier);

    void activate(tables::Boost boost) { light(boosts[boost - 1]); }
    void activateDoublePayout() { light(payout); }
    bool isActive(tables::Boost boost) const; // one that runs out stops working, though its icon stays lit

    void incrementBox();
    void increamentCash() { ++_cash; }

private:
    void light(const Ref<Image>& icon);
    const bool vip;                                       // a membership that ends in the middle of the round helps until its end
    std::array<Ref<Image>, tables::boosts.size()> boosts; // their icons, in that order
    Ref<Image> payout, chest;
    Ref<Text> chests;
    int _count = 0, _cash = 0;
    Scope scope;
};
