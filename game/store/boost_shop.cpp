/*
 * Builds one card for each boost, with a clock, a buy button, a sign for the running boost and, if
 * a free one waits, a free card over them. The state isn't stored here: startBoostCountdown
 * compares the player's record of end times with the clock and picks between VIP, running and
 * over, and setActive turns that into visibility. This runs at the start, when the shop resumes,
 * when its data is updated and after a free claim. Buying and claiming are coroutines that
 * celebrate in the top bar once they have succeeded.
 */
#include "game/store/boost_shop.h"

#include "game/kit/fitted_text.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/store/free_claims.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"

#include <cmath>

namespace {
constexpr std::string_view buttonFrames = "shop_boost_button_green";
constexpr Point buttonAt{235, 108};
constexpr float wordsX = -125;

struct Look {
    std::string_view title, freeTitle, description;
    const char* comesWith = nullptr;                        // who plays so has it anyway
    bool hasFreeCard() const { return !freeTitle.empty(); } // of its own
};
// Read by the same index as rules::boosts and the cards, so the order must be the same. An empty
// free title means that the free button lies on the ordinary face instead of a face of its own.
constexpr Look looks[]{
    {"Daub Alert", "Free Daub Alert", "Highlights called numbers on your Bingo cards.It also alerts you when a BINGO is ready.",
     "Included with 8 cards and in London"},
    {"Double XP", "", "Doubles the experience you gain from playing BINGO.So you can level up at faster rate."},
    {"Auto Bingo", "Free Auto Bingo", "Automatically calls BINGO when winning BINGO pattern is achieved in a card.",
     "Included with 8 cards"},
    {"Auto Daub", "", "Automatically daubs the called numbers in the cards you are playing."}};

std::string kindOf(size_t boost) { return std::string(rules::boosts[boost]); }
// Halves go up: 2.5 becomes 3 and -2.5 becomes -2. The clamp comes first because a cast of a
// double beyond the range of int64_t is undefined.
int64_t rounded(double value) { return static_cast<int64_t>(std::floor(std::clamp(value, -1e15, 1e15) + 0.5)); }
int64_t secondsLeft(size_t boost) {
    // The end is kept in milliseconds, the player's clock in seconds. An end of 90400 at the time
    // 60 gives 90 - 60 = 30 seconds; zero or less means that the boost is over.
    return rounded(number(player().getActiveBoostTime(), kindOf(boost)) / 1000) - rounded(player().getUTCTime());
}

void drawFace(Group& card, std::string_view frame, std::string_view title, float titleRoom, std::string_view description) {
    card.image(art::shop[frame]);
    card.text(title, {.x = wordsX, .y = -128, .size = 54, .color = rgb(0x6A28C8), .anchor = left, .maxWidth = titleRoom});
    fitted(card, description,
           {.x = wordsX, .y = -20, .size = 31, .color = ink::violet, .width = 510, .align = Align::left, .anchor = left});
    fitted(card, "60",
           {.x = -284,
            .y = 116,
            .size = 60,
            .anchor = right,
            .translate = false,
            .outline = ink::line,
            .outlineColor = ink::violet});
    fitted(card, "Mins", {.x = -276, .y = 122, .size = 38, .color = ink::violet, .anchor = left, .maxWidth = 110});
}
} // namespace

BoostShop::BoostShop(Popup& shop) : ShopTab(shop) {
    for (size_t boost = 0; boost < cards.size(); ++boost) createCard(boost);
    // Not before all the cards exist, since it sets the texts and the visibility of every one.
    changeBoostTime();
    shop.onResume([this] { changeBoostTime(); });
}

void BoostShop::createCard(size_t boost) {
    Card& card = cards[boost];
    // Even boosts stand on the left and the first two in the upper row: boost 2 comes to -424,
    // 194.
    const auto face = view->group({.x = boost % 2 == 0 ? -424.f : 424.f, .y = boost < 2 ? -190.f : 194.f});
    drawFace(*face, kindOf(boost) + "_pack", looks[boost].title, 370, looks[boost].description);
    if (looks[boost].comesWith && !player().getVIP())
        fitted(*face, looks[boost].comesWith, {.x = -50, .y = 110, .size = 28, .color = ink::violet, .width = 230});
    card.clock = face->group({.x = 330, .y = -128});
    fitted(*card.clock, "Left", {.y = -24, .size = 32, .color = ink::violet, .maxWidth = 110});
    card.timerText =
        fitted(*card.clock, clockTime(0), {.y = 14, .size = 42, .color = ink::violet, .maxWidth = 125, .translate = false});

    card.item = ShopItem::priced("boost", "boost_" + kindOf(boost) + "1", "₹ 8500.00");
    card.buyBtn =
        buyButton(*face, {buttonFrames, buttonAt.x, buttonAt.y, card.item.price}, [=, this] { return buyBoost(boost); });
    if (getFreePurchaseId(kindOf(boost)) && !isWasted(card.item.itemId)) createFreeCard(boost, *face); // it waits for a VIP
    // It takes the very place of the buy button; setActive sees to it that the two don't show
    // together.
    card.activeBtn = face->group({.x = buttonAt.x, .y = buttonAt.y});
    card.activeBtn->image(art::shop["boost_active_icon"]);
    card.activeBtn->text("Active",
                         {.x = 32, .y = -4, .size = 48, .maxWidth = 180, .outline = ink::line, .outlineColor = ink::green});
}

