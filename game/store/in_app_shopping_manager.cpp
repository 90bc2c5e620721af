/*
 * Takes a wish to buy through the phone's store and then through the game server, and answers the
 * caller with the goods. An Order lives in atStore or restoring until the store reports; paid then
 * parks the receipt with the connection and moves the order to unjudged, where it is found by its
 * receipt. verifyPurchase sends the receipt, granted books what the reply brings, and answerBuyer
 * tells the buyer. A receipt stays parked until the server has judged it, and is sent again at
 * each entry to the lobby. Goods that come after the buyer's answer are shown by showLate.
 */
#include "game/store/in_app_shopping_manager.h"

#include "base/log_channels.h"
#include "base/preferences.h"
#include "engine/engine.h"
#include "engine/phone.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/reconnect_ui.h"
#include "game/shell/firebase.h"
#include "game/shell/price_list.h"
#include "game/shell/system_event_handler.h"
#include "game/state/player.h"
#include "game/store/purchase_popup.h"
#include "game/store/worthwhile.h"
#include "game/top_bar/top_menu.h"

#include <algorithm>

namespace {
constexpr Millis longestVerification = 10s, longestRestore = 3s, longestAtStore = 120s;

Store& store() { return *engine().phone->store; }
Goods refusal() { return {Goods::refused, {{"success", false}}}; }

template <class List, class T> bool holds(const List& list, const T& value) {
    return std::find(std::begin(list), std::end(list), value) != std::end(list);
}

bool isEightCardTier(std::string_view product) { return product == "card8_1" || product == "card8_2" || product == "card8_3"; }

// Nothing for what can be bought again and again. What the server has told in no readable way may be the player's already.
std::optional<bool> isOwned(std::string_view product) {
    const Record& specials = player().getSpecials();
    const bool known = specials.is_object();
    // A readable record without the entry means not owned, while an entry that can't be read as a
    // flag counts as owned.
    if (product == "unlock_8_cards") return !known || (specials.contains("newCard") && flag(specials, "newCard", true));
    if (isEightCardTier(product)) { // until it is played
        // The last letter is the tier: card8_2 gives 2. A player who holds tier 3 therefore owns
        // tiers 1 and 2 as well.
        const int tier = product.back() - '0';
        return !known || (specials.contains("card") && whole(specials, "card", tier) >= tier);
    }
    if (product == "remove_ads" || product == "remove_ads_2021")
        return player().isPayer() || flag(player().getProfileData(), "isPurchased", true);
    if (isSubscription(product)) return player().getVIP();
    return {};
}

// A purchase belongs to the account that went to the till for it, whoever plays here when the store or the server answers. The
// store may do so after a restart.
constexpr auto atTheTill = "buyers"; // the group of preferences with that account's id, by product

void goToTheTill(const std::string& product) { engine().preferences->save(atTheTill, {{product, player().getLocalID()}}); }

Record leaveTheTill(const std::string& product) { // null when nobody here has gone there
    // Read first and then cleared, so each visit to the till names its buyer once.
    const Record buyer = engine().preferences->get(atTheTill, product);
    engine().preferences->save(atTheTill, {{product, nullptr}});
    return buyer;
}

// A receipt that names no buyer counts as belonging to whoever plays here.
bool isOurs(const Record& receipt) { return text(receipt, "buyer", player().getLocalID()) == player().getLocalID(); }

std::optional<Record> parkedReceipt(std::string_view product) {
    for (const auto& receipt : connection().getPurchases())
        if (text(receipt, "backupId") == product && isOurs(receipt)) return std::make_optional(receipt);
    return {};
}

std::vector<std::string> productsToDescribe() {
    auto products =
        splitString("test_buy test_buy5 tokens1 tokens2 tokens3 tokens4 tokens5 tokens6 tokens7 "
                    "cash1 cash2 cash3 cash4 cash5 cash6 cash7 cash8 pack00 pack01 pack2 pack3 pack11 pack12 pack13 pack14 "
                    "boost_daub_alert1 boost_double_xp1 boost_auto_bingo1 boost_auto_daub1 "
                    "daily_spin1 premium_spin_2 daily_spin_2 daily_tournament premium_spin "
                    "offer_token_1 offer_pack_1 offer_cash_1 card8_1 card8_2 card8_3 vip_premium remove_ads "
                    "k_misc_1 k_misc_6 k_misc_7 k_misc_8 k_misc_9", // the last five for the offer in the waiting room
                    " ");
    if (config.isIOS()) products.insert(products.end(), {"bundle01", "bundle02", "bundle03", "remove_ads_2021"});
    else products.insert(products.end(), {"bundle1", "bundle2", "bundle3"});
    return products;
}

// Their buyers celebrate in a way of their own.
constexpr std::string_view withoutPopup[]{"unlock_8_cards",   "remove_ads",   "remove_ads_2021", "test_buy2",
                                          "daily_tournament", "premium_spin", "premium_spin_2",  "daily_spin_2",
                                          "daily_spin1",      "card8_1",      "card8_2",         "card8_3"};

constexpr std::pair<const char*, int64_t Amounts::*> toldTotals[]{{"credits", &Amounts::tokens}, {"cash", &Amounts::cash}};

// The simulator has no store.
StoreTransaction cannedTransaction() {
    const auto product = text(engine().settings.other, "testProduct", "remove_ads");
    return {StoreTransaction::purchased, product, writeRecord({{"orderId", "simulator"}, {"productId", product}}), "simulator"};
}

// What a purchase grants beside balances and boosts.
void storeGrants(const std::string& product, const Record& reply) {
    auto& who = player();
    who.setIsPurchased(true);
    if (product == "unlock_8_cards") who.getSpecials()["newCard"] = true;
    if (isEightCardTier(product)) who.getSpecials()["card"] = product.back() - '0';
    if (const Record& sets = field(reply, "gameMode"); sets.is_array()) who.setGameMode(sets);
    // Potions are taken over only while an event is on, and the top bar is told at once so that it
    // shows them.
    if (const Record& potions = field(reply, "potionsArr"); potions.is_array() && !who.getEventName().empty()) {
        who.setPotionsDataArr(potions);
        topMenu().updateEventCallback();
    }
    if (isSubscription(product)) grantVIP();
}

// They tell the balances from before the purchase.
void logEvents(const InAppShoppingManager::Wish& wish, const Amounts& before) {
    // The optional fields are left out when they have no value, instead of being sent empty.
    auto& who = player();
    Record event{{"dayId", who.getNoOfGameDays()},
                 {"screen", who.getScreen()},
                 {"productId", wish.purchaseId},
                 {"click_type", wish.type},
                 {"purchase_pack", wish.purchaseType == "purchase" ? "popup" : wish.purchaseType}};
    if (!who.getDesignName().empty()) event["design"] = who.getDesignName();
    if (who.getABTesting() && !who.getUserType().empty()) event["userType"] = who.getUserType();
    logEvent("purchase_success", event);
    logEvent("purchase_successDetails", {{"dayId", who.getNoOfGameDays()},
                                         {"tokens", before.tokens},
                                         {"cash", before.cash},
                                         {"powerUps", before.powerUps},
                                         {"games_played", who.getGamesPlayed()},
                                         {"session_games", who.getSessionGamesPlayed()},
                                         {"productId", wish.purchaseId}});
    who.setDesignName();
}
} // namespace

