// The player chooses the tier of the cards: Classic, Super or Mega.
#pragma once
#include "base/task.h"
#include "game/kit/new_button.h"
#include "rules/card_prices.h"

#include <functional>

int openTier(); // the highest one that this player may take

class TierSelector {
public:
    // On change the new tier shows already.
    TierSelector(Group& parent, Point at, int tier, std::function<void()> onChange);
    void setEnabled(bool on);

    const int open = openTier();
    int selected;
    bool locked() const { return selected > open; }

private:
    void step(int by);
    void draw();
    std::function<void()> onChange;
    Ref<NewButton> minus, plus;
    std::array<Ref<Image>, rules::cardTiers.size()> segments;
    std::array<Ref<Text>, rules::cardTiers.size()> labels;
    Millis lastStep = -1s;
};
