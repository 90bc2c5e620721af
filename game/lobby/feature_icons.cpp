/*
 * Builds the feature icons of the lobby's bar and keeps their badges, lock and visibility in step
 * with the player's state. `left` and `right` hold pointers to the icons, which are members, so
 * the object must stay where it was made. Windows that open through `visit` have the badges
 * counted again when they close. An introduction lays a dark cover with a second copy of one icon
 * over the lobby, one at a time, and its tap leads to the same window as the icon in the bar.
 */
#include "game/lobby/feature_icons.h"

#include "engine/engine.h"
#include "game/daily/daily_challenge_ui.h"
#include "game/events/halloween_game_ui.h"
#include "game/events/puzzle_scroll.h"
#include "game/kit/dialog.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/quests/quest_popup.h"
#include "game/shell/config.h"
#include "game/shell/firebase.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tutorial/tutorial.h"

#include <algorithm>

namespace {
Record day() { return {{"dayId", player().getNoOfGameDays()}}; }
bool eventRuns() { return !player().getEventName().empty(); }
} // namespace

FeatureIcons::FeatureIcons(Ref<Group> bar, Ref<Group> lobby) : bar(std::move(bar)), lobby(std::move(lobby)) {
    // The order of these calls decides the order in `left` and `right`, except that
    // `createFreeBonusIcon` puts its icon at the front: free bonus, event, puzzles.
    createDailyTour();
    createDailySpin();
    createDailyChallengeIcon();
    createEventIcon();
    showPuzzleIcon();
    createFreeBonusIcon();
}

// Whatever the player does in a window may change the badges.
Task FeatureIcons::visit(Task window) {
    // The window is awaited to its end first; an earlier count would miss what the player claims
    // in it.
    co_await std::move(window);
    notifIconDailyQuest();
    event_notificationIcon();
    notifIconPuzzle();
}

// ---- the daily tournament

void FeatureIcons::createDailyTour() {
    dailyTour = BarIcon(*bar);
    dailyTour.name("Daily Tournament_1", "Daily Tournament_2");
    left.push_back(&dailyTour);
    dailyTour.onTap([this] {
        if (player().getCurrentLevel() > 1 && !player().getInGame()) openDailyTour();
    });
    updateDailyTour();
}

void FeatureIcons::updateDailyTour() {
    const bool locked = player().getCurrentLevel() <= 1;
    const std::string clip = locked ? "dailytourlocked" : "dailytournament";
    // `animName` remembers the clip that plays. It is empty at first, so the first call goes
    // through; later ones do something only when the lock changes.
    if (clip == animName) return;
    dailyTour.play("dailytournament", animName = clip, 1.15f);
    reachLvl->remove();
    if (!locked) return;
    const auto& texts = *config.classes.translations;
    reachLvl = dailyTour.view->group({.y = BarIcon::pictureY - 82});
    // The parts are already translated, hence `translate = false`. The words come before their
    // plate because it takes its width from them: words 170 wide get a plate of 200, which then
    // goes behind them.
    const auto words =
        fitted(*reachLvl, fmt::format("{}{}{}", texts.find("Reach Level_1"), betweenWords(), texts.find("Reach Level_2")),
               {.size = 31, .color = rgb(0xFFE45C), .maxWidth = 200, .translate = false});
    reachLvl
        ->rect({.width = words->width + 30,
                .height = 40,
                .color = ink::violet,
                .corner = 20,
                .stroke = 3,
                .strokeColor = rgb(0xFFC933)})
        ->toBack();
}

void FeatureIcons::openDailyTour() {
    logEvent("Daily_Tour_btn_mainMenu", day());
    scope.start(visit(config.ui.dailyTournament(lobby)));
}

