/*
 * Works out whether the player may play eight cards and whether the next eight are free, and sells
 * the unlocking. today() reads the player's data afresh at each call, and useUp() takes a free
 * game away again. The offer goes through two popups in turn: the first explains and starts the
 * purchase in buy(), the second comes from congratulate(). unlocked is called as soon as the
 * second one stands, done only when its button is pressed.
 */
#include "game/round/eight_cards.h"

#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "rules/card_prices.h"

namespace {
constexpr auto product = "unlock_8_cards";
void log(const char* event) { logEvent(event, {{"dayId", player().getNoOfGameDays()}}); }
constexpr Color gold = rgb(0xFFD94A);
// No price while the server still has to judge the receipt: nothing is charged again.
const char* unlockWords() { return shopping().sells(product) ? "$7.99" : "Unlock"; }
Caption label(const char* words) { return {.text = words, .size = 56, .outline = ink::line, .outlineColor = ink::green}; }
} // namespace

int EightCards::level() { return player().getEightCardLevel().value_or(farLevel); }

EightCards EightCards::today() {
    const auto& specials = player().getSpecials();
    const int bought = whole(specials, "card"); // a tier whose next eight cards are paid
    EightCards now;
    // A VIP has the free game as long as the day of the last one differs from the server's day, so
    // it comes back when that day changes.
    now.vipGame = player().getVIP() && player().getLastFreeCards() != player().getServerDay();
    now.freeGame = now.vipGame || bought > 0;
    // A free game opens the eight cards by itself. A VIP at level 20, with the bar at 50, has them
    // open until today's game is used; after that it takes the level or the newCard entry.
    now.open = now.freeGame || player().getCurrentLevel() >= level() || flag(specials, "newCard");
    now.tier = rules::toTier(bought);
    return now;
}

// As the server does it: a bought game goes before that of a VIP.
void EightCards::useUp(size_t cards) {
    // Other numbers of cards leave the free games alone. Of two free games only one goes: with a
    // bought one and a VIP's, the VIP's is still there for the next eight.
    if (cards != 8) return;
    if (auto& specials = player().getSpecials(); whole(specials, "card") > 0) specials.erase("card");
    else if (player().getVIP()) player().setLastFreeCards();
}

EightCardOffer::EightCardOffer(Ref<Group> host, std::function<void()> unlocked, std::function<void()> done)
    : host(std::move(host)), unlocked(std::move(unlocked)), done(std::move(done)) {
    log("e8popup");
    open();
    line("UNLOCKS 8 CARDS", 10, 60, gold);
    const auto condition =
        fmt::format("{} {}{}", translated("Unlock 8 cards at lvl"), EightCards::level(), translated(" or click button to"));
    popup->view->text(condition, {.y = 85, .size = 36, .maxWidth = 860, .translate = false, .outline = ink::line});
    line("unlock it right now!", 130, 36);
    newButton(
        *popup->view,
        {.up = art::cardSelection["closeup"], .down = art::cardSelection["closedown"], .x = 465, .y = -315, .onRelease = [this] {
             popup->close();
         }});
    unlock = newButton(*popup->view, {.up = art::cardSelection["unlockup"],
                                      .down = art::cardSelection["unlockdown"],
                                      .y = 235,
                                      .onRelease = [this] { buy(); },
                                      .txt = label(unlockWords())});
}

// Both popups begin here. The earlier one is closed before it is replaced, so the offer never
// holds two.
void EightCardOffer::open() {
    if (popup) popup->close();
    popup = Popup::open({.panel = art::cardSelection["8cardsunlock"], .veil = 0.6f, .parent = host});
    popup->view->text("8", {.y = -155, .size = 80, .translate = false, .outline = ink::line});
    popup->view->text("Cards", {.y = -105, .size = 34, .maxWidth = 115, .outline = ink::line});
}

Ref<Text> EightCardOffer::line(const char* words, float y, float size, Color color) {
    return popup->view->text(words, {.y = y, .size = size, .color = color, .maxWidth = 860, .outline = ink::line});
}

void EightCardOffer::buy() {
    // Only a failed purchase resets this. After a success it stays set, so isUnderWay() holds
    // until the congratulations are closed.
    underWay = true;
    unlock->setEnabled(false);
    const auto ring = Animation::create({.skeleton = "progresscirlce", .parent = popup->view, .y = 235});
    ring->playWithDelay("progress", 30ms, {.loop = true});
    ring->destroyInTime();
    // This part touches the ring and the button and so belongs to the scope of the popup. The
    // logging below stays outside it and does not depend on the popup.
    auto answered = popup->scope.guard([this, ring](bool bought) {
        ring->destroy();
        if (bought) return congratulate();
        underWay = false;
        unlock->setLabel(translated(unlockWords()));
        unlock->setEnabled(true);
    });
    shopping()
        .purchase({.purchaseId = product, .purchaseType = "8card", .type = "8card"})
        .then([answered](const Goods& goods) mutable { // the player may have closed the offer meanwhile
            // What an earlier payment has unlocked after all is refused.
            const bool bought = goods || EightCards::today().open;
            // An outcome that is neither a purchase nor a refusal leaves no log entry, but the
            // button still comes back.
            if (bought || goods.outcome == Goods::refused) log(bought ? "card8_Succes" : "card8_unSucces");
            answered(bought);
        });
}

void EightCardOffer::congratulate() {
    log("e8congPopup");
    open();
    line("Congratulations!", 30, 64, gold);
    line("You Unlocked 8 Cards!", 110, 50);
    newButton(*popup->view, {.up = art::cardSelection["unlockup"],
                             .down = art::cardSelection["unlockdown"],
                             .y = 235,
                             .onRelease =
                                 [this] {
                                     popup->close();
                                     // The function is moved to a local because the call may
                                     // destroy this offer, and a member would then be destroyed
                                     // while it runs.
                                     const auto listener = std::move(done); // it ends this offer
                                     listener();
                                 },
                             .txt = label("OKAY")});
    unlocked();
}
