/*
 * Shows and runs build mode on one city's page. The constructor lays out the dark overlays, the
 * stars and the panel once; after that refresh() derives what shows from cityBuildingData and the
 * flags open, greyed and locked, on a 100 ms tick and after the setters. While buildBack exists
 * the tick still draws but takes in no new state, so a running scene decides when the page learns
 * the news. The way in is cityBuildMainListner(), openBuildMode(), makeWay(); the way out is
 * backToCities() and returnToCitiesListener(), which the claim also uses.
 */
#include "game/city/city_build_ui.h"

#include "game/city/city_art.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/kit/by_language.h"
#include "game/kit/fitted_text.h"
#include "game/offers/ads_manager.h"
#include "game/offers/yodo1.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

namespace {
// From the middle of the screen.
constexpr std::array<Point, rules::buildingCount> starPlaces{{{-235, -20}, {-135, -80}, {0, -120}, {135, -80}, {235, -20}}};
// The lower two belong to a finished city: the banner stands 140 below the middle, and the item
// counter moves from the panel's centre to 238, under it.
constexpr float labelY = 70, buttonY = 75, rewardsY = 180, completeY = 140, completedCounterY = 238;
} // namespace

// A treasure count the player's data doesn't have becomes 5, and a negative one 0. refresh()
// touches the sites, the stars and the panel, so the three create functions have to come before
// it.
CityBuildUI::CityBuildUI(Group& page, int city, Ref<Group> lobby, CityBuildCallback callback)
    : cityNumber(city), treasureSize(std::max(0, player().getCityTreasureCount(city).value_or(5))), lobby(std::move(lobby)),
      cityBuildCallback(std::move(callback)), cityBuildingData(BuildState::of(city)), cityBuildGroup(page.group()) {
    const auto middle = screen().middle();
    cityImg =
        cityBuildGroup->rect({.x = middle.x, .y = middle.y, .width = screen().width, .height = screen().height, .alpha = 0.01f});
    // Every phase is consumed, but only the lifted finger acts. The popup is tested first, because
    // the hint to tap a building is due only if one was open when the tap came.
    cityImg->onTouch([this](const Touch& touch) {
        if (touch.phase != Touch::ended) return true; // no swipe leads out of build mode
        if (popup) hint(BuildHint::tapBuilding);
        removebuildBtnAndReward();
        return true;
    });
    createBlackBuildings();
    createStarsUI();
    createBuildModeUI();
    refresh();
    scope.every(100ms, [this] { refresh(); });
}

// The scope closes first, so that no tick or task that uses this page runs while its pictures go.
// buildBack needs its own removal because it stands in the lobby, not in cityBuildGroup.
CityBuildUI::~CityBuildUI() {
    scope.close();
    buildBack->remove();
    cityBuildGroup->remove();
}

// ---- the page and its panel

void CityBuildUI::createBlackBuildings() {
    for (int building = 1; building <= rules::buildingCount; ++building) {
        // A building that stands already gets no overlay and no touch circle; its Site stays
        // empty, and refreshSite() relies on that to give it no icon.
        if (cityBuildingData.built(building)) continue;
        Site& here = site(building);
        // The place is kept in the Site because refreshSite() creates the icon there later, when
        // build mode opens.
        const auto [x, y] = here.place = player().getBuildingAxises(building);
        const auto dark = packedPicture(fmt::format("images/allcities/city{0}/city{0}_b{1}.png", cityNumber, building));
        here.overlay = cityBuildGroup->image(dark, {.x = x, .y = y, .alpha = 0.9f});
        here.build = cityBuildGroup->circle({.x = x, .y = y, .radius = 50, .alpha = 0.01f});
        here.build->onTouch([this, building](const Touch& touch) {
            if (touch.phase == Touch::began) playSound(sounds::BTN_BUILD);
            if (touch.phase == Touch::ended) touchBuilding(building);
            return true;
        });
    }
}

void CityBuildUI::createStarsUI() {
    for (size_t i = 0; i < starsArr.size(); ++i) {
        const Point at = screen().middle() + starPlaces[i];
        // Pictures count from 1 and the array from 0: i = 0 is "star1", at 235 left of the middle
        // and 20 above it. refresh() decides which are grey.
        starsArr[i] = cityBuildGroup->image(art::cityBuild[fmt::format("star{}", i + 1)], {.x = at.x, .y = at.y});
    }
}