void FeatureIcons::topDailyTourAnimation() {
    if (player().getCurrentLevel() <= 1 || player().getSHOWDailyTour() != 0) return;
    // Set before the introduction shows, so that it comes only once even if it runs out untouched.
    // On level 1 the function has already returned, and the introduction is kept for later.
    player().setSHOWDailyTour(1);
    auto& icon =
        introduce(dailyTour, {.words = "You unlocked Daily Tournament. Compete with others and come on top of the leaderboard.",
                              .y = screen().middle().y,
                              .time = 6s,
                              .open = [this] { openDailyTour(); }});
    icon.play("dailytournament", "dailytournament");
}

// ---- the daily spin

void FeatureIcons::createDailySpin() {
    dailySpin = BarIcon(*bar);
    left.push_back(&dailySpin);
    dailySpin.play("wheel_spin_final", "idle", 1.2f);
    dailySpin.onTap([this] { scope.start(openDailySpin()); });
    timerFrame = dailySpin.view->rect({.y = -96, .width = 170, .height = 192, .alpha = 0});
    dailySpinObj.emplace([this](const std::string& caption) { dailySpin.rename("FREE_Daily Spin", caption); });
    scope.after(500ms, [this] { tutorial().dailyReward(timerFrame, lobby); });
}

Task FeatureIcons::openDailySpin() {
    // The window gets the middle of the wheel in stage coordinates. When it returns false, neither
    // the top bar nor the tutorial is called.
    if (!co_await dailySpinObj->open(lobby, dailySpin.view->toStage({0, BarIcon::pictureY}))) co_return;
    topMenu().updateData();
    tutorial().rollBtn(lobby);
}

// ---- the daily challenge

void FeatureIcons::createDailyChallengeIcon() {
    // Runs when the stored day isn't today's UTC day, and before `notifIconDailyQuest` below reads
    // the claims.
    if (player().getDailyChallengeDay() != player().getUTCDayId()) {
        startDailyChallenge(5);
        player().saveTierValues(0);
    }
    dailyChallenge = BarIcon(*bar);
    left.push_back(&dailyChallenge);
    dailyChallenge.play("dailyicon", "idle2", 1.05f);
    dailyChallenge.name("Daily Challenge");
    dailyChallenge.onTap([this] { openDailyQuests(); });
    notifIconDailyQuest();
}

void FeatureIcons::openDailyQuests() {
    logEvent("button_dailyChallengeIcon", day());
    // Cleared at the tap; `visit` counts again after the window, so the badge comes back if
    // something is still unclaimed.
    dailyChallenge.badge.set(0);
    scope.start(visit(QuestPopup::show(lobby)));
}

void FeatureIcons::topDailyChallengeAnimatin() {
    if (player().getSHOWDailyChallenge() != 0) return;
    player().setSHOWDailyChallenge(1);
    auto& icon = introduce(dailyChallenge, {.words = "You unlocked Daily Challenge. Complete the task and get awesome rewards.",
                                            .y = screen().height * 2 / 3,
                                            .time = 3s,
                                            .open = [this] { openDailyQuests(); }});
    icon.show(art::mainmenu["dailyquesticon"]);
}

void FeatureIcons::notifIconDailyQuest() {
    // Only entries equal to 1 count: {1, 0, 2} and {1} give a badge of 2.
    const auto waiting = [](const auto& claims) { return std::count(claims.begin(), claims.end(), 1); };
    dailyChallenge.badge.set(
        static_cast<int>(waiting(player().getnotClaimedDailyChest()) + waiting(player().getNotClaimedWeeklyChest())));
}

// ---- the event

void FeatureIcons::createEventIcon() {
    eventIcon = BarIcon(*bar);
    right.push_back(&eventIcon);
    eventIcon.play("halloweenicon", "idle", 0.9f);
    if (config.classes.translations->newLang() == "ko") eventIcon.name("VUZIV'E DEDOVUV");
    else eventIcon.name("VUZIVE DEDOVUV_1", "VUZIVE DEDOVUV_2");
    eventIcon.onTap([this] {
        player().setPotionsCounter(-1);
        event_notificationIcon();
        logEvent("event_icon", player().commonEventParams());
        scope.start(visit(HalloweenGameUI::show(lobby)));
    });
    event_notificationIcon();
    updateEvent();
}

