/*
 * Builds the lobby, keeps it up to date while it is open, and hides, restores and clears it around
 * rounds. createBackground, createBottomArea and createTopArea must run in that order, since the
 * later ones use what the earlier ones made. A tick once a second in lookAround then picks what to
 * put before the player, and waits until isCalm finds PLAY in plain view. The three waiting flags
 * carry introductions over to such a moment, and player().getInGame() marks the time when cards or
 * a round cover the lobby. Tasks and timers run in scope, which clear closes first.
 */
#include "game/lobby/main_menu_ui.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/kit/play_button.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/lobby/errands.h"
#include "game/offers/icon_ads.h"
#include "game/offers/inapp_message_handler.h"
#include "game/results/unlock_and_level_up.h"
#include "game/shell/firebase.h"
#include "game/shell/system_event_handler.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tournament/day.h"
#include "game/tutorial/tutorial.h"

namespace {
constexpr float AWAY = 300;      // so far the lobby's parts make way for build mode
constexpr float PLAY_ROOM = 420; // of the bar

// What is drawn in front at a point of the stage.
Ref<> frontmost(Group& group, Point at, const Ref<>& except = {}) {
    // Later children are drawn over earlier ones, so the search runs from the last to the first. A
    // group counts just for what is hit inside it: if its box contains the point but none of its
    // children does, the search goes on with what lies below. Nothing found gives a null Ref.
    for (size_t i = group.count(); i-- > 0;) {
        const auto child = group.child(i);
        if (child == except || !child->shown() || isFading(child) || !child->bounds().contains(at)) continue;
        const auto inner = child.as<Group>();
        if (const auto found = inner ? frontmost(*inner, at, except) : child) return found;
    }
    return {};
}
} // namespace

// Compares PLAY's own topmost piece at its middle with the topmost piece of the whole group at
// that point; the same object means that nothing lies over the button. A hidden bar fails as well,
// because the second search skips it. Build mode moves the bar down, hence the test against the
// lower edge of the screen.
bool MainMenuUI::isInPlainView(Group& among, const Ref<>& except) const {
    const Point at = playBtn->bounds().middle();
    const auto face = frontmost(*playBtn, at);
    return face && at.y < screen().bottom() && frontmost(among, at, except).get() == face.get();
}

// The tutorial's lobby hint is left out of the search, so it doesn't hold up introductions as a
// window would.
bool MainMenuUI::isCalm() const {
    return !player().getInGame() && !reconnectUI().isOpen() && isInPlainView(stage(), tutorial().lobbyHint());
}

// One after the other.
void MainMenuUI::introduceIfCalm() {
    // The flags come first because they spare the walk through the stage when nothing waits.
    if (!(tournamentWaits || challengeWaits || looksWait) || !isCalm()) return;
    // One call introduces one thing, and the others keep their flags for a later tick. The first
    // two flags fall as they are used, while looksWait stays up until introduceLooks returns true.
    if (std::exchange(tournamentWaits, false)) icons->topDailyTourAnimation();
    else if (std::exchange(challengeWaits, false)) icons->topDailyChallengeAnimatin();
    else looksWait = !topMenu().introduceLooks();
}

void MainMenuUI::createBackground(Group& scene, std::shared_ptr<AnimationClass> clouds) {
    cloudAnimationObj = std::move(clouds);
    mainMenuGroup = scene.group();
    const auto& screen = ::screen();
    auto backdrop = mainMenuGroup->rect({.x = screen.middle().x,
                                         .y = screen.middle().y,
                                         .width = screen.width + 2,
                                         .height = screen.height + 2,
                                         .color = {0.858f, 0.952f, 0.968f}});
    backdrop->onTouch([this](const Touch& touch) {
        if (touch.phase == Touch::ended) closeCityList();
        return touch.phase == Touch::ended;
    });
    scrollObj = std::make_shared<Scroll>();
    // These callbacks exist before the list of cities does, which is why closeCityList and
    // updateCollection test for it.
    scrollObj->create(mainMenuGroup,
                      {.callback = [this] { closeCityList(); },
                       .updateCollectionCallback = [this] { updateCollection(); },
                       .cityBuildCallback = [this](bool open, bool plainReturn) { mainMenuDiffAreaTrans(open, plainReturn); }});
    logLobby();
    prefetchNextPuzzles();
    registerPushToken();
    scope.every(1s, [this] { lookAround(); });
    scope.every(10s, [] { // not in the same second as all other players
        if (!player().getInGame() && player().isNewUTCDay()) connection().enterAgain();
    });
}