void grantVIP() {
    // Restored subscriptions may come here again and again; just the first call changes anything
    // or asks for the power-ups.
    if (player().getVIP()) return;
    player().setVIP(true);
    if (!topMenu().isBuilt()) // restored at the start: there is no lobby yet that would ask
        connection().request("connector.entryHandler.premiumRewardPowerUp", {{"isVIP", true}},
                             [](const Record& reply) { player().setVIPPowerUps(field(reply, "mainPowerUps")); });
    topMenu().cbBtnVIPandMainMenu();
    topMenu().updateData();
}

InAppShoppingManager::InAppShoppingManager() : productName(productsToDescribe()) {
    if (!config.isSimulator()) initStore();
    // What is still parked from before, even from an earlier run of the game, is verified when the
    // lobby is joined.
    connection().addService({.ON_JOIN_LOBBY = scope.guard([this](const Record&) { settlePurchases(); })});
}

// ---- the phone's store

// One that doesn't start is inactive: the game goes on with its own prices, and each purchase tries again.
void InAppShoppingManager::initStore() {
    const auto listener = scope.guard([this](const std::optional<StoreTransaction>& transaction) {
        storeListener(transaction);
        // The exchange lets this happen at the first report only. The restore brings reports of
        // its own, which would otherwise start another one each time.
        if (!std::exchange(reported, true) && !config.isIOS()) store().restore(); // what was paid while the game ended
        if (!described) loadProducts();
    });
    try {
        store().init(listener);
    } catch (const std::exception& error) {
        logger.echo("WARNING : Lib could not be loaded : store", error.what());
    }
}

