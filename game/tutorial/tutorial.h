// Wexley shows new players around: what to tap first, and later what each part of the game is good for. What the player needs
// no more is kept in the records of player().getTutorial() and getCityTutorial(); a hint that isn't due shows nothing.
//
// A hint stands in the group that it is given and goes with it; without one it lies above the screens until clear().
#pragma once
#include "base/task.h"
#include "engine/widgets.h"
#include "game/shell/config.h"
#include "game/state/player.h"

#include <functional>

class Tutorial {
public:
    // ---- Wexley's dialogues (city_dialogue.cpp)
    Async<bool> cityBuilding(Ref<Group> parent); // his welcome; false at once when the player knows him
    bool canReturn() const;                      // the first building can be paid for, and the player hasn't been told
    void afterFirstGameCityBuild(Ref<Group> parent, int firstLine, std::function<void()> build);
    void removeAfterFirstGame() { aftFrstGameGrp->remove(); }

    // ---- panels that explain, until "Go Play" (info_panels.cpp)
    Task cityBuildInfo(Ref<Group> host);
    Task eventCityInfo(Ref<Group> host);

    // ---- the way into the first round (first_game_hints.cpp)
    // Nothing but PLAY and "Skip Tutorial" can be touched. It stays after PLAY, in case that no room can be reached.
    void createPlayBtn(Ref<Group> parent, std::function<void(Ref<Button>)> onPlay, bool force);
    Ref<Group> playOverlay() const { return playBtGrp; }
    void removePlayBtn();
    void cardSelection(Ref<> background, Ref<> closeBtn); // on the panel, which can't be closed any more
    void bingoPatterns(Ref<Group> parent);                // what wins, while the round is awaited; a touch closes it
    void removeSelectionHints() { cardSelcGrp->remove(), patternGrp->remove(); }

    // ---- in the round
    void gamePowerUp(Ref<Group> parent, bool daubs); // under the meter; tells whether numbers will be marked that nobody called
    void removePowerUp(Millis delay);
    void bingo(Ref<Button> button, Ref<Group> parent = {}, bool force = false); // a glow; in a parent it blinks
    void removeBingo() { bingoGrp->remove(); }
    void shadowCard(Ref<> card, Ref<Group> mainGroup); // what its bingo wins; once ever, in whichever round

    // ---- the lobby's chain (lobby_hints.cpp): a call shows the first hint from its own on that is due, until the next touch
    void dailyReward(Ref<> timerFrame, Ref<Group> parent);
    void rollBtn(Ref<Group> parent) { chain(Link::roll, parent); }
    void menuBtn(Ref<Group> parent) { chain(Link::menuButton, parent); }
    void removeLobbyHint() { chainGrp->remove(); } // it isn't seen, and comes again
    Ref<Group> lobbyHint() const { return chainGrp; }

    void clear(); // all that lies above the screens

private:
    enum class Link { dailyReward, roll, menuButton, unlockCity, booster, collection, navigate };
    void chain(Link from, const Ref<Group>& parent, Point timerFrame = {});
    Ref<Group> replace(Ref<Group>& hint, const Ref<Group>& parent); // by an empty group, in front

    Ref<Group> tutorialGrp;
    Ref<Group> playBtGrp, cardSelcGrp, patternGrp, gamePowerUpGrp, bingoGrp, chainGrp, aftFrstGameGrp;
    int autoPowerUps = 0; // that the first round has told of
    Scope scope;
};

inline Tutorial& tutorial() { return *config.classes.tutorial; }

void drawPatterns(Group& card, const Frame& board); // "Possible Bingo Patterns", which a round shows too

// The player has neither finished a round nor skipped the tutorial.
inline bool beforeFirstGame() { return !player().getTutorial("finished") && !player().getTutorial("gameplay"); }
