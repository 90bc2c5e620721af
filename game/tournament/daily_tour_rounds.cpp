// From Play through card selections, rounds and their results, back to the tournament's lobby.
#include "game/tournament/daily_tour.h"

#include "game/connection/connection.h"
#include "game/connection/online.h"
#include "game/daily/payouts.h"
#include "game/kit/busy.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/veil.h"
#include "game/results/tournament_result_ui.h"
#include "game/round/card_selection_t.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "game/tournament/day.h"
#include "game/tournament/pieces.h"
#include "game/tournament/result_tab.h"

using namespace tournament;

namespace {
int roundsPlayed() { return whole(player().getDailyTourData(), "userGamePlayed"); }

Task learnDay() {
    co_await nextFrame();                                // by then the server knows that the round was left
    if (!co_await fetchDay()) connection().enterAgain(); // which tells it too
}

// False: the player has left them by the side menu.
Async<bool> showRoundResults(Ref<Group> host, bool hasNews) {
    Later<bool> goesOn;
    Scope panel;
    topMenu().setReturnListener(panel.guard([goesOn] { goesOn.set(false); }));
    panel.start([](Ref<Group> host, bool hasNews, Later<bool> goesOn) -> Task {
        co_await TournamentResultUI::show(host, hasNews);
        goesOn.set(true);
    }(host, hasNews, goesOn));
    co_return co_await goesOn;
}
} // namespace

Task DailyTour::play() {
    Record event = holdings();
    event["paidOrFree"] = field(player().getDailyTourData(), "gameMode").size() > 1 ? "paid" : "free";
    logEvent("play_dailyTournament_button", event);
    playing = true;
    const Busy busy(*dailyTourGroup, {playButton->x, playButton->y});
    if (player().getDT24Done()) co_await askForPayout();
    co_await selectCards();
}

// Its popup stands over all that follows.
Task DailyTour::askForPayout() {
    const auto reply = co_await connection().request("connector.entryHandler.getWinningReward", {{"a", 1}});
    if (!reply || isFailure(*reply) || reply->contains("noReward")) co_return;
    player().setDT24Done(false);
    player().setDTRewards(*reply);
    const auto above = stage().group();
    scope.onClose([above] { above->remove(); });
    scope.start([](Ref<Group> host) -> Task { co_await createRewardTab(host); }(above));
}

Task DailyTour::selectCards() {
    playing = true;
    engine().holdPicture(300ms); // until the cards show
    if (!co_await isOnline()) {
        reconnectUI().create(true);
        co_return comeBack();
    }
    leaveDusk(layer, veil->alpha);
    layer->visible = false;
    behind.cover();
    ring = Animation::create({.skeleton = "progresscirlce", .parent = host, .x = screen().middle().x, .y = screen().middle().y});
    ring->playWithDelay("progress", 30ms, {.loop = true});
    co_await wait(30ms);

    selection = CardSelectionT::create({.parent = host,
                                        .listener = scope.guard([this](PlayStep step) { scope.start(afterRound(step)); }),
                                        .onClose = scope.guard([this](bool started) {
                                            playedBefore = roundsPlayed();
                                            // A round that has begun counts, also unheard while the game was away; and who gets
                                            // no cards may have had the last one.
                                            if (!started) stage().scope().start(learnDay());
                                            started ? behind.hideForRound() : comeBack();
                                        }),
                                        .enableRollBtn = behind.enableRollBtn});
    ring->getGroup()->toFront();
    selection->show();
    if (co_await selection->joinRoom()) selection->showOffers(); // without a seat it closes
    endWaiting();
}

Task DailyTour::afterRound(PlayStep step) {
    if (step.reason == PlayStep::turnedBack) { // just as the round began, and it counts
        stage().scope().start(learnDay());
        co_return comeBack();
    }
    if (!step.afterRound()) { // the selection was given up while the game was in the background
        if (!playing && playButton->visible && opened->count() == 0) co_await selectCards();
        co_return;
    }
    if (roundsPlayed() == playedBefore && !isOver()) co_await askForDay();
    const bool goesOn = step.reason == PlayStep::newCity || co_await showRoundResults(host, roundsPlayed() != playedBefore);
    if (player().getDTRoundsLeft() == 0) co_await fiveGamesCB();
    else if (!goesOn || isOver() || nextSetWaits()) comeBack();
    else co_await selectCards();
}

// A round broke off: the server knows whether it counts. A line that was cut is back in a moment.
Task DailyTour::askForDay() {
    const Busy busy(*host);
    for (int second = 0; second < 10 && !connection().isConnected(); ++second) co_await wait(1s);
    co_await learnDay();
}

// The last round that the player owns is over.
Task DailyTour::fiveGamesCB() {
    comeBack();
    if (!fitsASet()) co_return; // it invites to play another one
    view->visible = false;      // behind its result
    const bool leaving = co_await ResultTab::show(openWindow());
    view->visible = true;
    if (leaving) close();
    else update();
}

void DailyTour::comeBack() {
    endWaiting();
    playing = false;
    behind.restore();
    layer->visible = true;
    layer->toFront();
    watchTheDay();
}

void DailyTour::endWaiting() {
    if (const auto turning = std::exchange(ring, nullptr)) turning->destroy();
}
