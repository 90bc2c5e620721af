// The stake of the cards: Classic, Super or Mega. Higher tiers cost more and win more; cities further on unlock them.
#pragma once
#include "engine/task.h"
#include "game/kit/new_button.h"

#include <array>
#include <functional>

struct Tier {
    std::string_view label;
    int city; // the player needs this many cities
};
inline constexpr std::array tiers = std::to_array<Tier>({{"Classic", 1}, {"Super", 9}, {"Mega", 25}});
int openTiers(); // the highest one that this player may take

class TierSelector {
public:
    // On change the new tier shows already.
    TierSelector(Group& parent, Point at, std::function<void()> onChange);
    void setEnabled(bool on);

    int selected = 1;
    const int open = openTiers();
    bool locked() const { return selected > open; }

private:
    void step(int by);
    void draw();
    std::function<void()> onChange;
    Ref<NewButton> minus, plus;
    std::array<Ref<Image>, tiers.size()> segments;
    std::array<Ref<Text>, tiers.size()> labels;
    Millis lastStep = -1s;
};
