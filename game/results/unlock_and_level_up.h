// The good news after a round, a popup each: a new level, a complete collection, a new city. Without any, the player is asked
// now and then how the game is.
#pragma once
#include "game/results/celebration.h"
#include "game/results/popup_rewards.h"
#include "game/results/round_result.h"

#include <optional>

class UnlockAndLevelUp {
public:
    // From now on the top bar waits with what the popups hand out.
    UnlockAndLevelUp(Ref<Group> host, const RoundResult& result);
    Async<AfterRound> createUnlockUI();

private:
    Task levelsCompletedUI();
    Task collectionCompletedUI();
    Async<AfterRound> cityUnlockUI();
    Async<AfterRound> chooseCity(Ref<Group> popup, Ref<Group> news, int left);
    Record eventParameters() const; // of before the rewards that still wait on the popups

    const Ref<Group> host;
    const Record reward;
    const int levelBefore, newCity;
    const std::optional<PopupGoods> levelUp, collection;
    const bool cityOpens;
    PopupGoods waiting;
    Gain uncollected;
};