void CityBuildUI::createBuildModeUI() {
    const auto middle = screen().middle();
    // The banner hangs on the page's group, not on buildModeGroup, so it can drop in while the
    // panel is faded out during a claim.
    cityCompleteImg = cityBuildGroup->group({.x = middle.x, .y = middle.y + completeY});
    cityCompleteImg->image(art::cityBuild["city_complete"]);
    fitted(*cityCompleteImg, "COMPLETE", {.y = 19, .size = 55, .maxWidth = 270, .outline = ink::line, .outlineColor = ink::gold});

    buildModeGroup = cityBuildGroup->group({.x = middle.x, .y = middle.y});
    // A group of its own, since refreshPanel() moves the whole counter when the city is finished.
    counter = buildModeGroup->group();
    hammerBackImg = counter->image(art::cityBuild["requirement_sleeve"]);
    counter->circle({.x = -50, .y = -3, .radius = 36, .color = ink::panel});
    counter->circle({.x = -50, .y = -3, .radius = 32, .color = rgb(0xFFFAEC)}); // dark items show on it too
    counter->image(collectionIcon(cityNumber), {.x = -50, .y = -2});
    hammerCountTxt =
        fitted(*counter, "0", {.x = 24, .y = -3, .size = 40, .maxWidth = 84, .translate = false, .outline = ink::line});

    buildModeImg = buildModeGroup->group({.y = labelY + 4});
    buildModeImg->image(art::cityBuild["buildmode"]);
    buildModeImg->text("Build Mode",
                       {.x = 28, .y = -3, .size = 40 * byLanguage({{"ru", 0.8f}}), .maxWidth = 205, .outline = ink::line});

    // The press only notes the time; the release decides. A long press opens nothing and is logged
    // here, while a short one is logged in cityBuildMainListner().
    buildModeBtn = newButton(*buildModeGroup, {.up = art::cityBuild["build_up"],
                                               .down = art::cityBuild["build_down"],
                                               .y = buttonY,
                                               .onPress = [this] { pressedAt = engine().clock.now(); },
                                               .onRelease =
                                                   [this] {
                                                       if (pressWasShort()) cityBuildMainListner();
                                                       else logEvent("buildBtn_mainMenu", cityEventParams(cityNumber));
                                                   },
                                               .txt = {.text = "Build", .size = 54, .outlineColor = ink::green}});
    // The grey twin has the same place as the button, and refreshPanel() shows at most one of
    // them.
    disBuildModeBtn = greyButton(*buildModeGroup, "build_disabled", {0, buttonY}, {.text = "Build", .size = 54});
    buildBtnGlow = buildModeGroup->group({.y = buttonY});
    figure(buildBtnGlow, "Buildbutton", {})->play("animation", {.loop = true});

    rewardsBase = buildModeGroup->group({.y = rewardsY});
    rewardsBase->image(art::cityBuild["cityrewardsbase"]);
    fitted(*rewardsBase, "Rewards", {.x = 52, .y = -24, .size = 30, .maxWidth = 128, .outline = ink::line});
    fitted(*rewardsBase, fmt::format("x{}", treasureSize),
           {.x = 52, .y = 16, .size = 44, .color = rgb(0xFFE958), .maxWidth = 128, .translate = false, .outline = ink::line});

    returnToCityBtn = newButton(
        *cityBuildGroup, {.up = art::cityBuild["backtocities_up"],
                          .down = art::cityBuild["backtocities_down"],
                          .onRelease = [this] { backToCities(); },
                          .txt = {.text = "Back to cities", .size = 42, .x = 36, .maxWidth = 250, .outlineColor = ink::blue}});
    // A button's position is its centre, so half the picture is added to the margin of 12: one 200
    // wide would have its centre 112 from the left edge.
    returnToCityBtn->x = screen().left() + 12 + art::cityBuild.size("backtocities_up").x / 2;
    returnToCityBtn->y = screen().top() + 12 + art::cityBuild.size("backtocities_up").y / 2;
    buildInfoBtn = newButton(*cityBuildGroup, {.up = art::cityBuild["infoup"],
                                               .down = art::cityBuild["infodown"],
                                               .x = screen().right() - 120,
                                               .y = screen().height * 0.76f,
                                               .onRelease = [this] { scope.start(explain()); }});
    // openBuildMode() shows the info button at once, makeWay() the way back only after the lobby's
    // bars have gone.
    returnToCityBtn->visible = buildInfoBtn->visible = false;
}

