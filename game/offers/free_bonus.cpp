// "Video Bonus": a power-up for a video, and another one for each further video.
#include "game/kit/by_language.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/offer_popup.h"
#include "game/offers/video_reward.h"
#include "game/state/player.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"
#include "rules/gifts.h"

namespace {
// Collect stands this far left of the middle, Get More as far right.
constexpr float aside = 240; // of the two buttons

// A video and its power-up, which is asked for as soon as it is earned: the card only hands it over.
struct PaidVideo {
    // The reward hangs on watched, so watched has to be declared before it: members are set up in
    // the order of their declaration, whatever this list says.
    explicit PaidVideo(const std::string& event)
        : watched(watchVideo(event)), reward(onceEarned(watched, [] { return askForPowerUps({{"type", "randomPower"}}); })) {}
    // Declared first, and so read before the video starts. With one video left, this is the last
    // and the card offers no other.
    bool last = player().getVideosLeft() <= 1; // this one takes it
    Later<bool> watched;
    Later<Goods> reward;
};

// Opens once the first video has been watched. offer shows the card for that video's power-up,
// take hands it over through grant, and Get More then puts a new video in its place and comes back
// to offer. Collect closes the card, and so does a reward or a video that fails.
class VideoBonus : public OfferPopup {
public:
    VideoBonus(Ref<Group> host, PaidVideo video);

private:
    void offer();
    Task take(Ref<NewButton> pressed);
    Async<bool> grant(Ref<NewButton> pressed);
    void enable(bool on) { collect->setEnabled(on), more->setEnabled(on); }
    PaidVideo video;
    Ref<Image> powerUp;
    Ref<Text> label, claimed;
    Ref<NewButton> collect, more;
};

VideoBonus::VideoBonus(Ref<Group> host, PaidVideo watched)
    : OfferPopup({.panel = art::cityUnlock["unlocklevelupbase"], .veil = 0.01f, .popIn = false, .parent = host}),
      video(std::move(watched)) {
    logWithDay("popup_botoken");
    view->text("Video Bonus", {.y = -384, .size = 80, .maxWidth = 800, .outline = ink::line, .outlineColor = ink::red});
    view->text("Please Collect your reward for watching!", {.y = -205, .size = 60, .color = ink::brown, .maxWidth = 1250});
    view->image(art::cityUnlock["unlockcolectionbace"], {.y = 45});
    powerUp = view->image(art::cityUnlock["payOutPowerUp"], {.x = -70, .y = 45, .scale = 1.4f});
    label = view->text("", {.x = 60, .y = 45, .color = ink::brown, .anchor = ::left, .translate = false});
    label->setSize(100);
    claimed = view->text("Claimed", {.y = 45, .size = 90, .color = ink::brown, .maxWidth = 1000});
    collect = choice(*view, {.frames = "yellowbutton", .label = "Collect", .x = -aside, .y = 356, .ink = ink::gold}, [this] {
        logWithDay("btn_collexTok");
        scope.start(take(collect));
    });
    more = choice(*view,
                  {.frames = "grasp",
                   .label = "Get More",
                   .x = aside,
                   .y = 356,
                   .size = 45 * byLanguage({{"ja", 0.8f}, {"ru", 0.8f}}),
                   .video = true},
                  [this] {
                      logWithDay("btn_getMorTok");
                      scope.start(take(more));
                  });
    // Comes last, since it fills in and places what has been made above.
    offer();
}

// Puts back what take and grant have changed, because the same card serves for each further video.
void VideoBonus::offer() {
    label->set(fmt::format("+{}", rules::videoPowerUps("randomPower")));
    powerUp->visible = label->visible = true;
    claimed->visible = false;
    more->visible = !video.last;
    // Without Get More beside it, Collect moves to the middle.
    collect->x = video.last ? 0 : -aside;
    enable(true);
    stopMoves(view); // the last one may still be fading
    view->alpha = 1;
    // The card is built with popIn off and grows from here instead, the first time as well as
    // later.
    view->setScale(0.2f);
    move(view, {.scale = 1, .time = 100ms});
}

Task VideoBonus::take(Ref<NewButton> pressed) {
    // Before the first wait, so that a second press can't hand over the same reward again.
    enable(false);
    // Get More, too, first hands over what has been earned. Otherwise the new video below would
    // replace a reward that was never given.
    const bool granted = co_await grant(pressed);
    if (!granted || pressed == collect) co_return close();
    move(view, {.alpha = 0, .time = 200ms}); // it comes anew after the video
    video = PaidVideo("ads_moreTok");
    if (!co_await video.watched) co_return close();
    co_await wait(20ms);
    offer();
}

Async<bool> VideoBonus::grant(Ref<NewButton> pressed) {
    std::optional<Spinner> spinner(std::in_place, pressed);
    const Goods goods = co_await video.reward;
    // Taken away before the power-up flies, not at the end of the function.
    spinner.reset();
    if (!goods) co_return false;

    // Started but not awaited, so that the figure falls while the picture flies. It falls from the
    // number in the reply, or from 1 if there is none; until then the label had the number of the
    // rules.
    Scope counting;
    counting.start(countDown(label, {.from = whole(goods.reply, "powerup", 1), .every = 50ms, .words = [](int rest) {
                                         return std::to_string(rest);
                                     }}));
    co_await flyAway(art::cityUnlock["payOutPowerUp"], powerUp, besideCounter(Balance::powerUps));
    powerUp->visible = label->visible = false;
    claimed->visible = true;
    co_await topMenu().rewardCollection(goods.gain);
    topMenu().updateData();
    co_return true;
}
} // namespace

// The level itself is enough: with offerI at 5, level 5 gets the offer and level 4 doesn't.
bool AdsInAppPopup::offersFreeBonus() {
    return !player().getIsPurchased() && usesPowerUps() && player().getVideosLeft() > 0 &&
           player().getCurrentLevel() >= player().getOutOfOffer().offerI;
}

Task AdsInAppPopup::freeBonus(Ref<Group> host) {
    logWithDay("icon_freeBonus");
    PaidVideo video("ads_freeBonus");
    // A video that wasn't watched opens no card. After a watched one the card may open while the
    // power-up is still being asked for; grant waits for the answer.
    if (!co_await video.watched) co_return;
    VideoBonus card(host, std::move(video));
    co_await card.left();
}
