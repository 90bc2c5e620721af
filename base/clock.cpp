/*
 * Keeps game time, waking time and wall time apart: advance() moves all three, then rereads the
 * wall time from the machine unless setUtc() has set a calendar.
 */
#include "base/clock.h"

#include <cmath>
#include <ctime>

LocalTime Clock::local(double utc) const {
    // Rounds down also before 1970: -0.5 becomes -1, or 23:59:59.
    auto seconds = static_cast<std::time_t>(std::floor(utc));
    std::tm parts{};
    if (ownZone) {
        // Shifted seconds read as UTC give local time.
        seconds += std::time_t{zone} * 60;
        gmtime_r(&seconds, &parts);
    } else {
        localtime_r(&seconds, &parts);
    }
    return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour,
            parts.tm_min,         parts.tm_sec,     parts.tm_wday, parts.tm_yday + 1};
}

void Clock::advance(Millis gamePassed, Millis realPassed) {
    game += gamePassed;
    awake += realPassed;
    wall += static_cast<double>(realPassed.count()) / 1000;
    if (!ownCalendar) followMachine();
}

void Clock::setUtc(double seconds) {
    wall = seconds;
    ownCalendar = true;
}

void Clock::setZone(int minutesEastOfGreenwich) {
    zone = minutesEastOfGreenwich;
    ownZone = true;
}

void Clock::followMachine() {
    ownCalendar = false;
    wall = std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
