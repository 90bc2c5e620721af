// "Ultra Combo": several discounted products below each other, chosen by the place where it opens. The remote record
// customPurchase may replace each of its lists. No screen opens it at present.
#pragma once
#include "game/offers/offer_popup.h"

class CustomPopup : OfferPopup {
public:
    static Task show(Ref<Group> host, std::string placement); // over the card selection it shows nothing

private:
    CustomPopup(Ref<Group> host, const Record& tabs);
    float createCustomPurchaseTab(Group& list, const Record& tab, float top); // returns its lower edge
    Task buy(Ref<Group> button, std::string product);
};