// An answer that came late, or cash from the shop: what was said and what pulses must not contradict it.
void CityBuildUI::followState() {
    // The old state is kept for one comparison: more stars than before means that a building was
    // finished outside the page's own scene.
    const BuildState before = std::exchange(cityBuildingData, BuildState::of(cityNumber));
    // If the popup's building has been built meanwhile, popup is emptied before the old one
    // shrinks. With the popup on building 3 and news that 3 stands, !popup therefore holds below,
    // and the new star gets its praise in this same pass.
    if (popup && cityBuildingData.built(popup.building)) std::exchange(popup, {}).shrink();
    if (popup.refresh()) checkHint(BuildingCost(cityNumber, popup.building));
    if (!open) return;
    connection().catchUp(); // with a lost answer; between two rounds the lobby doesn't
    if (cityBuildingData.claimed()) cityBuildHint().clear();
    else if (!popup && cityBuildingData.stars() > before.stars()) praise();
    else if (!popup) cityBuildHint().lookAgain();
}

void CityBuildUI::refresh() {
    // block() sets buildBack, and that freezes cityBuildingData at what the player has been told.
    // Whoever blocks has to remove buildBack again, or the page follows nothing more.
    if (!buildBack) followState();
    for (int building = 1; building <= rules::buildingCount; ++building) {
        refreshSite(building);
        // With two stars, numbers 1 and 2 are in colour and 3 to 5 grey.
        starsArr[building - 1]->grey = building <= cityBuildingData.stars() ? 0 : 1;
    }
    cityImg->visible = open;
    refreshPanel();
}

void CityBuildUI::refreshSite(int building) {
    Site& here = site(building);
    // There is no return here: with build removed, the test of here.build below clears the icon
    // too. This runs again on later ticks, when both are gone already.
    if (cityBuildingData.built(building)) {
        here.overlay->remove();
        here.build->remove();
    }
    here.overlay->grey = locked ? 1 : 0;
    here.build->visible = open;
    if (!open || !here.build) {
        // The exchange empties the member, so the icon is cleared once and made anew when build
        // mode opens again.
        if (const auto icon = std::exchange(here.animation, nullptr)) icon->clear();
        return;
    }
    // With the popup on building 2, its icon plays "icon_selectedin" and that of building 4
    // "icon_notselectedin"; if 4 can't be paid for, "icon_notselectedinred".
    std::string clip = !popup ? "icon_animation" : popup.building == building ? "icon_selectedin" : "icon_notselectedin";
    if (!BuildingCost(cityNumber, building).affordable) clip += "red";
    if (!here.animation) {
        here.animation = std::make_shared<AnimationClass>();
        here.animation->createAnimation({.parent = cityBuildGroup,
                                         .x = here.place.x,
                                         .y = here.place.y,
                                         .skeleton = "iconfinal",
                                         .clip = clip,
                                         .scale = 1.2f,
                                         .loop = true});
    } else if (clip != here.clip) {
        // Only on a change, so the 100 ms tick doesn't set the same looping clip over and over.
        here.animation->changeAnimation(clip, {.loop = true});
    }
    here.clip = clip;
}

void CityBuildUI::refreshPanel() {
    // Exactly one phase shapes the panel: building, waiting for the claim, or claimed. toBuild is
    // what remains when neither of the others holds.
    const bool claimed = cityBuildingData.claimed(), toClaim = cityBuildingData.awaitsClaim(), toBuild = !claimed && !toClaim;
    buildModeGroup->visible = !locked;
    cityCompleteImg->visible = claimed;
    hammerBackImg->visible = rewardsBase->visible = !claimed;
    counter->y = claimed ? completedCounterY : 0;
    // The text is set only when the number differs, because this runs ten times a second. A
    // negative count shows as 0.
    if (const auto items = std::to_string(std::max(0, player().getCollections(cityNumber))); items != hammerCountTxt->content())
        hammerCountTxt->set(items);

    buildModeImg->visible = toBuild && open;
    buildModeBtn->visible = toBuild && !open && !greyed;
    disBuildModeBtn->visible = toBuild && !open && greyed;
    // The glow needs just one building that is both missing and payable, and it never shows
    // without the active Build button.
    bool affordable = false;
    for (int building = 1; building <= rules::buildingCount; ++building)
        affordable |= !cityBuildingData.built(building) && BuildingCost(cityNumber, building).affordable;
    buildBtnGlow->visible = buildModeBtn->visible && affordable;

    // The claim buttons are made the first time the city awaits its claim, and then only shown or
    // hidden. Making them also starts the first pulse, so it mustn't happen on each tick.
    if (toClaim && !claimBtn) claimBtnUI();
    claimBtn->visible = toClaim && !greyed;
    disClaimBtn->visible = toClaim && greyed;
}

