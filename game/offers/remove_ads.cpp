// "REMOVE ADS!": who buys it becomes a payer, and gets tokens with it.
#include "engine/engine.h"
#include "game/kit/dialog.h"
#include "game/kit/veil.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/offers/offer_popup.h"
#include "game/shell/plural.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/top_bar/top_menu.h"
#include "rules/products.h"

namespace {
constexpr int TOKENS = rules::productNamed("remove_ads")->tokens;
constexpr Millis doubleTap = 700ms; // on what closed the ad: it must not open the store

const char* product() { return config.isSimulator() ? "test_buy2" : config.isIOS() ? "remove_ads_2021" : "remove_ads"; }

std::string tokenWords(int count) { return (count > 0 ? grouped(count) + " " : "") + counted("Tokens_counted", count); }

// The two things that are bought, side by side. Returns the tokens' picture and their words.
std::pair<Ref<Image>, Ref<Text>> showGoods(Group& view, float y) {
    const auto words = [&](const std::string& text, float x) {
        return view.text(text, {.x = x, .y = y + 135, .size = 56, .maxWidth = 400, .translate = false, .outline = ink::line});
    };
    view.image(art::purchase_popups["noadsicon"], {.x = 260, .y = y});
    words(translated("Remove Ads"), 260);
    return {view.image(art::game_items["token"], {.x = -260, .y = y, .scale = 1.5f}), words(tokenWords(TOKENS), -260)};
}

class AdsRemoved : public OfferPopup {
public:
    explicit AdsRemoved(Gain gain) : OfferPopup({.veil = 0.85f, .sheets = {art::loginBonus}}) {
        logWithDay("collect_remAdsPop");
        celebrate(*this);
        view->image(art::loginBonus["welcomebanner"], {.y = -350});
        view->text("CONGRATULATIONS!", {.y = -368, .size = 84, .maxWidth = 820, .outline = ink::line, .outlineColor = ink::red});
        view->text("The following have been added to your inventory",
                   {.y = -180, .size = 52, .maxWidth = 1500, .outline = ink::line});
        for (const float x : {-260.f, 260.f}) view->image(art::loginBonus["goods_card"], {.x = x, .y = 66});
        std::tie(token, tokenText) = showGoods(*view, 20);
        button = choice(*view, {.frames = "collect", .label = "Collect", .y = 340, .size = 56, .sheet = art::loginBonus},
                        [this, gain] { scope.start(collect(gain)); });
    }

private:
    Task collect(Gain gain) {
        button->setEnabled(false);
        scope.start(countDown(tokenText, {.from = TOKENS, .step = TOKENS / 8, .every = 100ms, .words = tokenWords}));
        co_await flyAway(art::game_items["token"], token, besideCounter(Balance::tokens));
        co_await wait(10ms);
        co_await topMenu().rewardCollection(gain, {.parent = layer});
        logWithDay("collect_remAdsBtn");
        topMenu().updateData();
        close();
    }
    Ref<Image> token;
    Ref<Text> tokenText;
    Ref<NewButton> button;
};

Task collectRemoveAdsReward(Gain gain) {
    AdsRemoved card(std::move(gain));
    co_await card.left();
}

// No price while the server still has to judge the receipt: nothing is charged again.
std::string buttonWords() { return translated(shopping().sells(product()) ? "$5.99" : "Collect"); }

// It fades like a window that closes, but stays open, empty: the game goes on when what was bought has been collected.
void leaveAllOf(const Ref<Group>& offer) {
    if (!offer) return;
    std::vector<Ref<>> parts;
    for (size_t i = 0; i < offer->count(); ++i) parts.push_back(offer->child(i));
    leaveDusk(offer, veils::usual);
    leaveLight(parts, offer);
}

// The offer may have been closed by the time that the store answers.
Task buy(Ref<Group> offer, Ref<NewButton> button, Ref<Text> price) {
    logWithDay("buyBtnremoveAds");
    button->setEnabled(false); // the store would sell it again while the server judges the receipt
    std::optional<Spinner> spinner(std::in_place, button);
    const Goods goods = co_await shopping().purchase({.purchaseId = product(), .purchaseType = "removeAds"});
    spinner.reset();
    if (goods.outcome == Goods::refused && !shopping().sells(product())) co_return offer->remove(); // brought by a late answer
    if (goods.outcome != Goods::unanswered) logWithDay(goods ? "succes_remAds" : "unsucces_remAds");
    if (!goods) {
        price->set(buttonWords());
        co_return button->setEnabled(true);
    }
    leaveAllOf(offer);
    co_await collectRemoveAdsReward(goods.gain);
    offer->remove();
}
} // namespace

Task AdsInAppPopup::createRemoveAdsPopup(Scope& purchases) {
    const Art& sheet = art::purchase_popups;
    OfferPopup offer({.panel = sheet["removeadsbanner"], .veil = 0.5f, .sheets = {sheet}});
    auto& view = *offer.view;
    offer.fillScreen(sheet["removeadsbg"]);
    offer.closeButton(sheet, OfferPopup::corner(), [&] { offer.close(); });
    for (const bool shadow : {true, false})
        view.text("REMOVE ADS!", {.y = shadow ? -405.f : -420.f,
                                  .size = 130,
                                  .color = shadow ? black : offerGold,
                                  .maxWidth = 1400,
                                  .outline = 0.08f,
                                  .outlineColor = shadow ? black : ink::gold});
    view.text("300% EXTRA", {.y = -225, .size = 84, .color = offerGold, .maxWidth = 1000, .outline = ink::line});
    showGoods(view, -60);
    Ref<Text> price;
    Ref<NewButton> button = OfferPopup::choice(view, {.frames = "button", .y = 410, .sheet = sheet},
                                               [&] { purchases.start(buy(offer.layer, button, price)); });
    price = OfferPopup::price(button, buttonWords(), 64);
    button->setEnabled(false);
    offer.scope.after(doubleTap, [&] { button->setEnabled(true); });
    logWithDay("removeAds_popup");
    co_await offer.left();
}
