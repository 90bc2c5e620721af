// The shop's tab for the four boosts of an hour. A card sells its boost while that is off, and counts down while it runs.
#pragma once
#include "game/kit/pulse.h"
#include "game/store/shop_tab.h"

class BoostShop : public ShopTab {
public:
    explicit BoostShop(Popup& shop);
    void updateUIData() override { changeBoostTime(); }

private:
    struct Card {
        ShopItem item;
        Ref<NewButton> buyBtn, freeBuyBtn;
        Ref<Group> activeBtn, clock, freeCard;
        Ref<Text> timerText;
        Timer boosterTimer;
        Pulse pulse;
    };
    void createCard(size_t boost);
    void createFreeCard(size_t boost, Group& card);
    void changeBoostTime();
    void startBoostCountdown(size_t boost);
    bool showsVIP(size_t boost); // true: the boost is a VIP's for good, and its card says so now
    void setActive(size_t boost, bool active);
    void endBoost(size_t boost);
    Task buyBoost(size_t boost);
    Task claimFree(size_t boost);

    std::array<Card, 4> cards; // in the order of rules::boosts
};
