/*
 * Keeps track of when the tournament's day ends and swaps in the next day's record. takeTimeLeft
 * stores the server's seconds in player(), and the questions about time here read that one
 * countdown. When the seconds jump up, fetchDay asks for the new record and its callback puts it
 * into player().
 */
#include "game/tournament/day.h"

#include "game/connection/connection.h"
#include "game/shell/regional.h"
#include "game/state/player.h"

#include <cmath>

namespace tournament {

bool endsWithin(std::chrono::seconds time) {
    const auto left = player().getDailyTourTimer();
    return left && std::floor(*left) <= static_cast<double>(time.count());
}

bool nextSetWaits() {
    const int played = whole(player().getDailyTourData(), "userGamePlayed"), left = player().getDTRoundsLeft();
    // 0 % roundsASet is 0 too, so played > 0 keeps out a player who has not begun.
    return played > 0 && played % rules::roundsASet == 0 && left > 0 && endsWithin(13min);
}

std::string timeLeft() { return clockTime(std::max(0, static_cast<int>(player().getDailyTourTimer().value_or(0)))); }

void createTimer(const Ref<Text>& label) {
    label->set(timeLeft());
    label->scope().every(1s, [label] { label->set(timeLeft()); });
}

Millis untilNextDay() {
    const std::chrono::seconds left(static_cast<int>(player().getDailyTourTimer().value_or(0)));
    return std::max(0s, Days::untilServerIsReady + left);
}

Later<bool> fetchDay() {
    const Later<bool> fetched;
    connection()
        .settleGoods("connector.entryHandler.fetchData", {{"uid", "ss"}},
                     [](const Record& today) {
                         // Compare before setDailyTourData overwrites the old id. A different
                         // timerId means another day, and DT24Done then makes play() ask for the
                         // payout.
                         if (field(today, "timerId") != field(player().getDailyTourData(), "timerId")) player().setDT24Done(true);
                         player().setDailyTourData(today);
                     })
        .then([fetched](const Goods& goods) { fetched.set(static_cast<bool>(goods)); });
    return fetched;
}

void takeTimeLeft(double seconds) {
    constexpr double drift = 3600; // no clock is that wrong
    // Without a countdown value_or(seconds) makes this false, so a first report fetches nothing.
    // With 500 left, a report of 80000 exceeds 4100 and fetches.
    if (seconds > player().getDailyTourTimer().value_or(seconds) + drift) fetchDay();
    player().setDailyTourTimer(seconds);
}

} // namespace tournament
