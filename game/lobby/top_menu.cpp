/*
 * Keeps the shared bar in one Bar object per visit: createTopArea() builds it, clear() drops it,
 * and the calls between test for it first or fall back on an empty counter. Numbers flow one way,
 * from the player's state through updateData() into the counters, so a change shows only after
 * that call. Taps go out through the Windows callbacks and come back through the function handed
 * to each window, which refreshes the bar. Such a function may be called after the bar has gone,
 * so it looks for the bar again. MENU hides while the side menu, a window it leads to or the
 * introduction of new looks is up, and the end of each brings it back.
 */
#include "game/lobby/top_menu.h"

#include "engine/engine.h"
#include "game/kit/animation_class.h"
#include "game/kit/ink.h"
#include "game/kit/news_badge.h"
#include "game/kit/texture_manager.h"
#include "game/lobby/boost_panel.h"
#include "game/lobby/first_day.h"
#include "game/lobby/language_popup.h"
#include "game/lobby/login_popup.h"
#include "game/lobby/portrait.h"
#include "game/lobby/side_menu.h"
#include "game/offers/yodo1.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
// Taken from the y of both groups when the bar slides away: what stands at barY, 85, ends at -215.
constexpr float slideHeight = 300;
constexpr Millis slideTime = 600ms;

// Where things stand: the picture, and the rest by its distance from the picture's right edge in parts of the screen's width.
constexpr float portraitAt = 0.132f, portraitWidth = 140, barY = 85;
constexpr float tokensAt = 0.218f, cashAt = 0.38f, powerUpsAt = 0.54167f, boostsAt = 0.72396f;
Point portraitPlace() { return {screen().width * portraitAt, barY}; }
// On a screen 1000 wide the picture's middle is at 132 and its right edge at 202, so tokens stand
// at 202 + 218 = 420 and cash at 582.
Point along(float part) { return portraitPlace() + Point{portraitWidth / 2 + screen().width * part, 0}; }

void tell(const std::string& event) { logEvent(event, {{"dayId", player().getNoOfGameDays()}}); }

// The callbacks of TopArea and Windows may be left empty, and calling an empty std::function
// throws.
void call(const std::function<void()>& callback) {
    if (callback) callback();
}

// counter() and cityCash() return references, so without a bar they need an object to refer to.
// All such calls share this one.
BalanceCounter nothing; // stands in for counters that don't show

// The first talk with Wexley is over, or he isn't there. Before it tokens and power-ups count from 0.
bool knowsTheGame() { return !config.classes.tutorial || player().getCityTutorial("firstOpen"); }
} // namespace

// What stands on the screen between createTopArea() and clear().
struct TopMenu::Bar {
    // Members are set in the order of their declaration: area has taken over the argument before
    // topGroup reads it, so the groups must be made from area and not from the emptied argument.
    // menuGroup is made last and so lies over the bar.
    explicit Bar(TopArea given)
        : area(std::move(given)), topGroup(area.group->group()), localTopGroup(topGroup->group()),
          menuGroup(topGroup->group()) {}
    ~Bar() { topGroup->remove(); }
    void drawLeague();
    Task introduceLooks();
    void endIntroduction();

    const TopArea area;
    const Ref<Group> topGroup, localTopGroup, menuGroup; // all of it: the bar itself, and MENU over it
    std::optional<Portrait> portrait;
    // Made anew by each drawLeague(); it hangs on the picture's view.
    Ref<Group> leagueIdRankGrp;
    NewsBadge newLooks;
    std::array<BalanceCounter, 4> counters; // by Balance; the first one is none
    // Set on the first day only; coverPowerUps() does nothing without it.
    std::optional<FirstDay> firstDay;
    std::optional<BoostPanel> boosts;
    // Its view stands in build mode's group and not under topGroup, so removeCashCityBuildIcon()
    // has to take it away.
    BalanceCounter cityCash;
    Ref<NewButton> menu;
    std::unique_ptr<SideMenu> sideMenu;
    Ref<Group> introduction;
    std::shared_ptr<AnimationClass> pointer = std::make_shared<AnimationClass>();
    // Declared last and so destroyed first: introduceLooks() uses the other members and must not
    // outlive them.
    Scope scope;
};

