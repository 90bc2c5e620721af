#include "game/top_bar/top_menu.h"

#include "engine/engine.h"
#include "game/kit/animation_class.h"
#include "game/kit/dialog.h"
#include "game/kit/ink.h"
#include "game/kit/news_badge.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/top_bar/boost_panel.h"
#include "game/top_bar/first_day.h"
#include "game/top_bar/language_popup.h"
#include "game/top_bar/portrait.h"
#include "game/top_bar/side_menu.h"

namespace {
constexpr float slideHeight = 300;
constexpr Millis slideTime = 600ms;

// Where things stand: the picture, and the rest by its distance from the picture's right edge in parts of the screen's width.
constexpr float portraitAt = 0.132f, portraitWidth = 140, barY = 85;
constexpr float tokensAt = 0.218f, cashAt = 0.38f, powerUpsAt = 0.54167f, boostsAt = 0.72396f;
Point portraitPlace() { return {screen().width * portraitAt, barY}; }
// On a screen 1920 wide the picture's middle is at 253.44 and its right edge at 323.44; the tokens
// lie 0.218 * 1920 = 418.56 further, at x 742.
Point along(float part) { return portraitPlace() + Point{portraitWidth / 2 + screen().width * part, 0}; }

bool hasSpecialShop() { return config.classes.firebase->getFetchedData("special_shop") == "true"; }

void tell(const std::string& event) { logEvent(event, {{"dayId", player().getNoOfGameDays()}}); }

void call(const std::function<void()>& callback) {
    if (callback) callback();
}

BalanceCounter nothing; // stands in for counters that don't show
} // namespace

// What stands on the screen between createTopArea() and clear().
struct TopMenu::Bar {
    // Members are made in the order they are declared, so area and topGroup must stay ahead of the
    // groups built from them.
    explicit Bar(TopArea given)
        : area(std::move(given)), topGroup(area.group->group()), localTopGroup(topGroup->group()), menuGroup(topGroup->group()) {}
    ~Bar() {
        scope.close(); // its windows go first
        // The introduction hangs on area.group, so removing topGroup wouldn't take it along.
        endIntroduction();
        shopping = nullptr;
        inProfile = nullptr;
        topGroup->remove();
        // Removed on its own, because it hangs on area.group while the tournament is open.
        menuGroup->remove();
        profileGroup->remove();
    }
    void drawLeague();
    Task visitTournament();
    void raiseMenu();
    Task introduceLooks();
    void endIntroduction();

    const TopArea area;
    const Ref<Group> topGroup, localTopGroup, menuGroup; // all of it: the bar itself, and MENU over it
    const Ref<Group> profileGroup = area.group->group();
    std::optional<Portrait> portrait;
    Ref<Group> leagueIdRankGrp, specialOffer;
    NewsBadge newLooks;
    std::array<BalanceCounter, 4> counters; // by Balance; the first one is none
    std::optional<FirstDay> firstDay;
    std::optional<BoostPanel> boosts;
    BalanceCounter cityCash;
    Ref<NewButton> menu;
    std::unique_ptr<SideMenu> sideMenu;
    Ref<Group> introduction;
    std::shared_ptr<AnimationClass> pointer = std::make_shared<AnimationClass>();
    bool inTournament = false;
    std::unique_ptr<Scope> shopping, inProfile; // while these windows are open
    Scope scope;
};

TopMenu::TopMenu() = default;
TopMenu::~TopMenu() = default;