void CityBuildUI::enableAndDisableUI(bool grey) {
    greyed = grey;
    refresh();
}

// A locked page greys its overlays, hides the panel and makes cityBuildMainListner() refuse to
// open.
void CityBuildUI::locNunLocCityBuildUI(bool lock) {
    locked = lock;
    refresh();
}

// A finger that rests on Build or Claim has changed its mind.
bool CityBuildUI::pressWasShort() const { return engine().clock.now() - pressedAt < 1s; }

// Outside build mode the hint is dropped together with its followUp, which then never runs.
void CityBuildUI::hint(BuildHint which, std::function<void()> followUp) {
    if (open) cityBuildHint().changeHints(cityBuildGroup, which, std::move(followUp));
}

void CityBuildUI::hintNextStep() {
    if (!cityBuildingData.claimed()) hint(cityBuildingData.awaitsClaim() ? BuildHint::pressClaim : BuildHint::tapBuilding);
}

// A second call keeps the blocker that is there, so nested scenes share one, and a single remove()
// lifts it.
void CityBuildUI::block() {
    if (!buildBack) buildBack = blocker(*lobby);
}

// ---- in and out

void CityBuildUI::cityBuildMainListner(std::function<void()> callback) {
    // The state is read afresh, since cityBuildingData may lag behind while the page is blocked.
    // With nothing to open, the callback runs at once, so that a card selection goes on.
    if (locked || BuildState::of(cityNumber).claimed()) {
        if (callback) callback();
        return;
    }
    // An empty callback doesn't overwrite a waiting one. A call while build mode is open still
    // leaves its callback, but doesn't open a second time.
    if (callback) cardSelectionCallback = std::move(callback);
    logEvent("buildBtn_mainMenu", cityEventParams(cityNumber));
    if (!open) scope.start(openBuildMode());
}

Task CityBuildUI::openBuildMode() {
    returnToMM = open = buildInfoBtn->visible = true;
    refresh();
    cityBuildHint().clear();
    if (!cityBuildingData.awaitsClaim()) {
        tutorial().removeAfterFirstGame();
        hint(BuildHint::welcome);
    }
    // Busy lasts until makeWay() is through, since it lives as long as this task's body.
    const Busy busy(*lobby, returnToCityBtn->bounds().middle()); // which comes last
    co_await makeWay();
}

// The lobby's bars slide out, and those of build mode come.
Task CityBuildUI::makeWay() {
    cityBuildCallback(true, false);
    co_await wait(800ms);
    engine().holdPicture();
    returnToCityBtn->visible = true;
    topMenu().cashPurchaseCityBuild(*cityBuildGroup);
}

void CityBuildUI::backToCities() {
    // Read before the return starts, so nothing the return sets off can change the answer. At
    // level 2 with getSHOWDailyTour() at 0 there is no offer; at level 1 there is. A claim calls
    // returnToCitiesListener() directly and so makes no offer.
    const bool introductionDue = player().getCurrentLevel() > 1 && player().getSHOWDailyTour() == 0; // of the daily tournament
    scope.start(returnToCitiesListener());
    if (introductionDue) return;
    adsFlag = true;
    offers().show("return_to_mainMenu");
}

Task CityBuildUI::returnToCitiesListener() {
    player().setCityBuildCount();
    if (player().getIsAllowToShowAds("btc")) {
        // Only an ad needs the blocker here, but a claim arrives with its own; the remove() below
        // lifts either.
        block();
        co_await ads().showInterstitial();
    }
    engine().holdPicture();
    buildBack->remove();
    // open has to be false before the callbacks below, which may look at or reopen this page.
    open = returnToCityBtn->visible = buildInfoBtn->visible = false;
    cityBuildHint().clear();
    popup.buildPopupGroup->remove();
    removebuildBtnAndReward();
    topMenu().removeCashCityBuildIcon();
    // Emptied before it is called, so it runs once and may leave a new one behind. It also makes
    // the return not a plain one; a claim has cleared returnToMM already.
    if (const auto next = std::exchange(cardSelectionCallback, nullptr)) {
        returnToMM = false;
        next();
    }
    cityBuildCallback(false, returnToMM);
    // The player may leave with all five built and the treasure unclaimed; then the button draws
    // attention again.
    if (cityBuildingData.awaitsClaim()) pulseClaimAfter(1500ms);
}

Task CityBuildUI::explain() {
    removebuildBtnAndReward();
    cityBuildHint().clear();
    co_await tutorial().cityBuildInfo(lobby);
    // If build mode has closed in the meantime, hint() drops this.
    hintNextStep();
}
