#include "game/store/in_app_shopping_manager.h"

#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone.h"
#include "engine/preferences.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/shell/firebase.h"
#include "game/shell/system_event_handler.h"
#include "game/state/player.h"

namespace {
const Record failure{{"success", false}};
Store& store() { return *engine().phone->store; }
} // namespace

InAppShoppingManager::InAppShoppingManager() {
    const auto listener = scope.guard([this](const std::optional<StoreTransaction>& transaction) {
        if (transaction) storeListener(*transaction);
    });
    store().init(listener);
    if (config.classes.gameNetworker)
        connection().addService({.ON_JOIN_LOBBY = scope.guard([this](const Record&) {
            for (const auto& order : std::vector(unjudged)) verifyPurchase(order);
        })});
}

Later<Record> InAppShoppingManager::purchase(Wish wish) {
    // The store's sheet covers the game like another app would: the screen under it isn't left.
    if (config.classes.systemEventHandler) config.classes.systemEventHandler->setPause({});
    const auto order = std::make_shared<Order>(Order{.wish = std::move(wish)});
    if (atStore || !store().isActive() || !store().canMakePurchases() || order->wish.purchaseId.empty()) {
        order->told.set(failure);
        return order->told;
    }
    atStore = order;
    if (order->wish.purchaseId.starts_with("vip") && !config.isIOS()) store().subscribe(order->wish.purchaseId);
    else store().purchase(order->wish.purchaseId);
    return order->told;
}

void InAppShoppingManager::storeListener(const StoreTransaction& transaction) {
    store().finishTransaction(transaction);
    auto order = std::exchange(atStore, nullptr);
    if (transaction.state != StoreTransaction::purchased) {
        if (order) order->told.set(failure);
        return;
    }
    // Without a wish of this run the game was closed while the player paid.
    if (!order) order = std::make_shared<Order>(Order{.wish = {.purchaseId = transaction.productIdentifier}});
    const bool ios = config.isIOS();
    if (!ios && order->wish.purchaseType != "subscription")
        scope.after(1s, [id = order->wish.purchaseId] { store().consumePurchase(id); });
    order->receipt = {{"receipt", transaction.receipt},
                      {"signature", transaction.signature},
                      {"store", ios ? "ios" : "google"},
                      {"shop_offer", order->wish.shop_offer},
                      {"pSpinCount", asWhole(engine().preferences->get("pSpinCount"), 3)},
                      {"tierId", 1}};
    unjudged.push_back(order);
    connection().addPurchase(order->receipt);
    verifyPurchase(order);
}

void InAppShoppingManager::verifyPurchase(SharedOrder order) {
    connection().verifyPurchase(order->receipt, scope.guard([this, order](const Record& reply) {
        if (field(reply, "success").is_boolean()) verified(order, reply); // anything else is no judgement
    }));
}

void InAppShoppingManager::verified(const SharedOrder& order, const Record& reply) {
    if (std::erase(unjudged, order) == 0) return; // asked twice
    connection().removePurchase(order->receipt);
    if (!flag(reply, "success")) return order->told.set(failure);
    player().setIsPurchased(true);
    playSound(sounds::BUTTON_PURCHASE);
    logEvents(*order);
    player().setDesignName();
    order->told.set(reply);
}

void InAppShoppingManager::logEvents(const Order& order) {
    const auto& wish = order.wish;
    auto& who = player();
    Record event{
        {"dayId", who.getNoOfGameDays()}, {"screen", who.getScreen()}, {"productId", wish.purchaseId}, {"click_type", wish.type}};
    if (!who.getDesignName().empty()) event["design"] = who.getDesignName();
    if (!wish.purchaseType.empty()) event["purchase_pack"] = wish.purchaseType == "purchase" ? "popup" : wish.purchaseType;
    if (who.getABTesting() && !who.getUserType().empty()) event["userType"] = who.getUserType();
    logEvent("purchase_success", event);
    logEvent("purchase_successDetails", {{"dayId", who.getNoOfGameDays()},
                                         {"tokens", who.getCredits().value_or(0)},
                                         {"cash", who.getCash().value_or(0)},
                                         {"powerUps", who.getPowerUpsCount()},
                                         {"games_played", who.getGamesPlayed()},
                                         {"session_games", who.getSessionGamesPlayed()},
                                         {"productId", wish.purchaseId}});
}
