// The day's bingo challenge: so many bingos outside London earn a spin of the free wheel. The lobby has no door to it.
#pragma once
#include "game/kit/popup.h"
#include "game/kit/progress_bar.h"

void startDailyChallenge(int usualTarget); // for the server's present day; the remote configuration may name another target

class DailyChallengeUI {
public:
    // The window, and the wheel if it was earned. Once its countdown has shown, this object begins a new challenge at every
    // end of the day, also while the window is closed.
    Task createDailyChallengUI(Ref<Group> host);

private:
    void notCompletedChallengeUI(Group& view);
    void showChallenge();
    Task countDown();

    Ref<Group> window;
    Ref<Text> challengeName, bingosText, timeText;
    ProgressBarClass progressBarObj;
    bool counting = false;
    Scope scope;
};
