// The shop's tab for power-ups: four packs over the player's counts of the ten kinds. In the weeks of the special offer the packs
// look different, and a clock counts down to Sunday.
#pragma once
#include "game/store/shop_tab.h"
#include "rules/power_ups.h"

class PowerShop : public ShopTab {
public:
    explicit PowerShop(Popup& shop);
    void updateUIData() override;

private:
    void createPack(size_t pack);
    void createBottomArea();
    Task startWeekTimer();
    Task buyPack(size_t pack, ShopItem item);
    Task claimFree(Ref<Group> freeCard, Ref<> pressed, ShopItem firstPack);
    Task grantPowerUps(Goods goods, size_t pack);

    const bool special_shop;
    std::array<Ref<NewButton>, 4> buyBtn;
    std::array<Ref<Text>, rules::powerUpCount> counters;
    bool countersWait = false; // for the icons of what is being bought
};
