// The screens' one way to advertisements. Everything is answered once, also when there is no ad to show. When an ad would fit is
// the screens' own decision; payers get none that they haven't chosen, and others no more than the ration allows.
#pragma once
#include "base/task.h"
#include "game/shell/config.h"

enum class Video { rewarded, closedEarly, notReady };

class Yodo1 {
public:
    Later<> show();             // one between two screens, if one is loaded; told when it is over
    Later<> showInterstitial(); // the same, and after the day's first one the offer to remove them

    // Who closes it early is told that there is no reward, before the answer comes.
    Later<Video> showRewardVideo();
    Later<> createNoAdsPopup(); // says that there is no video now

private:
    Task interstitial(Later<> over);
    Task video(Later<Video> outcome);
    Task apologise(Later<> closed);
    Scope scope;
};

inline Yodo1& ads() { return *config.classes.yodo; }