void BoostShop::createFreeCard(size_t boost, Group& face) {
    Card& card = cards[boost];
    const Look& look = looks[boost];
    card.freeCard = face.group();
    if (look.hasFreeCard()) {
        drawFace(*card.freeCard, kindOf(boost) + "_free", look.freeTitle, 510, look.description);
        card.freeCard->text("Free", {.x = -30, .y = buttonAt.y - 4, .size = 54, .color = ink::green, .maxWidth = 180});
    }
    // Without a face of its own the free card is just this button, over the ordinary face.
    card.freeBuyBtn = freeButton(*card.freeCard, {buttonFrames, buttonAt.x, buttonAt.y, look.hasFreeCard() ? "Activate" : "Free"},
                                 kindOf(boost), [=, this] { return claimFree(boost); });
    if (look.hasFreeCard()) card.pulse.zoomInOut(card.freeBuyBtn);
}

void BoostShop::changeBoostTime() {
    for (size_t boost = 0; boost < cards.size(); ++boost) startBoostCountdown(boost);
}

void BoostShop::startBoostCountdown(size_t boost) {
    Card& card = cards[boost];
    // This is called again while a countdown may be running, so the old one is stopped before
    // anything else is decided.
    card.boosterTimer.cancel();
    if (showsVIP(boost)) return;
    if (secondsLeft(boost) <= 0) return endBoost(boost);

    // The removal goes before setActive, which hides the clock and both signs of the ordinary card
    // as long as there is a free card.
    card.freeCard->remove(); // it comes back at the next visit to the shop
    setActive(boost, true);
    card.timerText->set(clockTime(secondsLeft(boost)));
    card.boosterTimer = shop.scope.every(1s, [this, boost] {
        // Asked at each tick, as the player may become a VIP in the middle of a countdown.
        // showsVIP and endBoost both cancel this timer, so no tick follows them.
        if (showsVIP(boost)) return;
        if (secondsLeft(boost) <= 0) return endBoost(boost);
        cards[boost].timerText->set(clockTime(secondsLeft(boost)));
    });
}

bool BoostShop::showsVIP(size_t boost) {
    // The rules count boosts from 1 and the cards from 0. A false leaves the card untouched, so
    // the caller can go on with its countdown.
    if (!player().getVIP() || !rules::comesWithVip(static_cast<int>(boost) + 1)) return false;
    Card& card = cards[boost];
    card.boosterTimer.cancel();
    setActive(boost, true);
    card.timerText->set("VIP");
    card.timerText->setColor({1, 0, 0});
    return true;
}

// A free card stands in the place of all the rest.
void BoostShop::setActive(size_t boost, bool active) {
    Card& card = cards[boost];
    card.activeBtn->visible = active && !card.freeCard;
    card.clock->visible = !card.freeCard;
    // A boost that is off still shows no button when the shop doesn't sell the item at present.
    card.buyBtn->visible = !active && !card.freeCard && shopping().sells(card.item.itemId);
}

void BoostShop::endBoost(size_t boost) {
    cards[boost].boosterTimer.cancel();
    // The contains check keeps the assignment from adding an entry for a boost that never ran.
    // With the end at 0, secondsLeft stays below zero until a new end is written.
    if (Record& ends = player().getActiveBoostTime(); ends.contains(kindOf(boost))) ends[kindOf(boost)] = 0;
    cards[boost].timerText->set(clockTime(0));
    setActive(boost, false);
}

Task BoostShop::buyBoost(size_t boost) {
    // A copy, which the report and the rest of the coroutine can use however long the purchase
    // takes. The names told run from boostpack1 to boostpack4.
    const ShopItem item = cards[boost].item;
    const auto name = fmt::format("boostpack{}", boost + 1);
    item.tell(name);
    const auto report = [=](const Goods& answer) {
        item.tell(name + (answer ? "_success" : "_cancel"), static_cast<bool>(answer));
    };
    if (co_await buy({item.itemId, "boost_" + kindOf(boost)}, cards[boost].buyBtn, report))
        topMenu().celebrateBoost(kindOf(boost), shop.layer);
}

Task BoostShop::claimFree(size_t boost) {
    // Two items for the reports: a success is told with the priced one. A cancel is told with the
    // free one for boosts 0 and 1, and with the priced one for 2 and 3.
    const ShopItem priced = cards[boost].item.named(kindOf(boost)), free{"boost", kindOf(boost)};
    free.tell("free");
    const auto report = [=](const Goods& answer) {
        if (answer) priced.tell("free_success", true);
        else (boost < 2 ? free : priced).tell("free_cancel");
    };
    Card& card = cards[boost];
    // The button holds still while the claim is under way. After a failure it pulses again, if the
    // card has a free face, and the claim can be repeated.
    card.pulse.clear();
    if (!co_await claim(kindOf(boost), card.freeCard, card.freeBuyBtn, report)) {
        if (looks[boost].hasFreeCard()) card.pulse.zoomInOut(card.freeBuyBtn);
        co_return;
    }
    startBoostCountdown(boost);
    topMenu().celebrateBoost(kindOf(boost), shop.layer);
}
