// The shop, on a tab: "token", "cash", "power", "boost" or the name of a boost. The top bar opens it.
#pragma once
#include "game/kit/popup.h"

#include <array>

class ShopTab;

class ShopUI : public Popup {
public:
    static Task show(Ref<Group> host, std::string tab); // under any other name no tab is selected
    ~ShopUI() override;

private:
    enum Kind { token, cash, power, boost };
    explicit ShopUI(const Ref<Group>& host);
    void openShopUI(std::string_view name);
    void select(Kind kind);

    struct Tab {
        Ref<Group> off, on;
        std::unique_ptr<ShopTab> content; // from its first visit on
    };
    std::array<Tab, 4> tabs;
};
