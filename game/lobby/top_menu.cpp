#include "game/lobby/top_menu.h"

#include "engine/engine.h"
#include "game/kit/texture_manager.h"
#include "game/lobby/boost_panel.h"
#include "game/lobby/portrait.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
constexpr float slideHeight = 300;
constexpr Millis slideTime = 600ms;

// Where things stand: from the picture's right edge, in parts of the screen's width.
constexpr float portraitAt = 0.132f, portraitY = 85, portraitWidth = 140, barY = 85;
constexpr float tokensAt = 0.218f, cashAt = 0.38f, powerUpsAt = 0.54167f, boostsAt = 0.72396f;

Point along(float part) {
    return {screen().width * (portraitAt + part) + portraitWidth / 2, barY};
}
} // namespace

// What stands on the screen between createTopArea() and clear().
struct TopMenu::Bar {
    explicit Bar(TopArea given) : area(std::move(given)) {}
    ~Bar() { topGroup->remove(); }

    TopArea area;
    Scope scope;
    Ref<Group> topGroup, localTopGroup; // all of it; all but MENU and the side menu
    Portrait portrait;
    std::array<BalanceCounter, 4> counters; // by Balance; the first one is none
    std::unique_ptr<BoostPanel> boosts;
    BalanceCounter cityCash;
};

TopMenu::TopMenu() = default;
TopMenu::~TopMenu() = default;

void TopMenu::createTopArea(TopArea area) {
    if (!area.group) return;
    clear();
    bar = std::make_unique<Bar>(std::move(area));
    bar->topGroup = bar->area.group->group();
    bar->localTopGroup = bar->topGroup->group();
    auto& view = *bar->localTopGroup;
    bar->portrait = Portrait(view, {screen().width * portraitAt, portraitY}, Portrait::topBar, {});
    const auto place = [&](Balance balance, float part) {
        bar->counters[static_cast<size_t>(balance)] = BalanceCounter(view, balance, along(part), shopDoor(shopTab(balance)));
    };
    place(Balance::tokens, tokensAt);
    place(Balance::cash, cashAt);
    place(Balance::powerUps, powerUpsAt);
    bar->boosts = std::make_unique<BoostPanel>(view, along(boostsAt), shopDoor("boost"));
    updateData();
}

// What a tap on a counter does; nothing while there is no shop.
std::function<void()> TopMenu::shopDoor(std::string_view tab) {
    if (!windows.shop) return {};
    return [this, tab = std::string(tab)] {
        logEvent("button_SHOP_" + tab, {{"dayId", player().getNoOfGameDays()}});
        if (bar && bar->area.openProfileCallback) bar->area.openProfileCallback();
        openParticularShop(tab);
    };
}

void TopMenu::clear() { bar = nullptr; }

bool TopMenu::isBuilt() const { return bar != nullptr; }

void TopMenu::updateData() {
    if (!bar || !player().getProfileData().is_object()) return;
    counter(Balance::tokens).write(player().getCredits().value_or(0));
    counter(Balance::cash).write(player().getCash().value_or(0));
    if (!player().getPowerUps().empty()) counter(Balance::powerUps).write(player().getPowerUpsCount());
    bar->portrait.update();
}

BalanceCounter& TopMenu::counter(Balance balance) {
    static BalanceCounter none;
    return bar ? bar->counters.at(static_cast<size_t>(balance)) : none;
}

Point TopMenu::boostPlace(std::string_view boost) const {
    return bar ? bar->boosts->place(boost) : Point{screen().right(), screen().top()};
}

void TopMenu::openParticularShop(const std::string& tab, std::function<void()> closed) {
    if (bar && windows.shop && !tab.empty()) windows.shop(tab, std::move(closed));
}

void TopMenu::toFront() {
    if (bar) bar->topGroup->toFront();
}

void TopMenu::setVisible(bool visible) {
    if (bar) bar->localTopGroup->visible = visible;
}

bool TopMenu::isVisible() const { return bar && bar->localTopGroup->visible; }

void TopMenu::slide(bool away) {
    if (bar) move(bar->localTopGroup, {.y = away ? -slideHeight : 0, .time = slideTime});
}

void TopMenu::closeSlide() {}

void TopMenu::setReturnListener(std::function<void()> handler) {
    if (handler) returnListener = std::move(handler);
}

BalanceCounter& TopMenu::cashPurchaseCityBuild(Group& buildMode) {
    if (!bar) return cityCash();
    removeCashCityBuildIcon();
    constexpr float fromRight = 50;
    const float half = art::mainmenu.size("cashbase").x / 2;
    const Point at = buildMode.fromStage({screen().right() - fromRight - half, barY});
    bar->cityCash = BalanceCounter(buildMode, Balance::cash, at, shopDoor("cash"));
    bar->cityCash.write(counter(Balance::cash).shown());
    return bar->cityCash;
}

BalanceCounter& TopMenu::cityCash() {
    static BalanceCounter none;
    return bar ? bar->cityCash : none;
}

void TopMenu::removeCashCityBuildIcon() { cityCash().view->remove(); }

void TopMenu::updateCityBuildingCashText() { cityCash().write(player().getCash().value_or(0)); }

void TopMenu::updateCB() { updateData(); }

void TopMenu::updateEventCallback() {
    if (bar && bar->area.eventCallback) bar->area.eventCallback();
}

void TopMenu::activeBoosterTime() {
    if (windows.boostTimes) windows.boostTimes();
}

void TopMenu::onResume() { activeBoosterTime(); }

void TopMenu::cbBtnVIPandMainMenu() {
    if (vipHandler) vipHandler();
}

void TopMenu::onVip(std::function<void()> handler) { vipHandler = std::move(handler); }
