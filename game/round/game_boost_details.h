// The panel at the left edge: which boosts help the player in this round, the double payout, and the chests daubed so far.
// Cards ask it whether a boost works.
#pragma once
#include "engine/display.h"
#include "engine/task.h"

#include <array>

class GameBoostDetails {
public:
    GameBoostDetails(Group& parent, int tier);

    // Lights an icon: a boost of the player's state, 1 to 4, or 5 for the double payout.
    void activate(int kind);
    // By the icon's place: 1 double XP, 2 daub alert, 3 auto daub, 4 auto bingo, 5 double payout, 6 chests. A boost that runs
    // out stops working, though its icon stays lit.
    bool isActive(int place) const;

    void incrementBox();
    void increamentCash() { ++_cash; }

private:
    std::array<Ref<Image>, 6> icons;
    Ref<Text> chests;
    int _count = 0, _cash = 0;
    Scope scope;
};