// What may have come while the lobby was open, also in a night's sleep.
void MainMenuUI::lookAround() {
    // In a round or a card selection even the catching up rests; showLobby makes up for it on the
    // way back.
    if (player().getInGame()) return;
    connection().catchUp();
    if (collectDTRwdObj && !connection().isConnected()) collectDTRwdObj->offerAgain(); // what the line has held back
    // While it is unknown who is a guest, mayLogIn returns the icon's present state, so the
    // comparison then causes no rearrangement.
    if (icons && (icons->areOutOfDate() || loginIcon.view->visible != mayLogIn())) arrangeIcons();
    if (!mayCollect()) return;
    // One tick starts one of these, and the order is their precedence: news, late bonuses, results
    // of a round, waiting messages, introductions. What doesn't get its turn is asked for again a
    // second later, if the lobby is calm then.
    if (collectDTRwdObj->hasNews()) scope.start(collectNews());
    else if (collectDTRwdObj->hasLateBonuses()) scope.start(collectDTRwdObj->lateBonuses());
    else if (!player().getGameResults().empty()) scope.start(tellGoodNews());
    else if (!inappMessaging().carryOutWaiting()) introduceIfCalm();
}

Task MainMenuUI::collectNews() {
    co_await collectDTRwdObj->news();
    icons->notifIconDailyQuest();
}

// Of a round that was left before its results.
Task MainMenuUI::tellGoodNews() {
    cityList->changeLockTOunLockTab();
    // A local of the coroutine, so it lives until co_await has brought back the player's choice.
    // The last of the stored results is the one told.
    UnlockAndLevelUp news(mainMenuGroup, RoundResult(player().getGameResults().back()));
    const AfterRound next = co_await news.createUnlockUI();
    if (next.newCity) scrollObj->cityBtnListener(player().getUnLockedCities());
}

// ---- the bar, and the list of cities

void MainMenuUI::createBottomArea() {
    const auto& screen = ::screen();
    player().setCustomAdsData(config.classes.firebase->getFetchedRecord("customPurchase"));

    bottomGrp = mainMenuGroup->group();
    bottomGrp->image(art::mainmenu["bottombar"],
                     {.x = screen.middle().x, .y = screen.bottom() + 1, .width = screen.width + 2, .anchor = bottom});
    // Made before the icons and PLAY, so that the lines lie beneath them.
    partingLines = bottomGrp->group();
    // Must exist before loginArea, which puts its own icon into the left row, and before
    // arrangeIcons, which spreads both rows.
    icons = std::make_unique<FeatureIcons>(bottomGrp, mainMenuGroup);
    loginArea();
    arrangeIcons();

    playBtn = playButton(*bottomGrp, [this](Ref<Button> pressed) { play.handleButtonEvent(pressed); });
    citiesArea();
}

// The free bonus comes and goes, the login comes with the line, and the others make room.
void MainMenuUI::arrangeIcons() {
    // What PLAY leaves free is halved: a screen 1080 wide gives (1080 - 420) / 2 = 330, so the
    // left row takes 0 to 330 and the right one 750 to 1080.
    const float width = screen().width, side = (width - PLAY_ROOM) / 2;
    icons->updateFreeBonus();
    icons->updateEvent();
    loginIcon.view->visible = mayLogIn();
    // spread draws into this group again, so the lines of the previous arrangement have to go
    // first.
    partingLines->removeChildren();
    spread(*partingLines, icons->left, 0, side);
    spread(*partingLines, icons->right, width - side, width);
}

// Without a line nobody knows who is a guest: then it stays as it is.
bool MainMenuUI::mayLogIn() const { return connection().isGuest().value_or(loginIcon.view->visible); }

