// Sells for real money: the phone's store takes the payment, the game server checks the receipt and adds the goods.
//
//   const auto result = co_await config.libs.inAppPurchase->purchase({.purchaseId = "unlock_8_cards", .purchaseType = "8card"});
//   if (flag(result, "success")) ...
//
// What was paid is never lost: a receipt is kept on the device until the server has judged it.
#pragma once
#include "engine/phone/store.h"
#include "engine/task.h"

#include <memory>
#include <string>

class InAppShoppingManager {
public:
    InAppShoppingManager();

    struct Wish {
        std::string purchaseId;    // the store's product
        std::string purchaseType;  // what events call it
        std::string type = "shop"; // where the player pressed
        int shop_offer = 0;
    };
    // Answered once: with the server's reply, or with {success: false}. While there is no connection, the answer waits for it.
    Later<Record> purchase(Wish wish);

private:
    struct Order {
        Wish wish;
        Later<Record> told;
        Record receipt = {}; // as the server is asked to check it
    };
    using SharedOrder = std::shared_ptr<Order>;
    void storeListener(const StoreTransaction& transaction);
    void verifyPurchase(SharedOrder order);
    void verified(const SharedOrder& order, const Record& reply);
    static void logEvents(const Order& order);

    SharedOrder atStore;               // the player stands at the phone's till
    std::vector<SharedOrder> unjudged; // paid; the server hasn't said a word yet
    Scope scope;
};
