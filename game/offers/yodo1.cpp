#include "game/offers/yodo1.h"

#include "game/offers/admob.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/offer_popup.h"
#include "game/shell/translations.h"

namespace {
Admob& network() { return *config.classes.admob; }

struct Notice {
    std::string lines; // the texts LINES_1 and LINES_2
    float size = 64;
    bool atFirstTouch = false;
};

Task tell(Notice notice) {
    OfferPopup popup({.veil = 0.75f});
    popup.view->rect({.width = 1480, .height = 470, .color = ink::panel, .corner = 50, .stroke = 6, .strokeColor = offerGold});
    for (const int line : {1, 2})
        popup.view->text(fmt::format("{}_{}", notice.lines, line),
                         {.y = line == 1 ? -130.f : -40.f, .size = notice.size, .maxWidth = 1360, .outline = ink::line});
    const auto& language = config.classes.translations->newLang();
    NewButtonOptions okay{
        .up = art::dailySpin["collectbutton_off"],
        .down = art::dailySpin["collectbutton_on"],
        .y = 120,
        .txt = {.text = "OKAY", .size = language == "ja" || language == "de" ? 65 * 0.7f : 65, .outlineColor = ink::green}};
    (notice.atFirstTouch ? okay.onPress : okay.onRelease) = [&] { popup.close(); };
    if (notice.atFirstTouch) okay.sound = "";
    newButton(*popup.view, okay);
    co_await popup.left();
}
} // namespace

Later<> Yodo1::show() {
    Later<> told;
    network().show().then([told](AdResult) { told.set(); });
    return told;
}

Later<> Yodo1::showInterstitial() {
    if (config.isSimulator()) return atOnce();
    Later<> told;
    scope.start(interstitial(told));
    return told;
}

Task Yodo1::interstitial(Later<> told) {
    if (co_await network().show() == AdResult::InterstitialClose) co_await AdsInAppPopup::createRemoveAdsPopup(scope);
    told.set();
}

Later<Video> Yodo1::showRewardVideo(const std::string&) {
    if (config.isSimulator()) return atOnce(Video::rewarded);
    Later<Video> told;
    scope.start(video(told));
    return told;
}

Task Yodo1::video(Later<Video> told) {
    const AdResult result = co_await network().showReward();
    if (result == AdResult::VideoFinish) co_return told.set(Video::rewarded);
    if (result == AdResult::errRewardNotReady) co_return told.set(Video::notReady);
    const bool russian = config.classes.translations->newLang() == "ru";
    co_await tell({.lines = "Ad closed in-between.", .size = russian ? 64 * 0.8f : 64, .atFirstTouch = true});
    told.set(Video::closedEarly);
}

Later<> Yodo1::createNoAdsPopup() {
    Later<> told;
    scope.start(apologise(told));
    return told;
}

Task Yodo1::apologise(Later<> told) {
    co_await tell({.lines = "Sorry, no ads are"});
    told.set();
}
