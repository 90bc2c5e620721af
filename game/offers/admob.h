// The one place that talks to the phone's ad service. It keeps an ad of each kind loaded, and answers every showing once.
// A load that fails isn't tried again.
#pragma once
#include "base/task.h"
#include "engine/phone/ads.h"

#include <array>

enum class AdResult { InterstitialClose, errInterstitialNotReady, VideoFinish, errDidntCompleteAd, errRewardNotReady };

class Admob {
public:
    Admob() { init(); }
    void init();
    Later<AdResult> show(); // while a video runs: none, and told after it
    bool showsVideo() const { return waiting[Ads::rewardedVideo].has_value(); }
    Later<AdResult> showReward() { return play(Ads::rewardedVideo, AdResult::errRewardNotReady); }

private:
    Later<AdResult> play(Ads::Kind kind, AdResult notReady);
    void hear(Ads::Event event);
    void answer(Ads::Kind kind, AdResult result);
    void breakOff(Ads::Kind kind);

    struct Waiting {
        Later<AdResult> over;
        Timer patience;
    };
    std::array<std::optional<Waiting>, 2> waiting; // by kind
    std::vector<Later<AdResult>> behindVideo;
    Scope scope;
};
