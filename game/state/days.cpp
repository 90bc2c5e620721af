/*
 * Derives days, weeks and countdowns from two clocks, the server's and the device's. The server's
 * time is a single reading paired with the steady clock; utcAt carries it to other moments, and
 * the server's day and week and the free first day follow from that. The device's dates come from
 * clock.local(). The count of game days and the first start are kept in preferences, while the
 * readings and the week's id live only in memory.
 */
#include "game/state/days.h"

#include <cmath>

namespace {
constexpr double daySeconds = 24 * 60 * 60, dayInMs = daySeconds * 1000;

int dayOf(double utc) { return static_cast<int>(utc / daySeconds); }
int secondsOfDay(const LocalTime& time) { return (time.hour * 60 + time.minute) * 60 + time.second; }

struct Date {
    int year, yearDay;
    auto operator<=>(const Date&) const = default;
};
} // namespace

double Days::utcAt(Millis moment) const {
    return server ? server->seconds + double((moment - server->at) / 1s) : clock.utc() - double((clock.steady() - moment) / 1s);
}

void Days::setUTCTime(const Record& seconds) {
    if (const auto value = secondsFrom(seconds)) server = {*value, clock.steady()};
}

// A year counts 365 days, and a whole year away counts nothing. Neither does a date that goes back: a flight west, or a clock
// that was ahead and has been set right. After that the count goes on from today.
void Days::setNoOfGameDays() {
    constexpr int aYear = 365, longestFlight = 2;
    const auto now = clock.local();
    const Date today{now.year, now.dayOfYear};
    const Record& kept = preferences.get("gameStartedOn");
    const Date last{whole(kept, "year", today.year), whole(kept, "yday", today.yearDay)};
    // From day 360 of one year to day 3 of the next this is 365 + 3 - 360 = 8. A second call on
    // the same day finds 0 and adds nothing.
    const int gap = (today.year - last.year) * aYear + today.yearDay - last.yearDay;
    Record changes{{"noOfGameDays", getNoOfGameDays() + std::max(gap, 0) % aYear}};
    // After a step back of one or two days the later date stays, so those days aren't counted
    // twice when they come again.
    if (last < today || gap < -longestFlight || kept.is_null())
        changes["gameStartedOn"] = {{"year", now.year}, {"month", now.month}, {"day", now.day}, {"yday", now.dayOfYear}};
    preferences.save(changes);
    countedOn = getDate();
}

double Days::setIsFirstDay(bool over) {
    const double start = asNumber(preferences.get("gameStartedOn_day1"));
    if (!over && start > 0) return start;
    // Read as milliseconds since 1970, laterDay lies so far back that the 24 hours reckoned from
    // it have long run out.
    const double begins = over || getNoOfGameDays() > 1 ? laterDay : std::floor(getUTCTime() * 1000);
    preferences.set("gameStartedOn_day1", begins);
    return begins;
}

void Days::setFirstDayLeft(const Record& time) {
    const double left = asNumber(time, NAN);
    if (std::isnan(left)) return;
    // With 6 hours left the start is put 18 hours back, from which getRemainingTimePowerUp arrives
    // at the same 6.
    preferences.set("gameStartedOn_day1", left > 0 ? std::floor(getUTCTime() * 1000 + left - dayInMs) : laterDay);
}

std::optional<Days::TimeLeft> Days::getRemainingTimePowerUp() {
    const double left = std::min(dayInMs, dayInMs - getUTCTime() * 1000 + setIsFirstDay());
    if (left <= 0) return {};
    const int seconds = static_cast<int>(left / 1000);
    return TimeLeft{seconds / 3600, seconds / 60 % 60, seconds % 60};
}

void Days::setWeekDay(const Record& timeLeft) {
    // 6.5 days left round up to 7 and give day 1; half a day gives day 7. More than 7 days give 0.
    if (const double left = asNumber(timeLeft); left > 0)
        leagueDay = static_cast<int>(std::max(0.0, 8 - std::ceil(left / dayInMs)));
}

int Days::getServerDay() const { return dayOf(getUTCTime()); }
int Days::getTimeToServersMidnight() const {
    return static_cast<int>(std::ceil(daySeconds - std::fmod(getUTCTime(), daySeconds)));
}

std::optional<double> Days::getDailyTourTimer() const {
    if (!countdown) return {};
    return countdown->seconds - double((clock.steady() - countdown->at) / 1s);
}

void Days::endServersDayIn(double seconds) { countdown = {std::min(seconds, daySeconds), clock.steady()}; }

// 1 January 1970 was a Thursday.
int Days::getServerWeek() const { return (getServerDay() + 3) / 7; }
// Monday counts as 0 here and gives 6; Saturday gives 1, and the max keeps Sunday at 1 too.
int Days::getWeeklyRemainingDays() const { return std::max(1, 6 - (getServerDay() + 3) % 7); }

void Days::setNewWeekId(const Record& week, Millis age) {
    if (!wholeFrom(week)) return;
    newWeek = wholeFrom(week);
    weekNamedAt = clock.steady() - age;
}

// Both moments go through the same reading, so a corrected server time shifts them together. False
// until a week has been named.
bool Days::isNewUTCDay(Millis old) const { return newWeek && dayOf(utcAt(clock.steady() - old)) > dayOf(utcAt(weekNamedAt)); }

int Days::getDate() const {
    const auto now = clock.local();
    return now.year * 1000 + now.dayOfYear;
}

int Days::getMinutesToSunday() const {
    const auto now = clock.local();
    return ((6 - now.weekday) * 24 + 23 - now.hour) * 60 + 59 - now.minute;
}

int Days::getDay() const {
    using namespace std::chrono;
    const auto now = clock.local();
    return sys_days(year(now.year) / now.month / now.day).time_since_epoch().count();
}

// On two days of the year the clocks change before it; in Cairo and Santiago at it, and summer's first day begins at one o'clock.
double Days::getTimeToMidnight() const {
    const auto now = clock.local();
    const double left = daySeconds - secondsOfDay(now);
    const int beside = secondsOfDay(clock.local(clock.utc() + left));
    // If the clocks went forward today, the guess lands at 01:00 and is an hour too long; if they
    // went back, it lands at 23:00 and is an hour short. A correction that still falls on today
    // means the day begins at one o'clock, and the first guess was right.
    const double corrected = left + (beside > daySeconds / 2 ? daySeconds - beside : -beside);
    return clock.local(clock.utc() + corrected).day == now.day ? left : corrected;
}

void Days::setGamesPlayed() {
    ++sessionGames;
    preferences.set("games_played", getGamesPlayed() + 1);
}