void InAppShoppingManager::updateProductDetails(const std::vector<std::string>& products) {
    for (const auto& product : products)
        if (!holds(productName, product)) productName.push_back(product);
    loadProducts();
}

void InAppShoppingManager::loadProducts() {
    const auto updateShop = scope.guard([this](const Record& products) {
        // Set when the list has arrived and not when it was asked for, so until then each report
        // from the store asks again.
        described = true;
        player().setShopDetails(pricesFromStore(products, config.isIOS()));
    });
    (config.isSimulator() ? atOnce(Record()) : store().loadProducts(productName)).then(updateShop);
}

bool InAppShoppingManager::sells(const std::string& product) const {
    if (isWasted(product)) return false;
    const auto owned = isOwned(product);
    // Goods that can be bought repeatedly are sold even while a receipt is parked. Something owned
    // once is refused as soon as it is owned or paid for, so that nobody pays twice while the
    // server is silent.
    return !owned || (!*owned && !parkedReceipt(product));
}

Later<Goods> InAppShoppingManager::purchase(Wish wish) {
    if (!sells(wish.purchaseId)) {
        // What can't be sold may have been paid for already. Then the store is left out and the
        // parked receipt goes to the server again, with this wish as the one that hears the
        // verdict.
        const auto receipt = parkedReceipt(wish.purchaseId);
        if (!receipt) return atOnce(refusal());
        const auto order = std::make_shared<Order>(Order{std::move(wish)});
        // Before the request, because verifyPurchase looks up the order and takes a receipt
        // without one for a purchase of an earlier game.
        expectVerdict(order, *receipt);
        verifyPurchase(*receipt);
        return order->answer;
    }
    // One buyer at the till at a time. An order whose wait has run out has its answer, so it no
    // longer blocks a new one, although it may still be in atStore.
    if ((atStore && !atStore->answer.ready()) || wish.purchaseId.empty() || wish.purchaseType.empty()) return atOnce(refusal());
    const auto order = std::make_shared<Order>(Order{std::move(wish)});
    const auto& product = order->wish.purchaseId;
    if (config.isSimulator()) {
        atStore = order;
        // The transaction names the product from the settings, and paid writes that name into the
        // wish, whatever was asked for.
        scope.after(3s, [this] { paid(std::exchange(atStore, nullptr), cannedTransaction()); });
        return order->answer;
    }
    if (!store().isActive()) initStore();
    if (!store().isActive() || !store().canMakePurchases()) return atOnce(refusal());

    atStore = order;
    // Noted before the store is called, as its answer may come after a restart, when this order is
    // gone.
    goToTheTill(product);
    config.classes.systemEventHandler->setAtStore(true);
    // Ends the caller's wait but leaves the order in atStore. If the payment comes after all, it
    // still finds its wish, and the goods are shown late. The weak pointer keeps this timer from
    // touching a newer order.
    scope.after(longestAtStore, [this, mine = std::weak_ptr(order)] {
        const auto waiting = mine.lock();
        if (!waiting || waiting != atStore) return;
        config.classes.systemEventHandler->setAtStore(false);
        waiting->answer.set({});
    });
    consume(product); // it may have been bought less than a second ago
    if (isSubscription(product) && !config.isIOS()) store().subscribe(product);
    else store().purchase(product);
    return order->answer;
}