// Guests may sign in to keep their progress.
void MainMenuUI::loginArea() {
    loginUI.createLoginUI(bottomGrp, {.success = [] { config.ui.loadingScene(true); }});
    loginIcon = BarIcon(*bottomGrp);
    loginIcon.show(art::mainmenu["loginup"]);
    fitted(*loginIcon.picture, "Bonus", {.y = 26, .size = 32, .maxWidth = 104, .outline = ink::line, .outlineColor = ink::gold});
    loginIcon.name("Login");
    loginIcon.onTap([this] { loginUI.loginBonusPopup(); }, sounds::BUTTON_SLEEVE);
    // Stays hidden until the connection knows that the player is a guest; arrangeIcons then shows
    // it.
    loginIcon.view->visible = false;
    // The row holds the address of this member, not a copy, so the lobby must stay where it is in
    // memory. At the front it is the first icon of the left row.
    icons->left.insert(icons->left.begin(), &loginIcon);
}

void MainMenuUI::citiesArea() {
    rightSideGrp = mainMenuGroup->group();
    iconAds().create(*rightSideGrp, screen().width - 120, screen().height * 0.22f); // the list slides over it
    cityList = std::make_unique<CityList>(CityListOptions{.parent = rightSideGrp,
                                                          .onCity = [this](int city) { mainCityListener(city); },
                                                          .onTab =
                                                              [this] {
                                                                  player().setTutorial("navigate");
                                                                  player().setCityCounter(-1);
                                                                  notifIcon();
                                                              }});
    cityNotifGroup = NewsBadge(*cityList->levelsImg, {-50, -96});
    notifIcon();
    // A stored city beyond the unlocked ones falls back to the first: with 5 unlocked, 7 becomes
    // 1.
    if (player().getActiveCity() > player().getUnLockedCities()) player().setActiveCity(1);
    const int city = player().getActiveCity();
    scrollObj->cityBtnListener(city);
    cityList->choose(city);
    // Comes last, as the clouds now open on what has been built. The task reaches for
    // collectDTRwdObj after they have parted, so createTopArea must have run by then.
    scope.start(arrive());
}

void MainMenuUI::closeCityList() {
    if (cityList) cityList->close();
}

// The clouds part; then whoever has something to say to the player may.
Task MainMenuUI::arrive() {
    // The callback holds its own copy of this Later, through which it wakes the coroutine.
    Later<> parting;
    cloudAnimationObj->playSecondANimation([parting] { parting.set(); });
    co_await parting;
    co_await wait(1s);
    const auto next = co_await collectDTRwdObj->rewardOrder();
    icons->notifIconDailyQuest();
    // The meeting with Wexley takes precedence; in that case no introduction of the challenge is
    // noted.
    if (next == CollectRewardDT::Next::cityTutorial || beforeFirstGame()) co_await meetWexley();
    else challengeWaits = next == CollectRewardDT::Next::challengeIntroduction;
    introduceIfCalm();
}

// At the first visit he introduces himself and the cities; until the first round he points at PLAY.
Task MainMenuUI::meetWexley() {
    // Build mode has the bar at y above 0, see mainMenuDiffAreaTrans.
    if (player().getInGame() || bottomGrp->y > 0) co_return; // the player was quicker, and is playing or building
    const auto pause = darken(*mainMenuGroup, veils::deep);  // as it stays under his words
    co_await wait(200ms);
    lighten(pause);
    const bool forced = co_await tutorial().cityBuilding(mainMenuGroup);
    if (forced) co_await tutorial().cityBuildInfo(mainMenuGroup);
    // This PLAY goes the same way as the bar's own. The guard ties the callback to this visit,
    // since the tutorial isn't part of the lobby.
    tutorial().createPlayBtn(mainMenuGroup, scope.guard([this](Ref<Button> pressed) { play.handleButtonEvent(pressed); }),
                             forced);
}

void MainMenuUI::mainCityListener(int city) {
    // Drops a choice made while another change is still waiting for its clouds. changeCity raises
    // the flag again.
    if (std::exchange(cityTabFlag, false)) scope.start(changeCity(city));
}