// Both stand here because the unique_ptr needs the complete Bar to delete it, and the header only
// declares that type.
TopMenu::TopMenu() = default;
TopMenu::~TopMenu() = default;

// Without a group nothing happens and an older bar stays. Otherwise clear() also drops the return
// listener, so setReturnListener() has to come after this call.
void TopMenu::createTopArea(TopArea area) {
    if (!area.group) return;
    clear();
    bar = std::make_unique<Bar>(std::move(area));
    auto& view = *bar->localTopGroup;

    // The profile and shop windows are looked up while the bar is built. One that is put in later
    // gets no tap on the picture or the counters until the next build.
    std::function<void()> toProfile;
    if (windows.profile) toProfile = [this] { openProfile(); };
    bar->portrait.emplace(view, portraitPlace(), Portrait::topBar, toProfile);
    bar->newLooks = NewsBadge(*bar->portrait->view, {60, 40});
    bar->newLooks.set(player().getNewLooks());
    // Needs the portrait, since the league strip is built inside its view.
    bar->drawLeague();

    const auto place = [&](Balance balance, float part, int64_t amount) {
        auto& counter = bar->counters[static_cast<size_t>(balance)];
        counter = BalanceCounter(view, balance, along(part), shopDoor(std::string(shopTab(balance))));
        counter.write(amount);
        return counter;
    };
    // Only the first number is held back like this: updateData() has no such test and writes the
    // real balance.
    place(Balance::tokens, tokensAt, knowsTheGame() ? player().getCredits().value_or(0) : 0);
    place(Balance::cash, cashAt, player().getCash().value_or(0));
    const auto powerUps = place(Balance::powerUps, powerUpsAt, knowsTheGame() ? player().getPowerUpsCount() : 0);
    const bool firstDay = player().getIsFirstDay() == SetGetClass::firstDay;
    if (firstDay) bar->firstDay.emplace(powerUps, knowsTheGame());
    // With two strips behind the counter one comes out while the other is away.
    if (windows.shop && config.classes.firebase->getFetchedData("special_shop") == "true")
        bar->scope.start(peekOut(hiddenStrip(powerUps, "buy1get1"), firstDay ? 8300ms : 4000ms));

    bar->boosts.emplace(view, along(boostsAt), shopDoor("boost"));
    bar->menu = newButton(*bar->menuGroup, {.up = art::mainmenu["menuup"], .down = art::mainmenu["menudown"], .anchor = topLeft,
                                            .onRelease = [this] { openSideMenu(); },
                                            .txt = {.text = "MENU", .size = 42, .outline = ink::line, .outlineColor = ink::blue}});
}

void TopMenu::clear() {
    // The count-up's layer belongs to TopMenu and may stand in a popup's group, so it wouldn't go
    // with the bar.
    closeRewardCollection();
    returnListener = nullptr;
    bar = nullptr;
}

bool TopMenu::isBuilt() const { return bar != nullptr; }

// The league is drawn even when the profile data isn't an object; the rest then keeps what it
// shows. Boosts aren't touched here.
void TopMenu::updateData() {
    if (!bar) return;
    bar->drawLeague();
    if (!player().getProfileData().is_object()) return;
    counter(Balance::tokens).write(player().getCredits().value_or(0));
    counter(Balance::cash).write(player().getCash().value_or(0));
    // An empty list leaves the old number standing instead of writing 0 over it.
    if (!player().getPowerUps().empty()) counter(Balance::powerUps).write(player().getPowerUpsCount());
    bar->portrait->update();
    bar->newLooks.set(player().getNewLooks());
    const bool introduced = player().getSHOWAvatar(); // once on this device
    if (player().getNewLooks() > 0 && windows.profile && !introduced && isVisible()) {
        // Noted before the task starts, so another updateData() during the three seconds doesn't
        // start a second introduction.
        player().setSHOWAvatar(1);
        bar->scope.start(bar->introduceLooks());
    }
}