Later<Goods> InAppShoppingManager::restore(Wish wish) {
    // One restore at a time. It ends when the wished product is reported, when the store has
    // completed the restore, or after three seconds, whichever is first.
    if (restoring || config.isSimulator()) return atOnce(refusal());
    const auto order = restoring = std::make_shared<Order>(Order{std::move(wish)});
    scope.after(longestRestore, [this, mine = std::weak_ptr(order)] {
        // The order is taken out before it is answered, so a product that the store reports later
        // is handled without one.
        if (restoring && restoring == mine.lock()) std::exchange(restoring, nullptr)->answer.set(refusal());
    });
    store().restore();
    return order->answer;
}

void InAppShoppingManager::storeListener(const std::optional<StoreTransaction>& transaction) {
    config.classes.systemEventHandler->setAtStore(false);
    const auto fail = [](SharedOrder& order) {
        if (const auto ended = std::exchange(order, nullptr)) ended->answer.set(refusal());
    };
    // A report without a transaction names no product, and ends the wait of whoever is at the
    // till.
    if (!transaction) return fail(atStore);
    const auto isFor = [&](const SharedOrder& order) {
        return order && order->wish.purchaseId == transaction->productIdentifier;
    };
    switch (transaction->state) {
    case StoreTransaction::purchased:
        // The till goes before the restore if both wish for the same product. A purchase that fits
        // neither is still parked and verified, with no one waiting for it.
        if (isFor(atStore)) paid(std::exchange(atStore, nullptr), *transaction);
        else if (isFor(restoring)) paid(std::exchange(restoring, nullptr), *transaction);
        else paid(nullptr, *transaction);
        break;
    case StoreTransaction::failed: // perhaps because the player still owns the product
        if (atStore) consumeSoon(atStore->wish);
        [[fallthrough]];
    case StoreTransaction::cancelled:
        // Nothing was paid, so the note of the buyer goes too. Otherwise it could name the wrong
        // account for a later receipt of this product.
        leaveTheTill(transaction->productIdentifier);
        fail(atStore);
        break;
    // A product that was found has emptied restoring by now, so an order that is still here wished
    // for something the store didn't bring.
    case StoreTransaction::restoreCompleted: fail(restoring); break;
    default: break;
    }
    store().finishTransaction(*transaction); // not before the receipt is parked
}

// Android sells a product again only when it has been used up.
void InAppShoppingManager::consumeSoon(const Wish& wish) {
    // Subscriptions aren't used up, and iOS needs no such step.
    if (config.isIOS() || wish.purchaseType == "subscription" || isSubscription(wish.purchaseId)) return;
    // Remembered apart from the timer, so that a new purchase within this second can do it first.
    unconsumed.insert(wish.purchaseId);
    scope.after(1s, [this, product = wish.purchaseId] { consume(product); });
}

void InAppShoppingManager::consume(const std::string& product) {
    // The erase succeeds once, so the timer and purchase don't both use up the same purchase.
    if (unconsumed.erase(product) > 0) store().consumePurchase(product);
}

// ---- the game server

// Without an order the game was closed while the player paid.
void InAppShoppingManager::paid(SharedOrder order, const StoreTransaction& transaction) {
    Record receipt{{"receipt", transaction.receipt},
                   {"pSpinCount", player().getPowerUpSpins()},
                   {"tierId", 1},
                   {"backupId", transaction.productIdentifier}};
    if (!config.isSimulator())
        receipt.update({{"store", config.isIOS() ? "ios" : "google"}, {"shop_offer", order ? order->wish.shop_offer : 0}});
    // Without a note the field stays out, and isOurs then takes the receipt for the present
    // player's.
    if (const Record buyer = leaveTheTill(transaction.productIdentifier); !buyer.is_null()) receipt["buyer"] = buyer;
    if (!transaction.signature.empty()) receipt["signature"] = transaction.signature;
    // The parked copy wins. It still names its buyer, whose note was cleared the first time, and
    // receipts are compared as a whole, so a differing copy would find neither its order nor its
    // request under way.
    for (const auto& parked : connection().getPurchases())
        if (text(parked, "receipt") == transaction.receipt) receipt = parked; // the store reports it a second time
    connection().addPurchase(receipt);
    if (order) order->wish.purchaseId = transaction.productIdentifier;
    consumeSoon(order ? order->wish : Wish{transaction.productIdentifier, ""});

    if (order) expectVerdict(order, receipt);
    // Before the profile is there the receipt just stays parked; settlePurchases sends it when the
    // lobby is joined.
    if (player().getProfileData().is_object()) verifyPurchase(receipt);
}

