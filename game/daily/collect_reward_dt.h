// On entering the lobby the player is handed all that waits, one window after the other, in a fixed order.
#pragma once
#include "base/task.h"
#include "engine/display.h"
#include "game/state/gain.h"

class CollectRewardDT {
public:
    // With the lobby, over all of it. If anything waits, even the hint at PLAY, nothing can be touched to the end of the chain.
    explicit CollectRewardDT(Ref<Group> lobby);
    ~CollectRewardDT() { hold->remove(); }

    enum class Next {
        nothing,
        cityTutorial,         // a new player has been welcomed; all else waits for the next visit
        challengeIntroduction // it is still due, and takes the place of an offer
    };
    Async<Next> rewardOrder(); // once. On its way the daily tasks turn to the new day and week.

    // With the lobby open a day has begun, and the tasks turn; or an entry has brought prizes of the last one. What can't be
    // collected waits for the next visit, or for the line.
    bool hasNews() const;
    Task news();
    void offerAgain() { putOff = false; }

    // Refunds, purchases and bonuses of invitations that a later entry has brought, when the chain was already past them.
    bool hasLateBonuses() const;
    Task lateBonuses();

private:
    Async<Next> pendingRewards(bool leagueNews);
    Task bonuses();
    Ref<Group> lobby;
    Ref<Shape> hold;
    const bool newcomer;
    bool pastBonuses = false; // unless a payout failed
    bool over = false, putOff = false;
    Gain welcome;
};