// Behind the clouds the lobby goes to another city.
Task MainMenuUI::changeCity(int city) {
    const auto untouchable = blocker(*mainMenuGroup, {.color = white});
    // True comes from the animation, false from the timer below, so the wait ends even if the
    // clouds don't report back.
    Later<bool> covered;
    cloudAnimationObj->createCloudAnimation({.parent = mainMenuGroup,
                                             .x = screen().middle().x,
                                             .y = screen().middle().y,
                                             .skeleton = "clouds",
                                             .clip = "cloudanimationin",
                                             .completed = [covered] { covered.set(true); }});
    auto patience = scope.after(15s, [covered] { covered.set(false); });
    const bool closed = co_await covered;
    patience.cancel();
    // Raised on both outcomes, or a timeout would leave the list of cities without effect for the
    // rest of the visit.
    cityTabFlag = true;
    if (closed) {
        // After a timeout the old city stays, because the switch would be seen without the clouds.
        player().setActiveCity(city);
        scrollObj->cityBtnListener(city);
        Later<> parting;
        cloudAnimationObj->playSecondANimation([parting] { parting.set(); });
        co_await parting;
        co_await wait(600ms);
    }
    // Lies over the lobby until the clouds are gone, or until the wait was given up.
    untouchable->remove();
}

void MainMenuUI::updateCollection() {
    if (cityList) cityList->choose(player().getActiveCity());
    notifIcon();
}

void MainMenuUI::notifIcon() { cityNotifGroup.set(player().getCityCounter()); }

// ---- the top bar

void MainMenuUI::createTopArea() {
    listenToResume();
    // The callbacks go to objects that don't belong to the lobby, so they are guarded by its
    // scope.
    topMenu().onVip(scope.guard([this] { cbBtnVIPandMainMenu(); }));
    topMenu().createTopArea({.group = mainMenuGroup,
                             .openProfileCallback = scope.guard([this] { closeCityList(); }),
                             .eventCallback = scope.guard([this] {
                                 icons->event_notificationIcon();
                                 icons->notifIconDailyQuest();
                             }),
                             .callClear = scope.guard([this] { callClear(); }),
                             .updateMainMenuCallback = scope.guard([this] { arrangeIcons(); }),
                             .newLooksCallback = scope.guard([this] {
                                 // The flag is set before the attempt: if the moment isn't calm,
                                 // lookAround tries again.
                                 looksWait = true;
                                 introduceIfCalm();
                             })});
    checkTutorail();
    rightSideGrp->toFront(); // the list of cities lies over the top bar
    // Until this is filled mayCollect is false, and the ticks collect and introduce nothing.
    collectDTRwdObj.emplace(mainMenuGroup);
}

void MainMenuUI::listenToResume() {
    config.classes.systemEventHandler->setResume(scope.guard([this] { onResume(); }));
}

// Hints end with the tutorial, or when the player has found everything without it.
void MainMenuUI::checkTutorail() {
    const Record& hints = engine().preferences->get("tutorial");
    // A value that isn't an object counts as not seen, and one hint that is still false is enough
    // to keep the tutorial.
    const bool seen = hints.is_object() && std::all_of(hints.begin(), hints.end(), [](auto& hint) { return hint != false; });
    if (player().getTutorial("finished") || seen) tutorial().clear();
}

void MainMenuUI::onResume() {
    connection().request("connector.entryHandler.getAllTimer", {{"a", 1}}, scope.guard([](const Record& reply) {
        player().setExtraData(field(reply, "extraDetails"));
        // Without a figure the time known so far stays. Otherwise it is divided by 1000 first:
        // 90000 is passed on as 90.
        if (const Record& left = field(reply, "dailyTourTimer"); !left.is_null()) tournament::takeTimeLeft(asNumber(left) / 1000);
        // Told after both updates, so that listeners read the new values.
        player().timersChanged.tell();
    }));
}

void MainMenuUI::cbBtnVIPandMainMenu() {
    if (!player().getVIP()) return;
    scrollObj->replaceCashRollObj();
    connection().request("connector.entryHandler.premiumRewardPowerUp", {{"isVIP", true}},
                         [](const Record& reply) { player().setVIPPowerUps(field(reply, "mainPowerUps")); });
}

// ---- rounds cover the lobby, build mode pushes it aside

