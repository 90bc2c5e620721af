// Sells for real money: the phone's store takes the payment, the game server checks the receipt and adds the goods.
//
//   const Goods goods = co_await shopping().purchase({.purchaseId = "tokens1", .purchaseType = "tokenpack1"});
//   if (goods) co_await topMenu().rewardCollection(goods.gain);
//
// What was paid is never lost: a receipt is parked on the device until the server has judged it, and all that it grants is stored
// here, whether the buyer still waits or not. Buyers only show it.
#pragma once
#include "base/signal.h"
#include "engine/display.h"
#include "engine/phone/store.h"
#include "game/connection/goods.h"
#include "game/shell/config.h"

#include <memory>
#include <set>
#include <string>

class InAppShoppingManager {
public:
    InAppShoppingManager();

    struct Wish {
        std::string purchaseId;    // the store's product
        std::string purchaseType;  // what events call it
        std::string type = "shop"; // where the player pressed
        int shop_offer = 0;
        std::optional<Ref<Group>> host = {}; // "Purchase Complete" stands in it and goes with it; none: above everything
    };
    // Both are answered once. Granted: when the player has left "Purchase Complete", if the product has one. Refused: nothing was
    // bought. Unanswered: it is paid, but the server hasn't judged it within ten seconds; the player reads why, and hears of the
    // goods when they come with a later connection, also after a restart.
    // Or the phone's store has been silent for two minutes; what it sells after all is granted then.
    // What can be owned once is paid once: while the server hasn't judged its receipt, a further purchase only asks for the
    // verdict; what the player owns is refused.
    Later<Goods> purchase(Wish wish);
    Later<Goods> restore(Wish wish);              // what the player has bought before and still owns
    bool sells(const std::string& product) const; // no: it is paid already, or would bring nothing

    void settlePurchases(); // sends the parked receipts, after every entry
    bool isSettled() const; // no purchase is on its way that the server may still hear of
    Signal grantedLate;     // a purchase whose buyer no longer waits

    void updateProductDetails(const std::vector<std::string>& products); // more to ask the price of
    void loadProducts();                                                 // the store's prices become the player's price list

private:
    struct Order {
        Wish wish;
        Later<Goods> answer = {}, verdict = {}; // to who buys, and of the server
        Record receipt = {};                    // as it is parked
        Amounts before = {};                    // what the player held when paying
    };
    using SharedOrder = std::shared_ptr<Order>;
    void initStore();
    void storeListener(const std::optional<StoreTransaction>& transaction);
    void paid(SharedOrder order, const StoreTransaction& transaction);
    void consume(const std::string& product);
    void consumeSoon(const Wish& wish);
    void expectVerdict(const SharedOrder& order, const Record& receipt);
    void verifyPurchase(const Record& receipt);
    void granted(const Record& receipt, const Record& reply);
    SharedOrder orderOf(const Record& receipt) const;
    void forget(const Record& receipt);
    Task answerBuyer(SharedOrder order);
    Task showLate(SharedOrder order, Record reply);
    Task show(SharedOrder order, Record reply); // "Purchase Complete"

    std::vector<std::string> productName;
    bool reported = false, described = false; // the store has said a word; and its prices
    SharedOrder atStore, restoring;           // the player stands at the phone's till
    std::vector<SharedOrder> unjudged;        // paid in this run
    std::vector<Record> underWay;             // receipts that the server has been asked about
    std::set<std::string> unconsumed;
    Scope scope;
};

inline InAppShoppingManager& shopping() { return *config.libs.inAppPurchase; }

void grantVIP(); // the player is one from now on, and lobby and top bar know it
