/*
 * Takes in records of the daily tournament and keeps the day's wheel spins in the preferences. A
 * tournament record passes through setDailyTourData() to setDailyTourTimer(), which closes a
 * finished day before it sets the end of the next. Until then getTierValues() gives 0, whatever is
 * stored.
 */
#include "game/state/daily.h"

#include <cmath>

namespace {
// The spins are kept as binary digits of another number, so that nobody just writes a better tier into the file.
constexpr int64_t factor = 7919, shift = 104729, factor2 = 13, shift2 = 271;

// For 0 spins the code is 104729 * 13 + 271 = 1361748, written in binary with the highest digit
// first.
std::string scrambled(int spins) {
    std::string digits;
    for (int64_t code = (spins * factor + shift) * factor2 + shift2; code > 0; code /= 2)
        digits.insert(digits.begin(), static_cast<char>('0' + code % 2));
    return digits;
}

// Undoes scrambled() step by step in reverse. A code of 0 comes to about -13 spins, which is out
// of range and gives 0.
int unscrambled(std::string_view digits) {
    double code = 0;
    for (const char digit : digits) code = code * 2 + (digit == '1');
    const double spins = std::round(((code - shift2) / factor2 - shift) / factor);
    return spins >= 0 && spins <= 6 ? static_cast<int>(spins) : 0;
}
} // namespace

// What the last day has left due stays so.
void Daily::setDailyTourTimer(const Record& seconds) {
    const auto left = secondsFrom(seconds);
    if (!left) return;
    // Must come before endServersDayIn(): once the new end is set, the old spins would count for
    // the new day.
    if (days.isServersDayOver()) {
        payoutDue = wheelResetDue = true;
        saveTierValues(0);
    }
    days.endServersDayIn(*left);
}

void Daily::setDailyTourData(const Record& record) {
    if (!record.is_object()) return;
    tournament = record;
    // The time left comes in ms, and the timer takes seconds.
    setDailyTourTimer(number(tournament, "remainTime", NAN) / 1000);
    days.setUTCDayId(field(tournament, "timerId"));
}

void Daily::setGameMode(const Record& list) {
    if (tournament.is_object() && !list.is_null()) tournament["gameMode"] = list;
}

int Daily::getDTRoundsLeft() const {
    return static_cast<int>(listFrom(field(tournament, "gameMode")).size()) * rules::roundsASet -
           whole(tournament, "userGamePlayed");
}

int Daily::getDTTopScore() const {
    const auto scores = rules::scoresOfSets(numbersFrom(field(tournament, "coins")));
    return scores.empty() ? 0 : std::ranges::max(scores);
}

void Daily::setDailyTourPrevData(const Record& rows) {
    if (rows.is_array()) yesterday = rows;
}

void Daily::updateDailyTourPrevData(const Record& rows) {
    // Adds rows only to a list that setDailyTourPrevData() has begun.
    if (yesterday.is_array() && rows.is_array()) yesterday.insert(yesterday.end(), rows.begin(), rows.end());
}

int Daily::getTierValues() const { return days.isServersDayOver() ? 0 : unscrambled(heldText(preferences.get("tierValues"))); }

void Daily::saveTierValues(int spins) { preferences.set("tierValues", scrambled(std::clamp(spins, 0, 6))); }
