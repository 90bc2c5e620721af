/*
 * Builds the shop's window with its row of tabs and switches between their contents. Opening maps
 * a name to a tab and selects it; presses on the tabs go through the same selection. A tab's
 * content is built on its first visit, then hidden and shown again rather than rebuilt. The window
 * also looks after the player's screen name, which it puts right when it closes.
 */
#include "game/store/shop_ui.h"

#include "game/kit/audio_manager.h"
#include "game/kit/by_language.h"
#include "game/state/player.h"
#include "game/store/boost_shop.h"
#include "game/store/money_shop.h"
#include "game/store/power_shop.h"

namespace {
// With four tabs centred on 0, the step puts them at x = -588, -196, 196 and 588.
constexpr float tabsY = -364, tabStep = 392;

struct TabLook {
    std::string_view off, on, label;
};
// Indexed by ShopUI::Kind, so the rows must keep the order token, cash, power, boost.
constexpr TabLook looks[]{{"token_off", "token_on_state", "Token"},
                          {"cash_off", "cash_on_state", "Cash"},
                          {"powerup_off", "power-up_on_state", "Powerups"},
                          {"boost_off", "boost_on_state", "Boost"}};
} // namespace

Task ShopUI::show(Ref<Group> host, std::string tab) {
    ShopUI shop(host);
    shop.openShopUI(tab);
    co_await shop.left();
}

ShopUI::ShopUI(const Ref<Group>& host)
    : Popup({.panel = art::shop["shop_base"], .veil = veils::deep, .parent = host, .sheets = {art::shop}}) {
    // The former screen is read now, before a tab can set it to "shop". In a game it is restored
    // only if the screen still says "shop", so that a screen set by someone else in the meantime
    // is kept.
    scope.onClose([behind = player().getScreen()] {
        if (!player().getInGame()) player().setScreen("mainmenu");
        else if (player().getScreen() == "shop") player().setScreen(behind);
    });
    view->text(
        "SHOP",
        {.y = -472, .size = 60 * byLanguage({{"th", 0.8f}}), .maxWidth = 340, .outline = ink::line, .outlineColor = ink::red});
    view->image(art::shop["shop_inner_base"], {.y = ShopTab::middleY});
    for (const Kind kind : {token, cash, power, boost}) {
        const TabLook& look = looks[kind];
        const Point at{(static_cast<float>(kind) - 1.5f) * tabStep, tabsY};
        Tab& tab = tabs[kind];
        tab.off = pressable(*view, art::shop[look.off], at, [this, kind] { select(kind); });
        tab.off->text(look.label, {.x = 32, .y = 5, .size = 40, .maxWidth = 250, .outline = ink::line});
        // Both looks lie at the same place; the lit one stays hidden until select() shows it over
        // the other.
        tab.on = view->group({.x = at.x, .y = at.y, .visible = false});
        tab.on->image(art::shop[look.on]);
        tab.on->text(look.label, {.x = 32, .y = 1, .size = 40, .color = ink::gold, .maxWidth = 250});
    }
    newButton(*view, {.up = art::shop["Close_up"],
                      .down = art::shop["Close_down"],
                      .x = 866,
                      .y = -444,
                      .onRelease = [this] { close(); },
                      .sound = sounds::INGAME_DAUB});
}

// Members are destroyed before the Popup base, so leaving the closing to the base's destructor
// would come too late for the tabs.
ShopUI::~ShopUI() { close(); } // its stories end before the tabs that they tell of

void ShopUI::openShopUI(std::string_view name) {
    if (name == "cash") select(cash);
    else if (name == "power" || name == "powerup") select(power);
    else if (name == "boost" || std::ranges::count(rules::boosts, name) > 0) select(boost);
    else select(token); // messages and offers may name anything
}

// Exactly one tab is lit afterwards, and the other contents that exist are hidden. Selecting the
// current tab again is allowed and just refreshes it.
void ShopUI::select(Kind kind) {
    for (Tab& tab : tabs) {
        const bool chosen = &tab == &tabs[kind];
        tab.on->visible = chosen;
        if (tab.content) tab.content->view->visible = chosen;
    }
    if (kind == boost) player().setTutorial("booster");
    auto& content = tabs[kind].content;
    // A content that exists is told to refresh. A new one gets no such call here, so its
    // constructor has to leave it ready to show.
    if (content) return content->updateUIData();
    switch (kind) {
    case token: content = std::make_unique<TokenShop>(*this); break;
    case cash: content = std::make_unique<CashShop>(*this); break;
    case power: content = std::make_unique<PowerShop>(*this); break;
    case boost: content = std::make_unique<BoostShop>(*this); break;
    }
}
