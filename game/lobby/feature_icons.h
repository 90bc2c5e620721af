// The games of the day in the lobby's bar: daily tournament, daily spin, daily challenge, the event and the puzzles. Each follows
// its own rule of being there.
#pragma once
#include "base/task.h"
#include "game/daily/daily_spin.h"
#include "game/lobby/bar_icon.h"

class FeatureIcons {
public:
    // Into the bar, left and right of PLAY. Introductions cover the whole lobby.
    FeatureIcons(Ref<Group> bar, Ref<Group> lobby);

    void updateDailyTour();       // locked on level 1
    void topDailyTourAnimation(); // "You unlocked Daily Tournament.", once
    void topDailyChallengeAnimatin();
    void notifIconDailyQuest();    // rewards of tasks and chests that wait
    void event_notificationIcon(); // new potions
    void notifIconPuzzle();        // rewards of pictures that wait
    void updateFreeBonus();        // not for payers, nor on the first levels, nor after the day's last video
    void updateEvent();            // while one runs
    bool areOutOfDate() const;     // one of these is to come or to go

    std::vector<BarIcon*> left, right;
    BarIcon dailySpin;
    Ref<> timerFrame; // around it, for the hint

private:
    struct Intro {
        std::string words;
        float y; // of the words
        Millis time;
        std::function<void()> open;
    };
    void createDailyTour();
    void createDailySpin();
    Task openDailySpin();
    void createDailyChallengeIcon();
    void createEventIcon();
    void showPuzzleIcon();
    void createFreeBonusIcon();
    Task watchForBonus();
    Task visit(Task window);
    void openDailyTour();
    void openDailyQuests();
    BarIcon& introduce(const BarIcon& icon, Intro intro);
    void endIntro();

    Ref<Group> bar, lobby;
    BarIcon dailyTour, dailyChallenge, eventIcon, puzzleIcon, freeBonus;
    bool watching = false; // a video for the free bonus
    Ref<Group> reachLvl;
    std::optional<DailySpin> dailySpinObj;
    std::string animName; // of the tournament's clip

    Ref<Group> showGrp; // the introduction that shows
    BarIcon shownIcon;
    Scope scope;
    Timer closeTimer;
};
