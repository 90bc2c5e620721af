// Shows the player that a balance grows: a copy of its counter comes up over the top bar, counts and fades away. Any number of
// them run side by side.
//
//   co_await RewardUpdateUI().updateToken(100, popup->view);
//
// Nothing is stored: the caller keeps the new balance and refreshes the bar. The bar's own rewardCollection() shows one set of
// rewards at a time.
#pragma once
#include "game/lobby/balance_counter.h"

#include <array>

class RewardUpdateUI {
public:
    // With a parent the copy goes when the parent goes, and nobody is told; without one it stands above everything.
    Later<> updateToken(int64_t amount, Ref<Group> parent = {}) { return update(Balance::tokens, amount, parent); }
    Later<> updateCash(int64_t amount, Ref<Group> parent = {}) { return update(Balance::cash, amount, parent); }
    Later<> updatePowerUp(int64_t amount, Ref<Group> parent = {}) { return update(Balance::powerUps, amount, parent); }

private:
    Later<> update(Balance balance, int64_t amount, const Ref<Group>& parent);
    std::array<Ref<Group>, 4> shown; // by balance: a newer one replaces it
};

// ---- for the top bar's own count-ups

// A layer with a scope that ends with it.
struct CountUpLayer {
    explicit CountUpLayer(const Ref<Group>& parent);
    Ref<Group> view;
    Scope& scope;
};
// The copy comes up and counts to its new number.
Task comeUp(BalanceCounter copy, int64_t amount);
Task comeUpAndGo(Ref<Group> layer, BalanceCounter copy, int64_t amount, Later<> done);
