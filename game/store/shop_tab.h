// What the shop's four tabs share: prices, buy buttons, and the way of a purchase and of a free claim.
#pragma once
#include "game/kit/new_button.h"
#include "game/kit/popup.h"
#include "game/store/in_app_shopping_manager.h"

// A product on a tab. It holds nothing of the screen: its events are also told when the shop has closed before the answer.
struct ShopItem {
    std::string itemType, itemId;
    Record value = 0; // the price text that shows; 100 for a product that the price list lacks
    std::string price = {};

    static ShopItem priced(std::string itemType, std::string productId, std::string placeholder);
    ShopItem named(std::string otherId) const { return {itemType, std::move(otherId), value}; }
    void tell(const std::string& event, bool success = false) const;
    void tellAfter(Millis delay, const std::string& event, bool success) const;
};

class ShopTab {
public:
    static constexpr float middleY = 76; // of the content panel, in the window
    virtual ~ShopTab() = default;
    virtual void updateUIData() = 0; // the tab shows again

    const Ref<Group> view; // its origin is the middle of the content panel

protected:
    explicit ShopTab(Popup& shop) : view(shop.view->group({.y = middleY})), shop(shop) {}

    static float columnX(size_t pack) { return (static_cast<float>(pack) - 1.5f) * 422; } // of four packs side by side
    static Ref<> eventBadge(Group& card, size_t pack, Point at);                          // while an event runs
    static void standInFor(const Ref<>& paid, Group& freeCard); // what belongs to the sale shows again when the card has gone

    struct BuyButton {
        std::string_view frames; // without "_up" and "_down"
        float x = 0, y = 0;
        std::string words;
        float size = 55;
    };
    Ref<NewButton> buyButton(Group& card, const BuyButton& look, std::function<Task()> story);
    Ref<NewButton> freeButton(Group& card, const BuyButton& look, const std::string& kind, std::function<Task()> story);

    // Both rest all buy buttons and turn the spinner over the one that was pressed, until the answer. The report hears the answer
    // also when the shop has gone by then, and nothing when there is none.
    using Report = std::function<void(const Goods&)>;
    Async<Goods> buy(InAppShoppingManager::Wish wish, Ref<> pressed, Report report, std::string spinner = "progress");
    Async<Goods> claim(std::string kind, Ref<Group> freeCard, Ref<> pressed, Report report); // granted, the card goes

    Popup& shop;

private:
    Task countToFree(Ref<NewButton> button, BuyButton look, std::string kind);
    Async<Goods> waitFor(Later<Goods> answer, Ref<> pressed, Report report, std::string spinner);
    std::vector<Ref<NewButton>> buttons;
};
