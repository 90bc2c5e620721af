// The phone's own shop: sells goods for real money and sends a receipt for each purchase.
#pragma once
#include "base/record.h"
#include "base/task.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

struct StoreTransaction {
    enum State { purchased, restoreCompleted, cancelled, failed, refunded, revoked, consumed };
    State state = failed;
    std::string productIdentifier, receipt, signature;
};

class Store {
public:
    virtual ~Store() = default;

    // Everything that the shop reports comes through one listener. Its answer to this call has no transaction.
    using Listener = std::function<void(const std::optional<StoreTransaction>&)>;
    virtual void init(Listener listener) = 0;
    virtual bool isActive() const = 0;
    virtual bool canMakePurchases() const = 0;

    // A list of {productIdentifier, localizedPrice, priceAmountMicros}.
    virtual Later<Record> loadProducts(const std::vector<std::string>& ids) = 0;

    virtual void purchase(const std::string& id) = 0;  // one transaction follows, whatever the player does
    virtual void subscribe(const std::string& id) = 0; // the same for what is paid every month
    virtual void finishTransaction(const StoreTransaction& transaction) = 0;
    virtual void consumePurchase(const std::string& id) = 0; // used up: it can be bought again
    virtual void restore() = 0;                              // reports again what the player still owns, then "restore completed"
};