void TopMenu::Bar::drawLeague() {
    // The old strip goes first, also when league or rank is unknown now: a player without them
    // shows no strip at all.
    leagueIdRankGrp->remove();
    const auto league = player().getLeagueId(), rank = player().getLeagueRank();
    if (!league || !rank) return;
    leagueIdRankGrp = portrait->view->group({.x = 172, .y = 34});
    // The strip is added after the picture and would otherwise lie over it.
    leagueIdRankGrp->toBack();
    leagueIdRankGrp->image(art::mainmenu["rankingstrip"]);
    if (const auto name = player().getWeeklyChallLeagueNames(*league); !name.empty())
        leagueIdRankGrp->image(art::mainmenu[std::string(name) + "_icon"], {.x = -60});
    // A rank of 7 reads "#7". It isn't a phrase, so it is kept from translation.
    auto place = leagueIdRankGrp->text("#" + std::to_string(*rank),
                                       {.x = 20, .y = -2, .font = fontFor("normal_font_num"), .maxWidth = 90,
                                        .translate = false, .outline = ink::line, .outlineColor = ink::violet});
    place->setSize(34);
    leagueIdRankGrp->image(art::mainmenu["rankup"], {.x = 82});
}

// Balance::none leads to the first entry, which createTopArea() never fills; a number beyond the
// array throws.
BalanceCounter& TopMenu::counter(Balance balance) {
    return bar ? bar->counters.at(static_cast<size_t>(balance)) : nothing;
}

// Without a bar the answer is the screen's top right corner, so whatever flies to a boost still
// has a target.
Point TopMenu::boostPlace(std::string_view boost) const {
    return bar ? bar->boosts->place(boost) : Point{screen().right(), screen().top()};
}

// ---- what it opens

// What a tap on a counter does; nothing while there is no shop.
std::function<void()> TopMenu::shopDoor(const std::string& tab) {
    // An empty function rather than one that does nothing, decided once, when the counter is
    // built.
    if (!windows.shop) return {};
    return [this, tab] {
        tell("button_SHOP_" + tab);
        call(bar->area.openProfileCallback);
        openParticularShop(tab);
    };
}

// When nothing opens, closed isn't called either, so a caller must not wait for it without knowing
// that there is a shop.
void TopMenu::openParticularShop(const std::string& tab, std::function<void()> closed) {
    if (!bar || !windows.shop || tab.empty()) return;
    // The bar may have been cleared while the shop was open. updateData() tests for that itself,
    // the lobby's callback is skipped, and the caller is told in either case.
    windows.shop(tab, [this, closed = std::move(closed)] {
        updateData();
        if (bar) call(bar->area.updateMainMenuCallback);
        call(closed);
    });
}

void TopMenu::loginPopUp(std::function<void()> closed) {
    if (bar) openLoginPopUp(bar->area.group, std::move(closed));
}

void TopMenu::openProfile() {
    // Comes before openWindow(): it makes MENU visible, and openWindow() then hides it for as long
    // as the profile is open.
    bar->endIntroduction();
    call(bar->area.openProfileCallback);
    openWindow(windows.profile);
}

// A window takes the place of the side menu. MENU comes back when it closes.
void TopMenu::openWindow(const std::function<void(std::function<void()>)>& window) {
    // Closing the side menu shows MENU again, so it has to come before the line that hides it.
    closeSlide();
    bar->menu->visible = false;
    window([this] {
        if (!bar) return;
        bar->menu->visible = true;
        updateData();
        updateEventCallback();
    });
}

void TopMenu::openSideMenu() {
    player().setTutorial("menuButton"); // it needs no introduction any more
    call(bar->area.openProfileCallback);
    tell("button_menu");

    SideMenuActions actions{.closing = [this] { updateEventCallback(); }, .closed = [this] { closeSlide(); }};
    if (windows.profile) actions.openProfile = [this] { openWindow(windows.profile); };
    // During a game the menu offers the way back to the cities. Elsewhere it offers the languages
    // and, from level 2 on, the daily tournament if that has a window.
    if (player().getInGame()) {
        actions.returnToCities = [this] { returnToCities(); };
    } else {
        actions.changeLanguage = [this] {
            closeSlide();
            openLanguagePopup(bar->area.callClear);
        };
        if (windows.dailyTournament && player().getCurrentLevel() > 1)
            actions.openDailyTournament = [this] { openWindow(windows.dailyTournament); };
    }
    // Hidden until closeSlide() shows it again.
    bar->menu->visible = false;
    bar->sideMenu = std::make_unique<SideMenu>(bar->area.group, std::move(actions));
}

