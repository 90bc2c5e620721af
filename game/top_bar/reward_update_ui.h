// Shows the player that a balance grows: a copy of its counter comes up over the top bar, counts and fades away. Any number of
// them run side by side.
//
//   co_await RewardUpdateUI().updateToken(goods.gain, popup.view);
//
// The bar's own rewardCollection() shows one set of rewards at a time.
#pragma once
#include "game/top_bar/balance_counter.h"

#include <array>

class RewardUpdateUI {
public:
    // Each takes its own balance out of the gain, and is told when its copy has gone, for whatever reason. With a parent the copy
    // goes when the parent goes; without one it stands above everything.
    Later<> updateToken(const Gain& gain, Ref<Group> parent = {}) { return update(Balance::tokens, gain, parent); }
    Later<> updateCash(const Gain& gain, Ref<Group> parent = {}) { return update(Balance::cash, gain, parent); }
    Later<> updatePowerUp(const Gain& gain, Ref<Group> parent = {}) { return update(Balance::powerUps, gain, parent); }
    Later<> update(Balance balance, const Gain& gain, const Ref<Group>& parent = {});

private:
    std::array<Ref<Group>, 4> shown; // by balance: a newer one replaces it
};

// ---- for the top bar's own count-ups

struct CountUpLayer {
    explicit CountUpLayer(const Ref<Group>& parent);
    Ref<Group> view; // in the coordinates of the stage, whatever its parent's are
    Later<> gone;
};
// The copy comes up and counts to its new number.
Task comeUp(BalanceCounter copy, Gain gain);
Task comeUpAndGo(Ref<Group> layer, BalanceCounter copy, Gain gain);
