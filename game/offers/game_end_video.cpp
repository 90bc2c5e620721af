// "Get More Powerups": the offer of a video that follows a round.
#include "engine/engine.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/offer_popup.h"
#include "game/offers/video_reward.h"
#include "game/state/player.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"
#include "rules/gifts.h"

namespace {
// Counts this round.
bool isDue() {
    auto& who = player();
    const bool payer = who.getIsPurchased();
    // With a gap of 3, the counts 0, 3 and 6 have their turn. It is worked out before this round
    // is counted, and the gap must not be 0.
    const bool turn = who.getGameEndTokenCount() % who.getTokenGapCount() == 0;
    who.setGameEndTokenCount();
    // The round is counted by now, whatever the answer. A turn that fails on one of the other
    // conditions is used up, and the next one comes a whole gap later.
    return turn && !payer && usesPowerUps() && who.getVideosLeft() > 0 && who.getCurrentLevel() >= who.getOutOfOffer().gameEnd;
}

// Skip just closes the card. Grasp plays the video, hands over its power-ups and then closes it as
// well.
class GameEndVideo : public OfferPopup {
public:
    explicit GameEndVideo(Ref<Group> host);

private:
    Task grasp();
    Task collect(Goods goods);
    Ref<Image> powerUps;
    Ref<Text> figure;
    Ref<NewButton> graspBtn;
};

GameEndVideo::GameEndVideo(Ref<Group> host)
    : OfferPopup({.panel = art::cityUnlock["rectangle"], .veil = 0.01f, .parent = host, .sheets = {art::cityUnlock}}) {
    fillScreen(art::cityUnlock["curtainbg"]);
    view->image(art::cityUnlock["ribbon"], {.y = -280});
    view->image(art::cityUnlock["girlAd"], {.x = -660, .y = screen().height / 2 + 1, .anchor = bottom});
    view->text("Get More Powerups", {.y = -292, .size = 65, .maxWidth = 860, .outline = ink::line, .outlineColor = ink::red});
    const bool none = player().getPowerUpsCount() == 0;
    // Moves the gift down to make room for the line above it.
    const float giftY = none ? 70 : 0;
    if (none) view->text("You are out of powerups.", {.y = -130, .size = 60, .color = ink::brown, .maxWidth = 900});
    powerUps = view->image(art::cityUnlock["pc_powerups"], {.x = -60, .y = giftY, .scale = 1.4f});
    // The rules' number for the type that grasp asks for. collect counts down from the number in
    // the reply.
    figure = view->text(fmt::format("+{}", rules::videoPowerUps("extraPowerup")),
                        {.x = 70, .y = giftY, .size = 70, .color = ink::brown, .anchor = ::left, .translate = false});
    figure->setSize(70);
    choice(*view, {.frames = "skip", .label = "Skip", .x = -220, .y = 370, .ink = ink::panel}, [this] {
        logWithDay("btn_skpExtok");
        close();
    });
    graspBtn =
        choice(*view, {.frames = "grasp", .label = "Grasp", .x = 220, .y = 370, .video = true}, [this] { scope.start(grasp()); });
    logWithDay("popup_expower");
}

Task GameEndVideo::grasp() {
    logWithDay("btn_grspMPower");
    // One press, one video: the button isn't enabled again, as the card closes afterwards in any
    // case.
    graspBtn->setEnabled(false);
    std::optional<Spinner> spinner(std::in_place, graspBtn);
    // The power-ups are asked for as soon as the video has earned them, and this waits for both.
    const Goods goods = co_await onceEarned(watchVideo("ads_expower"), [] { return askForPowerUps({{"type", "extraPowerup"}}); });
    spinner.reset();
    if (goods) co_await collect(goods);
    close();
}

Task GameEndVideo::collect(Goods goods) {
    // Runs beside the flight and, being in the card's scope, may outlast it. Steps of 250 ms show
    // +2, +1 and at last 0, without the plus.
    scope.start(countDown(figure, {.from = whole(goods.reply, "powerup", 1), .every = 250ms, .words = [](int rest) {
                                       return rest > 0 ? fmt::format("+{}", rest) : "0";
                                   }}));
    co_await flyAway(art::cityUnlock["payOutPowerUp"], powerUps, besideCounter(Balance::powerUps));
    co_await topMenu().rewardCollection(goods.gain);
    topMenu().updateData();
}
} // namespace

Task AdsInAppPopup::getAdsPowerupGameEnd(Ref<Group> host) {
    // isDue has to come first, as it counts the round. Behind mayCome it would miss those in which
    // no uninvited offer may come.
    if (!isDue() || !player().mayCome(Uninvited::offer)) co_return;
    // Told only when the card really comes, so that a round without one takes nothing from the
    // ration.
    player().nowComes(Uninvited::offer);
    GameEndVideo card(host);
    co_await card.left();
}

// Shows nothing, but moves the same count on, so a call here shifts the turns of
// getAdsPowerupGameEnd.
void AdsInAppPopup::getAdsTokenGameEndOld() { isDue(); }
