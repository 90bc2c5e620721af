#include "game/state/days.h"

#include <cmath>

namespace {
constexpr double dayInMs = 24 * 60 * 60 * 1000;

struct Date {
    int year, yearDay;
    auto operator<=>(const Date&) const = default;
};
} // namespace

double Days::getUTCTime() const {
    // The steady clock goes on while the phone sleeps.
    return server ? server->seconds + double((clock.steady() - server->at) / 1s) : clock.utc();
}

void Days::setUTCTime(const Record& seconds) {
    if (const double value = asNumber(seconds, NAN); !std::isnan(value)) server = {value, clock.steady()};
}

// A year counts 365 days, and a whole year away counts nothing. Neither does a date that goes back: a flight west, a
// corrected clock.
void Days::setNoOfGameDays() {
    const auto now = clock.local();
    const Date today{now.year, now.dayOfYear};
    const Record& kept = preferences.get("gameStartedOn");
    const Date last{whole(kept, "year", today.year), whole(kept, "yday", today.yearDay)};
    int days = getNoOfGameDays();
    if (last < today) {
        const int gap = today.yearDay - last.yearDay;
        days += gap < 0 ? gap + 365 : gap;
    }
    Record changes{{"noOfGameDays", days}};
    if (last < today || kept.is_null())
        changes["gameStartedOn"] = {{"year", now.year}, {"month", now.month}, {"day", now.day}, {"yday", now.dayOfYear}};
    preferences.save(changes);
}

double Days::setIsFirstDay(bool over) {
    const double start = asNumber(preferences.get("gameStartedOn_day1"));
    if (!over && start > 0) return start;
    const double begins = over || getNoOfGameDays() > 1 ? laterDay : std::floor(clock.utc() * 1000);
    preferences.set("gameStartedOn_day1", begins);
    return begins;
}

std::optional<Days::TimeLeft> Days::getRemainingTimePowerUp() {
    const double left = std::min(dayInMs, dayInMs - clock.utc() * 1000 + setIsFirstDay());
    if (left <= 0) return {};
    const int seconds = static_cast<int>(left / 1000);
    return TimeLeft{seconds / 3600, seconds / 60 % 60, seconds % 60};
}

void Days::setWeekDay(const Record& timeLeft) {
    if (const double left = asNumber(timeLeft); left > 0)
        leagueDay = static_cast<int>(std::max(0.0, 8 - std::ceil(left / dayInMs)));
}

void Days::setWeeklyRemainingDays(int weekday) { daysLeft = std::max(1, 7 - (weekday == 0 ? 7 : weekday)); }

void Days::setGamesPlayed() {
    ++sessionGames;
    preferences.set("games_played", getGamesPlayed() + 1);
}