// Of all who ask for the same receipt, the last one hears the verdict.
void InAppShoppingManager::expectVerdict(const SharedOrder& order, const Record& receipt) {
    // The earlier order leaves the list before its verdict is set. answerBuyer then doesn't find
    // it there and keeps quiet about the connection, as the new order will tell the player.
    const auto earlier = orderOf(receipt);
    std::erase(unjudged, earlier);
    order->receipt = receipt;
    unjudged.push_back(order);
    scope.start(answerBuyer(order));
    if (earlier) earlier->verdict.set({});
}

void InAppShoppingManager::settlePurchases() {
    for (const auto& receipt : connection().getPurchases()) verifyPurchase(receipt);
}

// An order that has waited too long at the store still counts as unsettled, since its payment may
// yet come.
bool InAppShoppingManager::isSettled() const { return !atStore && connection().getPurchases().empty(); }

void InAppShoppingManager::verifyPurchase(const Record& receipt) {
    if (!receipt.is_object()) return forget(receipt);
    // Paying, joining the lobby and asking again can all lead here for the same receipt; one
    // request at a time is enough. The entry goes when the answer is in, whatever it says.
    if (holds(underWay, receipt)) return;
    underWay.push_back(receipt);
    Record sent = receipt;
    if (topMenu().isBuilt()) { // while the game starts it goes as it was parked
        // The count may have changed since the receipt was parked, so the present one is sent.
        sent["pSpinCount"] = player().getPowerUpSpins();
        sent.erase("backupId");
    }
    connection()
        .settleGoods("connector.entryHandler.verifyPurchase", GameNetworker::purchaseBody(sent),
                     scope.guard([this, receipt](const Record& reply) { granted(receipt, reply); }))
        .then(scope.guard([this, receipt, ofEarlierGame = !orderOf(receipt)](Goods goods) {
            std::erase(underWay, receipt);
            if (goods.outcome == Goods::unanswered) return; // the connection may be back in time
            // Looked up before forget, which takes the order off the list.
            const auto order = orderOf(receipt);
            // Goods or a plain success of false are a judgement, and the receipt can go. A failure
            // reply, or one without that field, leaves it parked for another try.
            const bool judged = goods || (!isFailure(goods.reply) && field(goods.reply, "success") == false);
            if (judged) forget(receipt);
            if (flag(goods.reply, "notAccepted")) reconnectUI().cantBuy();
            // No order recorded the balances before this purchase, so they are worked out: 500
            // tokens now with 200 in the gain means 300 before. This reads the gain, so it comes
            // before the goods are moved away.
            if (ofEarlierGame && !order && goods.gain)
                scope.start(showLate(std::make_shared<Order>(Order{.wish = {.purchaseId = text(receipt, "backupId")},
                                                                   .before = player().getBalances() - goods.gain.left()}),
                                     goods.reply));
            // An answer that judges nothing is passed on as none, so answerBuyer opens the window
            // about the connection.
            if (!judged) goods.outcome = Goods::unanswered;
            if (order) order->verdict.set(std::move(goods));
        }));
}

