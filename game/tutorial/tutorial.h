// Wexley shows new players around: what to tap first, and later what each part of the game is good for. One hint shows at a
// time; those that the player needs no more are kept in the records of player().getTutorial() and getCityTutorial().
//
// config.classes.tutorial is empty while there is nobody to show them; screens go on without.
#pragma once
#include "engine/widgets.h"

#include <functional>

class Tutorial {
public:
    virtual ~Tutorial() = default;

    // ---- the first visit
    // Wexley's welcome to the city. Then tells whether he has talked: at once when the player knows him.
    virtual void cityBuilding(Ref<Group> parent, std::function<void(bool forced)> then) = 0;
    virtual void createPlayBtn(Ref<Group> parent, std::function<void(Ref<Button>)> onPlay, bool force) = 0; // points at PLAY
    virtual void removePlayBtn() = 0;
    virtual void cityBuildInfo(bool force) = 0;

    // ---- after the first round
    virtual bool canReturn() = 0; // the first building can be paid for, and the player hasn't been told
    virtual void afterFirstGameCityBuild(Ref<Group> parent, int firstLine, std::function<void()> build) = 0;

    // ---- hints on screens
    virtual void cardSelection(Ref<> background, Ref<> closeBtn, Ref<Group> selection) = 0;
    virtual void bingoPatterns(Ref<Group> parent) {} // what wins, while the first round is awaited; a touch closes it
    virtual void dailyReward(Ref<> countdown, Ref<Group> parent) = 0; // or the next one that the player hasn't seen
    virtual void rollBtn() = 0;

    // ---- in the round. An empty handle, or false: the hint goes.
    virtual void bingo(Ref<Button> button) {}     // the card holds a bingo
    virtual void shadowCard(Ref<Group> card) {}   // what its bingo wins
    virtual void gamePowerUp(bool ready) {}       // at the top right corner

    virtual void clear() = 0; // all hints
};