void FeatureIcons::updateEvent() { eventIcon.view->visible = eventRuns(); }

// The counter adds up colours, chests and totals alike: it only tells that there is news.
void FeatureIcons::event_notificationIcon() { eventIcon.badge.set(std::min(player().getPotionsCounter(), 1)); }

// ---- the puzzles

void FeatureIcons::showPuzzleIcon() {
    puzzleIcon = BarIcon(*bar);
    right.push_back(&puzzleIcon);
    puzzleIcon.show(art::mainmenu["Puzzleicon"]);
    puzzleIcon.name("Puzzle_1", "Puzzle_2");
    puzzleIcon.onTap([this] {
        Record event = puzzleEventParams();
        event["puzzleString"] = player().getPuzzleStringCal();
        logEvent("icon_puzzle", event);
        scope.start(visit(PuzzleScroll::show(lobby)));
    });
    notifIconPuzzle();
}

void FeatureIcons::notifIconPuzzle() { puzzleIcon.badge.set(player().getNotClaimedReward()); }

// ---- power-ups for videos

void FeatureIcons::createFreeBonusIcon() {
    freeBonus = BarIcon(*bar);
    right.insert(right.begin(), &freeBonus);
    freeBonus.show(art::cityUnlock["freebonusicon"]);
    freeBonus.name("Free Bonus");
    freeBonus.onTap([this] {
        // `watching` stays set until `freeBonus` has ended, so that another tap meanwhile doesn't
        // start a second one.
        if (!watching) scope.start(watchForBonus());
    });
    updateFreeBonus();
}

void FeatureIcons::updateFreeBonus() { freeBonus.view->visible = AdsInAppPopup::offersFreeBonus(); }
// Compares what is shown with what the rules say now and changes nothing itself; `updateFreeBonus`
// and `updateEvent` do that for the two icons.
bool FeatureIcons::areOutOfDate() const {
    return freeBonus.view->visible != AdsInAppPopup::offersFreeBonus() || eventIcon.view->visible != eventRuns();
}

Task FeatureIcons::watchForBonus() {
    watching = true;
    co_await AdsInAppPopup::freeBonus(lobby);
    watching = false;
}

// ---- introductions: the screen goes dark but for the icon, and a hand points at it

BarIcon& FeatureIcons::introduce(const BarIcon& icon, Intro intro) {
    // Has to come first: `showGrp` is about to hold the new group, and `endIntro` could then no
    // longer remove the old one.
    endIntro();
    showGrp = lobby->group();
    darken(*showGrp, veils::deep);
    shownIcon = BarIcon(*showGrp);
    shownIcon.onTap([this, open = std::move(intro.open)] {
        endIntro();
        open();
    });
    // Brings name and place. The picture comes from the callers, through the returned reference;
    // it leads to a member that the next introduction fills anew.
    shownIcon.nameLike(icon);
    auto hand = std::make_shared<AnimationClass>();
    // The hand stands 120 to the right of the icon, at the height of its picture. Its x is taken
    // from the bar unchanged, so bar and lobby need the same horizontal origin.
    hand->createAnimation({.parent = showGrp,
                           .x = icon.view->x + 120,
                           .y = screen().bottom() + BarIcon::pictureY,
                           .skeleton = "pointer",
                           .clip = "pointer_left",
                           .loop = true});
    announcement(*showGrp, intro.words, intro.y);
    closeTimer = scope.after(intro.time, [this] { endIntro(); });
    return shownIcon;
}

void FeatureIcons::endIntro() {
    // After a tap the timer may still be running, and it would end whatever introduction shows by
    // then.
    closeTimer.cancel();
    leaveDusk(showGrp, veils::deep);
    showGrp->remove();
}
