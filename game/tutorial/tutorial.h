// Wexley shows new players around: what to tap first, and later what each part of the game is good for. One hint shows at a
// time; those that the player needs no more are kept in the records of player().getTutorial() and getCityTutorial().
#pragma once
#include "engine/task.h"
#include "engine/widgets.h"
#include "game/shell/config.h"
#include "game/state/player.h"

#include <functional>

class Tutorial { // UNBUILT
public:
    virtual ~Tutorial() = default;

    // ---- the first visit
    // Wexley's welcome to the city. Then tells whether he has talked: at once when the player knows him.
    virtual void cityBuilding(Ref<Group> parent, std::function<void(bool forced)> then) {
        player().setCityTutorial("firstOpen");
        then(false);
    }
    virtual void createPlayBtn(Ref<Group> parent, std::function<void(Ref<Button>)> onPlay, bool force) {} // points at PLAY
    virtual void removePlayBtn() {}

    // ---- panels that explain, until "Go Play"
    virtual Task cityBuildInfo(Ref<Group> host) { co_return; }
    virtual Task eventInfo(Ref<Group> host) { co_return; }

    // ---- after the first round
    virtual bool canReturn() { return false; } // the first building can be paid for, and the player hasn't been told
    virtual void afterFirstGameCityBuild(Ref<Group> parent, int firstLine, std::function<void()> build) {}
    virtual void removeAfterFirstGame() {}

    // ---- hints on screens
    virtual void cardSelection(Ref<> background, Ref<> closeBtn, Ref<Group> selection) {}
    virtual void bingoPatterns(Ref<Group> parent) {} // what wins, while the first round is awaited; a touch closes it
    virtual void dailyReward(Ref<> countdown, Ref<Group> parent) {} // or the next one that the player hasn't seen
    virtual void rollBtn() {}
    virtual void menuBtn() {}

    // ---- in the round. An empty handle, or false: the hint goes.
    virtual void bingo(Ref<Button> button) {}   // the card holds a bingo
    virtual void shadowCard(Ref<Group> card) {} // what its bingo wins
    virtual void gamePowerUp(bool ready) {}     // at the top right corner

    virtual void clear() {} // all hints
};

inline Tutorial& tutorial() { return *config.classes.tutorial; }
