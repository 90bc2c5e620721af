// "Purchase Complete": what a verified purchase has added.
#pragma once
#include "base/record.h"
#include "game/state/gain.h"
#include "game/store/goods_popup.h"

class PurchasePopup : public GoodsPopup {
public:
    // The reply tells totals; before is what the player held when paying.
    static Task show(Ref<Group> host, Record reply, std::string productId, Amounts before);
    // Purchases that have followed the player into this account: the amounts that they have added, and "products" beside them.
    static Task showEarlier(Ref<Group> host, Record goods);
    static bool hasWordsFor(const Record& reply, const std::string& productId); // else it would stand there empty

private:
    PurchasePopup(const Ref<Group>& host, const Record& reply, const std::string& productId, const Amounts& before,
                  std::string_view title = "Purchase Complete");
    void createPotionsUI(const Record& reply, float y);
};

bool isSubscription(std::string_view product); // of the VIPs
