// The screens' one way to advertisements. Everything is answered once, also when there is no ad to show.
#pragma once
#include "engine/task.h"
#include "game/shell/config.h"

enum class Video { rewarded, closedEarly, notReady };

class Yodo1 { // UNBUILT
public:
    virtual ~Yodo1() = default;
    virtual Later<> show() { return atOnce(); }             // one between two screens, if one is loaded; told when it is over
    virtual Later<> showInterstitial() { return atOnce(); } // the same, and after it the offer to remove ads
    virtual Later<Video> showRewardVideo(const std::string& placement) { return atOnce(Video::notReady); }
    virtual void preloadRewardVideo() {}
    virtual Later<> createNoAdsPopup() { return atOnce(); } // says that there is no video now
};

inline Yodo1& ads() { return *config.classes.yodo; }
