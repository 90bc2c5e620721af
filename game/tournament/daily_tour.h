// The lobby of the daily tournament: today's score, yesterday's best three, and the way into the rounds. These come in sets of
// five; the first set of a day is free. While the player is in them the window hides, and comes back afterwards.
#pragma once
#include "base/record.h"
#include "game/kit/animation.h"
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/round/play_loop.h"

class CardSelectionT;

// How the game's lobby makes way for the rounds.
struct LobbyBehind {
    std::function<void()> cover;        // a card selection opens
    std::function<void()> hideForRound; // the top bar goes too
    std::function<void()> restore;
    std::function<void(bool on)> enableRollBtn;
};

class DailyTour : Popup {
public:
    static Task show(Ref<Group> host, LobbyBehind behind); // card selections and rounds stand in the host too
    ~DailyTour() override;

private:
    DailyTour(const Ref<Group>& host, LobbyBehind behind);

    // ---- the window
    void createDailyTourUI(); // anew for each day
    void addPodium();
    void addButtons();
    void update();
    void watchTheDay();
    Task getNewTimer();
    Ref<Group> openWindow(); // over this one, and over a MENU that stands there
    Task showRules();
    Task showRanking();
    Task buy();

    // ---- the rounds: daily_tour_rounds.cpp
    Task play();
    Task askForPayout();
    Task selectCards();
    Task afterRound(PlayStep step);
    Task askForDay();
    Task fiveGamesCB();
    void comeBack();
    void endWaiting();

    const Ref<Group> host;
    const LobbyBehind behind;
    Ref<Group> dailyTourGroup, opened; // what the panel shows of one day, and the window that has opened over it
    Ref<Text> yourScoreText, playButtonText, prevDayResButtonText;
    Ref<NewButton> playButton, buyButton, lockedButton1, prevDayResButton;
    Record day;             // that it shows
    bool dayClosed = false; // no round starts any more
    bool refreshing = false;

    bool playing = false; // from Play until the window is back
    int playedBefore = 0; // rounds of today, when the last one began
    std::shared_ptr<CardSelectionT> selection;
    std::shared_ptr<Animation> ring;
};
