#include "game/offers/yodo1.h"

#include "game/connection/connection.h"
#include "game/kit/by_language.h"
#include "game/kit/dialog.h"
#include "game/kit/veil.h"
#include "game/offers/admob.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/offer_popup.h"
#include "game/state/player.h"
#include "game/tutorial/tutorial.h"

namespace {
// A phone whose ad service didn't start never has an ad ready. None covers the hints on the way into the first round, or the
// news that the connection is lost. Who has bought anything is spared them all, and others get no more than their ration.
// The screen behind an ad stays dark, and what follows comes out of it.
Later<AdResult> playInterstitial() {
    const auto& network = config.classes.admob;
    if (!network || beforeFirstGame() || !connection().isConnected()) return atOnce(AdResult::errInterstitialNotReady);
    const bool isVideo = network->showsVideo(); // who asks goes on after it
    if (!isVideo && (player().getIsPurchased() || !player().mayCome(Uninvited::ad)))
        return atOnce(AdResult::errInterstitialNotReady);
    const auto ad = network->show();
    if (ad.ready()) return ad;
    if (!isVideo) player().nowComes(Uninvited::ad);
    Later<AdResult> over;
    ad.then([over, behind = shade(stage(), veils::usual)](AdResult result) {
        lighten(behind);
        over.set(result);
    });
    return over;
}

Later<AdResult> playVideo() {
    const auto& network = config.classes.admob;
    return network ? network->showReward() : atOnce(AdResult::errRewardNotReady);
}

struct Notice {
    std::string lines; // the texts LINES_1 and LINES_2
    float size = 64;
    bool atFirstTouch = false;
};

Task tell(Notice notice) {
    OfferPopup popup({.panel = Art("dialogs")["video_notice"], .veil = 0.75f});
    addWexley(*popup.view, popup.panel, Mood::worried);
    for (const int line : {1, 2})
        popup.view->text(fmt::format("{}_{}", notice.lines, line),
                         {.y = line == 1 ? -30.f : 56.f, .size = notice.size, .color = ink::brown, .maxWidth = 1080});
    NewButtonOptions okay{
        .up = art::dailySpin["collectbutton_off"],
        .down = art::dailySpin["collectbutton_on"],
        .y = 200,
        .txt = {.text = "OKAY", .size = 65 * byLanguage({{"ja", 0.7f}, {"de", 0.7f}}), .outlineColor = ink::green}};
    (notice.atFirstTouch ? okay.onPress : okay.onRelease) = [&] { popup.close(); };
    if (notice.atFirstTouch) okay.sound = "";
    newButton(*popup.view, okay);
    co_await popup.left();
}
} // namespace

Later<> Yodo1::show() {
    Later<> over;
    playInterstitial().then([over](AdResult) { over.set(); });
    return over;
}

Later<> Yodo1::showInterstitial() {
    if (config.isSimulator()) return atOnce();
    Later<> over;
    scope.start(interstitial(over));
    return over;
}

Task Yodo1::interstitial(Later<> over) {
    const AdResult result = co_await playInterstitial();
    if (result == AdResult::InterstitialClose && player().mayCome(Uninvited::removeAds)) {
        player().nowComes(Uninvited::removeAds);
        co_await AdsInAppPopup::createRemoveAdsPopup(scope);
    }
    over.set();
}

Later<Video> Yodo1::showRewardVideo() {
    if (config.isSimulator()) return atOnce(Video::rewarded);
    Later<Video> outcome;
    scope.start(video(outcome));
    return outcome;
}

Task Yodo1::video(Later<Video> outcome) {
    const AdResult result = co_await playVideo();
    if (result == AdResult::VideoFinish) co_return outcome.set(Video::rewarded);
    if (result == AdResult::errRewardNotReady) co_return outcome.set(Video::notReady);
    co_await tell({.lines = "Ad closed in-between.", .size = 64 * byLanguage({{"ru", 0.8f}}), .atFirstTouch = true});
    outcome.set(Video::closedEarly);
}

Later<> Yodo1::createNoAdsPopup() {
    Later<> closed;
    scope.start(apologise(closed));
    return closed;
}

Task Yodo1::apologise(Later<> closed) {
    co_await tell({.lines = "Sorry, no ads are"});
    closed.set();
}