void TopMenu::createTopArea(TopArea area) {
    // Without a group the old bar stays as it is.
    if (!area.group) return;
    // This drops the return listener too, so setReturnListener() has to come after
    // createTopArea().
    clear();
    bar = std::make_unique<Bar>(std::move(area));
    auto& view = *bar->localTopGroup;

    bar->portrait.emplace(view, portraitPlace(), Portrait::topBar, [this] { openProfile(); });
    bar->newLooks = NewsBadge(*bar->portrait->view, {60, 40});
    bar->newLooks.set(player().getNewLooks());
    // Draws into the portrait's view, so the portrait has to exist by now.
    bar->drawLeague();

    const auto place = [&](Balance balance, float part) {
        return bar->counters[static_cast<size_t>(balance)] = {view, balance, along(part),
                                                              shopDoor(std::string(shopTab(balance)))};
    };
    place(Balance::tokens, tokensAt);
    place(Balance::cash, cashAt);
    const auto powerUps = place(Balance::powerUps, powerUpsAt);
    const bool firstDay = player().getIsFirstDay() == SetGetClass::firstDay;
    if (firstDay) bar->firstDay.emplace(powerUps, !player().isNewcomer());
    // With two strips behind the counter one comes out while the other is away.
    bar->specialOffer = hiddenStrip(powerUps, "buy1get1");
    bar->specialOffer->visible = hasSpecialShop();
    bar->specialOffer->text("SPECIAL OFFER",
                            {.y = 4, .size = 32, .maxWidth = 230, .outline = ink::line, .outlineColor = ink::gold});
    bar->scope.start(peekOut(bar->specialOffer, firstDay ? 8300ms : 4000ms));

    whenProfileChanges(bar->scope, [this] { bar->portrait->update(); });

    bar->boosts.emplace(view, along(boostsAt), shopDoor("boost"));
    bar->menu =
        newButton(*bar->menuGroup, {.up = art::mainmenu["menuup"],
                                    .down = art::mainmenu["menudown"],
                                    .anchor = topLeft,
                                    .onRelease = [this] { openSideMenu(); },
                                    .txt = {.text = "MENU", .size = 42, .outline = ink::line, .outlineColor = ink::blue}});
}

void TopMenu::clear() {
    closeRewardCollection();
    returnListener = nullptr;
    // bar is already null while the old Bar is taken down, so a callback told by its closing
    // windows finds no bar.
    std::exchange(bar, nullptr).reset();
}

bool TopMenu::isBuilt() const { return bar != nullptr; }

void TopMenu::updateData() {
    if (!bar) return;
    bar->drawLeague();
    bar->specialOffer->visible = hasSpecialShop();
    // Until the profile is an object, only the league and the special offer are brought up to
    // date.
    if (!player().getProfileData().is_object()) return;
    bar->portrait->update();
    bar->newLooks.set(player().getNewLooks());
    // introduceLooks() sets the flag that is asked here; until then each update calls again.
    if (player().getNewLooks() > 0 && !player().getSHOWAvatar()) call(bar->area.newLooksCallback); // once on this device
}

void TopMenu::Bar::drawLeague() {
    // Drawn from nothing each time, so a player who no longer has a place loses the strip too.
    leagueIdRankGrp->remove();
    const auto league = player().getLeagueId(), rank = player().getLeagueRank();
    if (!league || !rank || player().getWeeklyBingo() == 0) return; // who has no bingo yet has no place
    leagueIdRankGrp = portrait->view->group({.x = 172, .y = 34});
    leagueIdRankGrp->toBack();
    leagueIdRankGrp->image(art::mainmenu["rankingstrip"]);
    if (const auto name = player().getWeeklyChallLeagueNames(*league); !name.empty())
        leagueIdRankGrp->image(art::mainmenu[std::string(name) + "_icon"], {.x = -60});
    auto place = leagueIdRankGrp->text("#" + grouped(*rank), {.x = 20,
                                                              .y = -2,
                                                              .font = fontFor("normal_font_num"),
                                                              .maxWidth = 90,
                                                              .translate = false,
                                                              .outline = ink::line,
                                                              .outlineColor = ink::violet});
    place->setSize(34);
    leagueIdRankGrp->image(art::mainmenu["rankup"], {.x = 82});
}

BalanceCounter& TopMenu::counter(Balance balance) { return bar ? bar->counters.at(static_cast<size_t>(balance)) : nothing; }

Point TopMenu::boostPlace(std::string_view boost) const {
    return bar ? bar->boosts->place(boost) : Point{screen().right(), screen().top()};
}

void TopMenu::hideBoostLight(std::string_view boost) {
    if (bar) bar->boosts->hide(boost);
}

void TopMenu::flashBoostLight(std::string_view boost) {
    if (bar) bar->boosts->flash(boost);
}

void TopMenu::celebrateBoost(std::string_view boost, Ref<Group> window) {
    if (!bar) return;
    if (!window) bar->boosts->flash("");
    bar->boosts->flash(boost, window);
}

// ---- what it opens

// What a tap on a counter does.
std::function<void()> TopMenu::shopDoor(const std::string& tab) {
    return [this, tab] {
        if (duskFalls()) return; // a second tap on the X of the window that was over it
        tell("button_SHOP_" + tab);
        call(bar->area.openProfileCallback);
        openParticularShop(tab);
    };
}

