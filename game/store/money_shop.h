// The shop's tabs for tokens and for cash: four packs side by side, and a free one over the first while an offer has left one.
#pragma once
#include "game/kit/pulse.h"
#include "game/store/shop_tab.h"

class MoneyShop : public ShopTab {
public:
    void updateUIData() override {} // nothing on its cards changes

protected:
    struct Pack {
        const char *product, *placeholder;
    };
    MoneyShop(Popup& shop, std::string kind) : ShopTab(shop), kind(std::move(kind)) {}
    void createPacks(std::string_view title, float titleFactor, std::string_view buttonFrames, const std::array<Pack, 4>& packs);
    Ref<Group> createCard(size_t pack, std::string_view frame, const std::string& title, float titleFactor, int amount);
    void offerFree(const Ref<Group>& freeCard, float wordSize, const ShopItem& item);
    std::string packName(size_t pack) const { return fmt::format("{}pack{}", kind, pack + 1); } // of its frame and its events

    const std::string kind; // "token" or "cash"
    std::array<Ref<NewButton>, 4> buyBtn;
    std::array<Ref<>, 4> badges; // of the event: what is bought brings potions, too
    Ref<NewButton> freeBuyBtn;
    Pulse pulse;

private:
    virtual Task buyPack(size_t pack, ShopItem item) = 0;
    Task claimFree(Ref<Group> freeCard, ShopItem item);
};

class TokenShop : public MoneyShop {
public:
    explicit TokenShop(Popup& shop);

private:
    Task buyPack(size_t pack, ShopItem item) override;
};

class CashShop : public MoneyShop {
public:
    explicit CashShop(Popup& shop);

private:
    Task buyPack(size_t pack, ShopItem item) override;
};
