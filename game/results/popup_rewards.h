// The rewards on a celebration: shown side by side, then collected. What the top bar counts flies there.
#pragma once
#include "game/kit/dialog.h"

#include <vector>

struct PopupGoods {
    int64_t tokens = 0, cash = 0, powerUps = 0;
    int frame = 0, dauber = 0; // ids
};

class PopupRewards {
public:
    PopupRewards(Group& popup, Point at, const PopupGoods& goods);
    Task collect(Gain from); // until they have reached the top bar

    Ref<Group> view; // its origin is the middle of the row

private:
    struct Flying {
        Balance balance;
        int64_t amount;
        RewardCard card;
    };
    const Ref<Group> popup;
    std::vector<Flying> rewards;
    Scope scope;
};