// An ad may come first.
void TopMenu::returnToCities() {
    // The listener is copied at the tap, so the way back still works if clear() empties the member
    // while the ad runs.
    if (const auto& ads = config.classes.yodo) ads->show().then([go = returnListener] { call(go); });
    else call(returnListener);
}

void TopMenu::closeSlide() {
    // Without an open side menu MENU must stay as it is: a window may be hiding it.
    if (!bar || !bar->sideMenu) return;
    bar->sideMenu = nullptr;
    bar->menu->visible = true;
}

void TopMenu::setReturnListener(std::function<void()> handler) {
    // An empty handler doesn't remove the old one; clear() does.
    if (handler) returnListener = std::move(handler);
}

// Avatars and frames can be chosen, by a tap on the picture.
Task TopMenu::Bar::introduceLooks() {
    introduction = localTopGroup->group();
    blocker(*introduction, {.alpha = 0.8f});
    const auto middle = screen().middle();
    introduction->rect({.x = middle.x, .y = middle.y, .width = screen().width + 2, .height = 100, .alpha = 0.5f});
    introduction->text("You got new avatars and frames. Change them by tapping on the avatar.",
                       {.x = middle.x, .y = middle.y, .size = 45, .color = black, .maxWidth = screen().width - 100});
    // The picture has to be raised after the veil was added, or the veil would cover what the text
    // tells the player to tap.
    portrait->view->toFront();
    pointer->createAnimation({.parent = portrait->view, .y = 70, .skeleton = "pointer", .clip = "pointer_up", .loop = true});
    // MENU is in a group above this one, so the veil can't cover it.
    menu->visible = false;
    area.dailySpinGrp->visible = false;
    // A tap on the picture ends the introduction earlier, through openProfile().
    co_await wait(3000ms);
    endIntroduction();
}

void TopMenu::Bar::endIntroduction() {
    // openProfile() calls this at every tap on the picture, also when no introduction was ever
    // started.
    if (!introduction) return;
    introduction->remove();
    pointer->clear();
    menu->visible = true;
    area.dailySpinGrp->visible = true;
}

// ---- its place among the screens

void TopMenu::toFront() {
    if (bar) bar->topGroup->toFront();
}

void TopMenu::setVisible(bool visible) {
    if (bar) bar->localTopGroup->visible = visible;
}

bool TopMenu::isVisible() const { return bar && bar->localTopGroup->visible; }

void TopMenu::slide(bool away) {
    if (!bar) return;
    for (const auto& part : {bar->localTopGroup, bar->menuGroup}) move(part, {.y = away ? -slideHeight : 0, .time = slideTime});
}

void TopMenu::coverPowerUps(bool covered) {
    if (bar && bar->firstDay) bar->firstDay->cover(covered);
}

// ---- build mode

BalanceCounter& TopMenu::cashPurchaseCityBuild(Group& buildMode) {
    if (!bar) return cityCash();
    // A second call would otherwise leave the earlier counter standing in build mode.
    removeCashCityBuildIcon();
    constexpr float fromRight = 50;
    const float half = art::mainmenu.size("cashbase").x / 2;
    // With the screen's right edge at 1000 and half a width of 80 the point is at 870 on the
    // stage, and fromStage() turns it into build mode's own coordinates.
    const Point at = buildMode.fromStage({screen().right() - fromRight - half, barY});
    bar->cityCash = BalanceCounter(buildMode, Balance::cash, at, shopDoor("cash"));
    // Takes the number that the bar shows and not the player's state, so the two counters agree
    // even before the next updateData().
    bar->cityCash.write(counter(Balance::cash).shown());
    return bar->cityCash;
}

BalanceCounter& TopMenu::cityCash() { return bar ? bar->cityCash : nothing; }

void TopMenu::removeCashCityBuildIcon() { cityCash().view->remove(); }

void TopMenu::updateCityBuildingCashText() { cityCash().write(player().getCash().value_or(0)); }

// ---- what others tell

void TopMenu::updateEventCallback() {
    if (bar) call(bar->area.eventCallback);
}

void TopMenu::activeBoosterTime() { call(windows.boostTimes); }

void TopMenu::onResume() { activeBoosterTime(); }

void TopMenu::cbBtnVIPandMainMenu() { call(vipHandler); }

void TopMenu::onVip(std::function<void()> handler) { vipHandler = std::move(handler); }