void MainMenuUI::visibleBottomBtn(bool shown) {
    // Shown in both cases, so a caller that wants it hidden has to do that afterwards, as
    // hideLobbyForRound does.
    topMenu().setVisible(true);
    if (shown) {
        icons->updateDailyTour();
        cityList->changeLockTOunLockTab();
        updateCollection();
        scrollObj->startKeyTreasure(player().getActiveCity());
    } else {
        scrollObj->hideKeyTreasure();
        tutorial().removeLobbyHint();
    }
    // Card selection counts as in game too. This is what silences lookAround and isCalm while the
    // lobby is covered.
    player().setInGame(!shown);
    bottomGrp->visible = rightSideGrp->visible = shown;
    iconAds().setVisibilty(shown);
}

void MainMenuUI::coverForCards() {
    visibleBottomBtn(false);
    // The lock, build mode and the dice are switched back in showLobby; the selection may free the
    // dice earlier through enableRollBtn.
    scrollObj->isLockedFunction(true);
    scrollObj->enableDisableCityBuild(false, player().getActiveCity());
    enableRollBtn(false);
}

void MainMenuUI::enableRollBtn(bool on) { scrollObj->enableRollBtn(on, player().getActiveCity()); }

void MainMenuUI::hideLobbyForRound() {
    visibleBottomBtn(false);
    topMenu().setVisible(false);
    listenToResume();
}

void MainMenuUI::restoreLobby() {
    showLobby();
    // With the tutorial's PLAY still up, its step isn't marked as done and nothing else is
    // introduced.
    if (const auto overlay = tutorial().playOverlay()) return overlay->toFront(); // its PLAY has led nowhere
    player().setTutorial("gameplay");
    tutorial().dailyReward(icons->timerFrame, mainMenuGroup);
    // Noted first and then tried, so the tournament isn't lost if something lies over PLAY now.
    tournamentWaits = true;
    introduceIfCalm();
}

void MainMenuUI::showLobby() {
    player().setScreen("mainmenu");
    // Needs createTopArea to have run, as there is no test for an empty collectDTRwdObj here.
    collectDTRwdObj->offerAgain();
    connection().catchUp(); // the visit may be short
    topMenu().closeSlide(); // an open menu is that of the screen before
    const int city = player().getActiveCity();
    // From here on the opposite of coverForCards, for the city that is active now.
    scrollObj->isLockedFunction(false);
    scrollObj->enableRollBtn(true, city);
    scrollObj->enableDisableCityBuild(true, city);
    art::game.release();
    visibleBottomBtn(true);
    arrangeIcons();
    icons->event_notificationIcon();
    icons->notifIconDailyQuest();
    icons->notifIconPuzzle();
    listenToResume();
    topMenu().placeBefore(rightSideGrp); // and not the list to the front: a window may be open
}

void MainMenuUI::mainMenuDiffAreaTrans(bool hide, bool plainReturn) {
    // Joined with |= so that opening build mode doesn't drop an introduction that already waits.
    // It is left to lookAround, since the bar is still on its way up.
    tournamentWaits |= !hide && plainReturn;
    closeCityList();
    const Ease ease = hide ? Ease::in : Ease::out; // gently where it can be seen
    move(bottomGrp, {.y = hide ? AWAY : 0, .time = 600ms, .ease = ease});
    move(rightSideGrp, {.x = hide ? AWAY : 0, .time = 1s, .ease = ease});
    topMenu().slide(hide);
    scrollObj->arrowDisableNEnable(!hide);
    icons->notifIconDailyQuest();
}

// ---- the end of the visit

void MainMenuUI::callClear() { config.ui.loadingScene(true); } // which ends this lobby

void MainMenuUI::clear() {
    // scrollObj doubles as the mark of a built lobby: the destructor calls this too, and then a
    // second pass, or one before createBackground, does nothing.
    if (!scrollObj) return;
    // Comes before the parts are taken down, because the tasks and guarded callbacks use them.
    scope.close();
    collectDTRwdObj.reset();
    loginUI.clear();
    cloudAnimationObj->clear(); // the clouds stand above everything
    scrollObj->clear();
    scrollObj = nullptr;
    topMenu().clear();
    reconnectUI().clear();
    // The state outlives this lobby, and the next one must not start as if it were covered.
    player().setInGame(false);
    mainMenuGroup->remove();
}
