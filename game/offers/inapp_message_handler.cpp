/*
 * Turns an action and its key, from a remote message or from an offer's picture, into a purchase,
 * a shop tab or a sign-in window. The constructor hooks into config.onInAppMessage; what arrives
 * before the top menu is built is stored, and carryOutWaiting runs it later. handle starts the
 * work and returns at once with an answer that is set when the work is done, while carryOut is the
 * way in for callers that need no answer.
 */
#include "game/offers/inapp_message_handler.h"

#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/offers/offer_popup.h"
#include "game/sign_in/login_popup.h"
#include "game/state/player.h"
#include "game/store/in_app_shopping_manager.h"
#include "game/top_bar/reward_update_ui.h"
#include "game/top_bar/top_menu.h"

namespace {
constexpr Millis longestCountUp = 4s, withoutGoods = 5s;

Later<Goods> buy(const std::string& product) {
    return shopping().purchase({.purchaseId = product, .purchaseType = "purchase", .type = "popup"});
}
} // namespace

InappMessageHandler::InappMessageHandler() {
    config.onInAppMessage = scope.guard([this](const std::string& type, const std::string& extra) {
        if (topMenu().isBuilt()) carryOut(type, extra);
        else waiting = {type, extra};
    });
}

bool InappMessageHandler::carryOutWaiting() {
    if (!waiting) return false;
    // The message is taken out of its place before it is carried out, so it runs once, and a newer
    // one that arrives meanwhile is not wiped.
    const auto [action, key] = *std::exchange(waiting, {});
    carryOut(action, key);
    return true;
}

void InappMessageHandler::carryOut(const std::string& action, const std::string& key) {
    if (action == "shop") topMenu().openParticularShop(key); // which makes its own offer when it closes
    else handle(action, key);
}

Later<ActionAnswer> InappMessageHandler::handle(const std::string& action, const std::string& key) {
    // The copies that go to the coroutines and to the lambda share their state with the one
    // returned, so setting any of them answers the caller.
    Later<ActionAnswer> answer;
    if (action == "purchase") scope.start(purchase(key, answer));
    else if (action == "multipur") scope.start(multiPurchase(key, answer));
    else if (action == "shop") topMenu().openParticularShop(key, scope.guard([answer] { answer.set({.close = true}); }));
    else if (action == "register") scope.start(signIn(answer));
    return answer;
}

Task InappMessageHandler::purchase(std::string product, Later<ActionAnswer> answer) {
    std::optional<Spinner> spinner(std::in_place, Ref<Group>(), screen().middle());
    const Goods goods = co_await buy(product);
    if (goods) {
        constexpr std::pair<const char*, Grant> fields[]{
            {"credits", Grant::token}, {"cash", Grant::cash}, {"powerUps", Grant::pack}, {"bArr", Grant::boost}};
        std::vector<Later<>> steps; // side by side
        for (const auto& step : fields)
            if (goods.reply.contains(step.first)) steps.push_back(completePurchase(step.second, goods));
        // All steps are already running here, so awaiting them in turn lasts only as long as the
        // slowest: tokens and cash together take at most four seconds, not eight.
        for (const auto& step : steps) co_await step;
        if (steps.empty()) co_await wait(withoutGoods);
    }
    spinner.reset();
    answer.set({.ok = bool(goods)});
}

Task InappMessageHandler::multiPurchase(std::string product, Later<ActionAnswer> answer) {
    if (co_await buy(product)) topMenu().updateData();
    answer.set();
}

Task InappMessageHandler::signIn(Later<ActionAnswer> answer) {
    // A sign-in window that still stands keeps a second one from opening. The answer is set below
    // in either case, so the caller is not left waiting.
    if (topMenu().isBuilt() && !signInWindow && connection().isGuest() != false) {
        signInWindow = stage().group(); // above the offer
        goesWithScene(signInWindow);
        co_await loginPopUp(signInWindow);
        signInWindow->remove();
    }
    answer.set();
}

// ---- what a purchase has brought

Later<> InappMessageHandler::completePurchase(Grant kind, const Goods& goods) {
    switch (kind) {
    case Grant::token: return countUp(Balance::tokens, goods.gain);
    case Grant::cash: return countUp(Balance::cash, goods.gain);
    case Grant::pack: return goods.reply.contains("mainPowerUps") ? countUp(Balance::powerUps, goods.gain) : atOnce();
    case Grant::boost:
        for (const auto boost : {"daub_alert", "auto_daub", "double_xp", "auto_bingo"})
            if (goods && field(field(goods.reply, "bArr"), boost).contains("timer")) boosterAnimation(boost);
        break;
    case Grant::vip: grantVIP(); break;
    }
    return atOnce();
}

Later<> InappMessageHandler::countUp(Balance balance, const Gain& gain) {
    Later<> done;
    // The timer and the animation set the same done, so the caller goes on after four seconds even
    // if the animation has not ended or, with a gain of 0 tokens, has never begun.
    scope.after(longestCountUp, [done] { done.set(); });
    if (gain[balance] > 0 || balance == Balance::powerUps)
        RewardUpdateUI().update(balance, gain).then(scope.guard([done] {
            topMenu().updateData();
            done.set();
        }));
    return done;
}

void InappMessageHandler::boosterAnimation(std::string_view boost) {
    if (std::ranges::find(rules::boosts, boost) == rules::boosts.end()) return;
    if (boost == "daub_alert") topMenu().hideBoostLight(boost);
    // exchange gives back the old flag and sets it in one go, so of several boosts in one purchase
    // at most the first can flash.
    if (!std::exchange(boostAnimated, true) && topMenu().isVisible()) topMenu().flashBoostLight(boost);
}