void TopMenu::openParticularShop(const std::string& tab, std::function<void()> closed) {
    // When nothing can be opened the caller is told at once, so it doesn't wait in vain.
    if (!bar || tab.empty()) return call(closed);
    closeShop();
    bar->shopping = std::make_unique<Scope>();
    // As it hangs on the scope, closed is told however the visit ends: by the player, by another
    // shop or with the bar.
    bar->shopping->onClose([closed] { call(closed); });
    // A caller that waits for the end gets no offers afterwards; it goes on with its own plans.
    bar->shopping->start(visitShop(tab, !closed));
}

Task TopMenu::visitShop(std::string tab, bool mayOffer) {
    co_await config.ui.shop({}, tab); // above all that the lobby opens meanwhile; it goes with the bar
    call(bar->area.updateMainMenuCallback);
    updateData();
    closeShop();
    if (mayOffer && !player().getInGame()) config.ui.offers("return_to_mainMenu_shop");
}

void TopMenu::closeShop() {
    if (bar) bar->shopping = nullptr;
}

void TopMenu::openProfile() {
    bar->endIntroduction();
    call(bar->area.openProfileCallback);
    // This destroys the side menu, whose own row or picture may have led here.
    closeSlide();
    // Has to come after endIntroduction() and closeSlide(), since both can show MENU again.
    bar->menu->visible = false;
    bar->inProfile = std::make_unique<Scope>();
    bar->inProfile->start(visitProfile());
}

Task TopMenu::visitProfile() {
    bar->profileGroup->toFront();
    co_await config.ui.profile(bar->profileGroup);
    closeProfile();
    updateData();
    updateEventCallback();
}

// Dropping the scope ends a visit that still runs. A second call finds none and leaves MENU as it
// is.
void TopMenu::closeProfile() {
    if (!bar || !bar->inProfile) return;
    bar->inProfile = nullptr;
    bar->menu->visible = true;
}

bool TopMenu::showsProfile() const { return bar && bar->inProfile; }

// A window takes the place of the side menu.
Task TopMenu::openWindow(Task window) {
    closeSlide();
    co_await std::move(window);
    updateData();
    updateEventCallback();
}

// MENU stands over its window, apart from the bar. So the way there may be taken while it is open.
Task TopMenu::Bar::visitTournament() {
    // A second visit while one is open ends here, so the window isn't opened twice.
    if (std::exchange(inTournament, true)) co_return;
    raiseMenu();
    co_await config.ui.dailyTournament(area.group);
    topGroup->add(menuGroup);
    inTournament = false;
}

void TopMenu::Bar::raiseMenu() {
    scope.after(0ms, [this] { // once the window stands
        // Asked at that moment, as the visit may have ended in between and MENU gone back to the
        // bar.
        if (inTournament) area.group->add(menuGroup);
    });
}

Task TopMenu::changeLanguage() {
    closeSlide();
    // The callback is copied first, since it ends the bar that holds the original.
    if (co_await chooseLanguage(bar->area.group)) call(std::function(bar->area.callClear)); // which ends this bar
}

void TopMenu::openSideMenu() {
    player().setTutorial("menuButton"); // it needs no introduction any more
    call(bar->area.openProfileCallback);
    tell("button_menu");

    SideMenuActions actions{.openProfile = [this] { openProfile(); },
                            .closing = [this] { updateEventCallback(); },
                            .closed = [this] { closeSlide(); }};
    // In a game the menu offers just the way back; elsewhere the language and, from level 2, the
    // tournament.
    if (player().getInGame()) {
        actions.returnToCities = [this] { returnToCities(); };
    } else {
        // Runs in the bar's scope and not in the menu's, because changeLanguage() begins by
        // destroying the menu.
        actions.changeLanguage = [this] { bar->scope.start(changeLanguage()); };
        if (player().getCurrentLevel() > 1)
            actions.openDailyTournament = [this] { bar->scope.start(openWindow(bar->visitTournament())); };
    }
    bar->menu->visible = false;
    bar->sideMenu = std::make_unique<SideMenu>(bar->area.group, std::move(actions));
}

// An ad may come first, and meanwhile the round begin: the way back is that of the screen that stands afterwards.
void TopMenu::returnToCities() {
    // Called through a copy, as the handler may lead to clear(), which empties returnListener.
    config.ui.ad().then([this] { call(std::function(returnListener)); });
}

void TopMenu::closeSlide() {
    // The menu may be gone already; MENU then keeps its state, for the profile may have hidden it.
    if (!bar || !bar->sideMenu) return;
    bar->sideMenu = nullptr;
    bar->menu->visible = true;
}

