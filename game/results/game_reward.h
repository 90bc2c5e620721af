// After a round: what it was worth, shown step by step, and then everything that follows until the next round can begin.
//
//   GameReward::create({.parent = lobby, .reward = record, .isTour = details->isTour, .cardCount = 2, .cb = [=](AfterRound next)
//   { ... }});
//
// The screen only presents what the connection has stored, and is told nothing more by the server: whoever opens it may let go
// of the connection's listeners. The callback comes once, after the last popup, whatever was missing or refused on the way.
#pragma once
#include "game/results/results_panel.h"
#include "game/results/reward_reveal.h"
#include "game/results/unlock_and_level_up.h"

#include <functional>
#include <memory>

struct RewardOptions {
    Ref<Group> parent = {}; // the screen and all its popups go with it; none: above everything
    Record reward = {};     // as the connection has told it at the end of the round
    bool isTour = false;
    int cardCount = 1, cost = 0, powerupUsed = 0; // of the round
    std::function<void(AfterRound)> cb = {};
};

class GameReward {
public:
    static void create(RewardOptions options);

private:
    explicit GameReward(RewardOptions options);
    void build();
    Task play();
    Task chain();
    Task tasksAndOffers();
    bool completedPuzzle() const;
    bool foundPieces() const;
    void logResult() const;

    const RewardOptions options;
    const RoundResult result;

    Ref<Group> life; // holds this object until the callback was told
    Ref<Group> view; // the reward screen itself
    UnlockAndLevelUp popups;
    std::unique_ptr<RewardReveal> reveal;
    std::unique_ptr<ResultsPanel> panel;
    Scope scope;
};