void InAppShoppingManager::granted(const Record& receipt, const Record& reply) {
    // The first answer removes the receipt, so a second one for the same purchase finds nothing
    // and grants nothing twice.
    if (!holds(connection().getPurchases(), receipt)) return; // a late answer and the one after it
    if (!isOurs(receipt)) { // the goods are another account's, or the entry tells that they have followed the player
        forget(receipt);
        return connection().enterAgain();
    }
    storeGrants(text(receipt, "backupId"), reply);
    const auto order = orderOf(receipt);
    // Say another order noted 100 tokens and this reply tells a total of 150. Its starting point
    // rises to 150, so its own window will count only what comes above that.
    for (const auto& other : unjudged) { // what this one has brought isn't told again as theirs
        if (other == order) continue;
        for (const auto& [name, held] : toldTotals)
            other->before.*held = std::max<int64_t>(other->before.*held, whole(reply, name));
        if (const Record& counts = field(reply, "powerUps"); counts.is_array())
            other->before.powerUps = std::max<int64_t>(other->before.powerUps, sumOf(counts));
    }
    if (order) logEvents(order->wish, order->before);
    // Only the receipt goes. The order must stay in unjudged, where the continuation in
    // verifyPurchase finds it and sets the verdict; forget would drop both.
    if (order && !order->answer.ready()) return connection().removePurchase(receipt); // the buyer hears of it in a moment
    forget(receipt);
    // From here on the buyer's answer is given or there is no buyer, so listeners are told and a
    // known order gets its late window.
    grantedLate.tell();
    if (order) scope.start(showLate(order, reply));
}

InAppShoppingManager::SharedOrder InAppShoppingManager::orderOf(const Record& receipt) const {
    // The whole receipt is the key, so a changed copy doesn't match. Null means that nobody waits
    // for this one.
    const auto found = std::find_if(unjudged.begin(), unjudged.end(), [&](auto& order) { return order->receipt == receipt; });
    return found == unjudged.end() ? nullptr : *found;
}

void InAppShoppingManager::forget(const Record& receipt) {
    connection().removePurchase(receipt);
    // An order already given its answer may remain listed until this, so that a late verdict can
    // still find its wish and balances.
    std::erase(unjudged, orderOf(receipt));
}

Task InAppShoppingManager::answerBuyer(SharedOrder order) {
    order->before = player().getBalances(); // a new connection may bring the new totals before the verdict does
    // Stops the wait, not the purchase: the order stays in unjudged and the receipt stays parked.
    // The timer holds the order weakly, so one that is done isn't kept alive for it.
    scope.after(longestVerification, [waiting = std::weak_ptr(order)] {
        if (const auto order = waiting.lock()) order->verdict.set({});
    });
    Goods goods = co_await order->verdict;
    const Wish& wish = order->wish;
    if (goods) playSound(sounds::BUTTON_PURCHASE);
    // A buyer who named a host that has since gone gets no window; one who named none gets it
    // without a host. The coroutine stays here until the window has been left.
    if (goods && !holds(withoutPopup, wish.purchaseId) && (!wish.host || *wish.host)) co_await show(order, goods.reply);
    if (goods.outcome == Goods::unanswered && holds(unjudged, order)) // else the player has asked again
        reconnectUI().create(true, goods.reply.is_null() ? "" : "Something went wrong");
    // Last of all, so the caller goes on after the windows, and granted can tell by the answer
    // whether the buyer is still waiting.
    order->answer.set(std::move(goods));
}

// The buyer may still be reading that the line was to blame, or be playing again.
Task InAppShoppingManager::showLate(SharedOrder order, Record reply) {
    // Totals that don't exceed the noted ones are left out: with 150 noted, a reply of 150 tells
    // nothing new, while 180 stays. If no words remain for the rest, no window opens.
    for (const auto& [name, held] : toldTotals)
        if (whole(reply, name) <= order->before.*held) reply.erase(name);
    if (!PurchasePopup::hasWordsFor(reply, order->wish.purchaseId)) co_return;
    while (!topMenu().isBuilt() || player().getInGame() || reconnectUI().isOpen()) co_await wait(500ms);
    co_await show(order, std::move(reply));
}

Task InAppShoppingManager::show(SharedOrder order, Record reply) {
    const Wish& wish = order->wish;
    // The reply lists the added power-ups by kind, and the popup gets their sum as one number: 2,
    // 0 and 3 become 5.
    if (const Record& added = field(reply, "mainPowerUps"); added.is_array()) reply["powerup"] = sumOf(added);
    co_await PurchasePopup::show(wish.host && *wish.host ? *wish.host : nullptr, reply, wish.purchaseId, order->before);
}
