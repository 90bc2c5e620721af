// After a round: what it was worth, shown step by step, and then everything that follows until the next round can begin.
//
//   GameReward::create({.reward = record, .isTour = details->isTour, .cardCount = 2, .cb = [=](AfterRound next) { ... }});
//
// The screen stores what the record brings, and is told nothing more by the server: whoever opens it may let go of the
// connection's listeners. The callback comes once, after the last popup, whatever was missing or refused on the way.
#pragma once
#include "game/results/results_panel.h"
#include "game/results/reward_reveal.h"

#include <functional>
#include <memory>

struct RewardOptions {
    Record reward = {}; // as the server sent it at the end of the round
    bool isTour = false;
    int cardCount = 1, cost = 0, powerupUsed = 0; // of the round
    std::function<void(AfterRound)> cb = {};
};

class GameReward {
public:
    static void create(RewardOptions options);
    ~GameReward();

private:
    explicit GameReward(RewardOptions options);
    void build();
    Task play();
    Task chain();
    Task tasksAndOffers();
    void logResult() const;

    const RewardOptions options;
    const RoundResult result;
    XpBar::Standing before;
    std::string puzzlesBefore;

    Ref<Group> life; // holds this object until the callback was told
    Ref<Group> view; // the reward screen itself
    std::unique_ptr<RewardReveal> reveal;
    std::unique_ptr<ResultsPanel> panel;
    Scope scope;
};
