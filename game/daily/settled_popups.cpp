/*
 * Shows windows for amounts that the player's state already reports, and starts the free round if
 * one is waiting. The refund and referral windows differ only in their words and balance; both
 * return at once when the amount is not positive, and otherwise pass their popup to accept. That
 * holds the amount back from the counters, waits for the press and lets the reward fly.
 */
#include "game/daily/settled_popups.h"

#include "game/daily/reward_popup.h"
#include "game/kit/busy.h"
#include "game/kit/fitted_text.h"
#include "game/kit/game_logs.h"
#include "game/kit/reconnect_ui.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
// The panel's picture lies to the left of the amount.
Task accept(RewardPopup& popup, std::string event, std::string_view caption, Balance balance, int amount) {
    constexpr float x = 250;
    logEvent(event + "_screen", player().commonEventParams());
    // Never holds back more than the counter shows: with 50 to give and 30 shown, 30 is held. The
    // card and the log below still name the full 50.
    const Gain gain = player().holdBack(Amounts::of(balance, std::min<int64_t>(amount, player().getShown(balance))));
    fitted(*popup.view, caption, {.x = x, .y = -72, .size = 48, .color = ink::blue, .maxWidth = 370});
    popup.addCard(balance, amount, {x, 108});
    popup.addButton({.up = art::dailyPayout["acceptup"],
                     .down = art::dailyPayout["acceptdown"],
                     .txt = {.text = "ACCEPT", .outlineColor = ink::green}});
    co_await popup.pressed;

    // Taken anew after the press, so the parameters are those of this moment and not of the first
    // event.
    Record collected = player().commonEventParams();
    collected["tokenReceived"] = amount;
    logEvent(event + "_collected", collected);
    if (balance == Balance::tokens) config.classes.gameLog->logRefund(amount);
    const Busy busy(*popup.view, {popup.button->x, popup.button->y}); // goes with the window
    co_await popup.payOut(gain);
    // payOut has already asked the window to close; the caller's coroutine goes on a second later.
    co_await wait(1s);
}
} // namespace

Task createRefundTab(Ref<Group> host) {
    const int tokens = player().getRefunds();
    if (tokens <= 0) co_return;
    RewardPopup popup(host, art::dailyPayout["refundpopup"], "Your Lost Tokens");
    popup.line("Looks like you had trouble while playing the game.", -222);
    popup.line("So we refund you the tokens you used to play that game.", -166);
    co_await accept(popup, "refund", "Refund", Balance::tokens, tokens);
}

bool tellOfFreeGame() {
    // Both are needed: a missed game on record, and at least one card still among the specials.
    const bool isFree = player().getMissedGame() && whole(player().getSpecials(), "card") > 0; // else it was played meanwhile
    if (isFree) reconnectUI().reconnectEightCardUI();
    return isFree;
}

Task createReferReward(Ref<Group> host, Referral who) {
    // The same window serves both sides of an invite; only the source of the amount and the thanks
    // depend on who.
    const int powerUps = who == Referral::invitee ? player().getInviteReward() : player().getInviteGiven();
    if (powerUps <= 0) co_return;
    RewardPopup popup(host, art::dailyPayout["referralbonus"], "Refer a friend Bonus");
    fitted(*popup.view,
           who == Referral::invitee
               ? "Thank you for accepting your friend's invite. Here's our reward for both of you."
               : "One of your friends downloaded the game from your invite. Here are bonus tokens we Promised.",
           {.y = -196, .size = 42, .color = ink::brown, .width = popup.panel->width - 200});
    co_await accept(popup, "refer_reward", "Referral Bonus", Balance::powerUps, powerUps);
}
