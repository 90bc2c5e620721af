#include "game/offers/admob.h"

#include "engine/engine.h"
#include "engine/phone.h"

namespace {
// No ad is longer than half a minute, and the game's clock stands still while one has sent the game to the background.
constexpr Millis longestAd = 35s;

Ads& service() { return *engine().phone->ads; }
} // namespace

void Admob::init() {
    service().init(scope.guard([this](Ads::Event event) { hear(event); }));
}

// The phone would break off the video, and its viewer lose the reward.
Later<AdResult> Admob::show() {
    if (!showsVideo()) return play(Ads::interstitial, AdResult::errInterstitialNotReady);
    return behindVideo.emplace_back();
}

Later<AdResult> Admob::play(Ads::Kind kind, AdResult notReady) {
    if (waiting[Ads::interstitial] || waiting[Ads::rewardedVideo] || !service().isLoaded(kind)) return atOnce(notReady);
    Later<AdResult> over;
    waiting[kind] = {over, scope.after(longestAd, [this, kind] { breakOff(kind); })};
    service().show(kind);
    return over;
}

void Admob::hear(Ads::Event event) {
    switch (event) {
    case Ads::ready:
        service().load(Ads::interstitial);
        service().load(Ads::rewardedVideo);
        break;
    case Ads::closed: {
        const bool unearned = waiting[Ads::rewardedVideo].has_value(); // who is told first may start a video
        service().load(Ads::interstitial);
        answer(Ads::interstitial, AdResult::InterstitialClose);
        if (unearned) breakOff(Ads::rewardedVideo);
        break;
    }
    case Ads::rewardEarned:
        answer(Ads::rewardedVideo, AdResult::VideoFinish);
        service().load(Ads::rewardedVideo);
        break;
    case Ads::failure:
        breakOff(Ads::interstitial);
        breakOff(Ads::rewardedVideo);
        break;
    }
}

void Admob::answer(Ads::Kind kind, AdResult result) {
    if (auto asker = std::exchange(waiting[kind], std::nullopt)) {
        asker->patience.cancel();
        asker->over.set(result);
        for (const auto& next : std::exchange(behindVideo, {})) next.set(AdResult::errInterstitialNotReady);
    }
}

void Admob::breakOff(Ads::Kind kind) {
    if (!waiting[kind]) return;
    service().load(kind);
    answer(kind, kind == Ads::interstitial ? AdResult::errInterstitialNotReady : AdResult::errDidntCompleteAd);
}