void TopMenu::setReturnListener(std::function<void()> handler) {
    // An empty handler is ignored; clear() is what takes the old one away.
    if (handler) returnListener = std::move(handler);
}

// False means not now: there is no bar, or it is hidden, slid away or still moving. True means the
// introduction has begun or isn't needed.
bool TopMenu::introduceLooks() {
    if (!isVisible() || bar->localTopGroup->y != 0) return false;
    if (player().getNewLooks() == 0) return true; // the player has found them meanwhile
    player().setSHOWAvatar(1);
    bar->scope.start(bar->introduceLooks());
    return true;
}

// Avatars and frames can be chosen, by a tap on the picture.
Task TopMenu::Bar::introduceLooks() {
    introduction = area.group->group(); // the list of cities lies over the bar
    darken(*introduction, veils::deep);
    announcement(*introduction, "You got new avatars and frames. Change them by tapping on the avatar.", screen().middle().y);
    // The picture itself is lifted above the veil, not a copy, so a tap on it still opens the
    // profile.
    introduction->add(portrait->view);
    pointer->createAnimation({.parent = portrait->view, .y = 70, .skeleton = "pointer", .clip = "pointer_up", .loop = true});
    menu->visible = false;
    // Ends by itself after three seconds, unless a tap on the picture, setVisible(false) or the
    // end of the bar comes first.
    co_await wait(3000ms);
    endIntroduction();
}

void TopMenu::Bar::endIntroduction() {
    if (!introduction) return;
    // Has to happen before introduction is removed, or the picture would go with it.
    localTopGroup->add(portrait->view);
    leaveDusk(introduction, veils::deep);
    introduction->remove();
    pointer->clear();
    menu->visible = true;
}

// ---- its place among the screens

void TopMenu::toFront() {
    if (!bar) return;
    // The later ones end up higher: bar, MENU, side menu, profile.
    bar->topGroup->toFront();
    bar->menuGroup->toFront();
    if (bar->sideMenu) bar->sideMenu->toFront();
    bar->profileGroup->toFront();
}

void TopMenu::placeBefore(const Ref<>& sibling) {
    if (!bar) return;
    bar->topGroup->placeBefore(sibling);
    if (bar->inTournament) bar->raiseMenu(); // its window comes back with the lobby
}

void TopMenu::setVisible(bool visible) {
    if (!bar) return;
    bar->localTopGroup->visible = visible;
    // Otherwise the picture would go on showing in the introduction, outside the hidden group.
    if (!visible) bar->endIntroduction();
}

bool TopMenu::isVisible() const { return bar && bar->localTopGroup->visible; }

void TopMenu::slide(bool away) {
    if (!bar) return;
    // MENU isn't part of localTopGroup and has to be moved along. Away is 300 up and back is 0,
    // the only height at which introduceLooks() begins.
    for (const auto& part : {bar->localTopGroup, bar->menuGroup})
        move(part, {.y = away ? -slideHeight : 0, .time = slideTime, .ease = away ? Ease::in : Ease::out});
}

void TopMenu::coverPowerUps(bool covered) {
    if (bar && bar->firstDay) bar->firstDay->cover(covered);
}

// ---- build mode

BalanceCounter& TopMenu::cashPurchaseCityBuild(Group& buildMode) {
    if (!bar) return cityCash();
    removeCashCityBuildIcon();
    constexpr float fromRight = 50;
    const float half = art::mainmenu.size("cashbase").x / 2;
    // With a base 200 wide and the screen's right edge at 1920, the middle lies at 1920 - 50 - 100
    // = 1770 on the stage, which is then turned into the coordinates of buildMode.
    const Point at = buildMode.fromStage({screen().right() - fromRight - half, barY});
    bar->cityCash = BalanceCounter(buildMode, Balance::cash, at, shopDoor("cash"));
    return bar->cityCash;
}

BalanceCounter& TopMenu::cityCash() { return bar ? bar->cityCash : nothing; }

void TopMenu::removeCashCityBuildIcon() { cityCash().view->remove(); }

// ---- what others tell

void TopMenu::updateEventCallback() {
    if (bar) call(bar->area.eventCallback);
}

void TopMenu::cbBtnVIPandMainMenu() { call(vipHandler); }

// The handler belongs to the menu and not to the bar, so clear() leaves it in place.
void TopMenu::onVip(std::function<void()> handler) { vipHandler = std::move(handler); }
