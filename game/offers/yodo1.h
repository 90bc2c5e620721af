// The screens' one way to advertisements. Everything is answered once, also when there is no ad to show. Who gets an ad, and
// when, is the screens' own decision.
#pragma once
#include "engine/task.h"
#include "game/shell/config.h"

enum class Video { rewarded, closedEarly, notReady };

class Yodo1 {
public:
    Later<> show();             // one between two screens, if one is loaded; told when it is over
    Later<> showInterstitial(); // the same, and after it the offer to remove ads

    // Who closes it early is told that there is no reward, before the answer comes.
    Later<Video> showRewardVideo();
    Later<> createNoAdsPopup(); // says that there is no video now

private:
    Task interstitial(Later<> told);
    Task video(Later<Video> told);
    Task apologise(Later<> told);
    Scope scope;
};

inline Yodo1& ads() { return *config.classes.yodo; }
