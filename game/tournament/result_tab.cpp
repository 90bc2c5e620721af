/*
 * Shows the top score once the player's rounds are used up and offers to buy more. show() holds
 * the window in its own coroutine and waits for left(), so both buttons and the clock end it
 * through close(). A check each second swaps the offer for a grey button when a set no longer fits
 * into the day.
 */
#include "game/tournament/result_tab.h"

#include "game/shell/regional.h"
#include "game/state/player.h"
#include "game/tournament/day.h"
#include "game/tournament/pieces.h"

using namespace tournament;

Async<bool> ResultTab::show(Ref<Group> host) {
    ResultTab tab(host);
    co_await tab.left();
    co_return tab.leaving;
}

ResultTab::ResultTab(const Ref<Group>& host)
    : Popup({.panel = art::dailyTour["daily-tournament_result_ui"], .veil = 0.01f, .parent = host}) {
    addTitle(*this, "DAILY TOURNAMENT RESULT");
    label(*view, "After your last 5 rounds", {.y = -275, .size = 52, .room = 1400});
    plate(*view, {0, -105}, 760, 240);
    label(*view, "Your Top Score", {.y = -172, .size = 56, .room = 700});
    value(*view, grouped(player().getDTTopScore()), {.y = -65, .size = 120, .room = 700, .color = gold});
    label(*view, "Play another 5 rounds to beat your score", {.y = 78, .size = 56, .room = 1500});
    label(*view, "Only your top score will count", {.y = 142, .size = 42, .room = 1500});
    label(*view, "Payout in", {.y = 295, .size = 44, .room = 460});
    createTimer(value(*view, "", {.y = 368, .size = 80, .color = gold}));

    constexpr Point buyAt{500, 345};
    wideButton(*view, "return_blue_button", {-buyAt.x, buyAt.y}, "Return to Lobby", [this] {
        // Set before close(), because show() reads it as its result once the window is left.
        leaving = true;
        close();
    });
    greenButton = wideButton(*view, "play_green_button", buyAt, "$1.99 Play Again", [this] { scope.start(buy()); });
    // It shares its place with the green button; watchTheDay shows exactly one of the two.
    lockedButton2 = lockedButton(*view, buyAt);
    watchTheDay();
    scope.every(1s, [this] { watchTheDay(); });
}

void ResultTab::watchTheDay() {
    lockedButton2->visible = !fitsASet();
    greenButton->visible = fitsASet();
    // When the day ends or rounds turn up, leaving is still false, so the caller stays in the
    // tournament.
    if (isOver() || player().getDTRoundsLeft() != 0) close(); // a purchase may also arrive late
}

Task ResultTab::buy() {
    // A purchase that fails or is cancelled leaves the window open for another try.
    if (co_await buyTour(greenButton)) close();
}
