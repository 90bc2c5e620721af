// Midnights, weeks, time zones and a phone that sleeps.
#include "tests/state/store.h"
#include <gtest/gtest.h>

namespace {
// Gives seconds since the start of 1970 in UTC. Noon is the default, so a date given without an
// hour lies well inside its day.
double at(int year, int month, int day, int hour = 12) {
    using namespace std::chrono;
    // The day count becomes a double before it is multiplied, so the seconds can't overflow an
    // int. 5 March 2026 at 23:00 is 20517 * 86400 + 82800 = 1772751600.
    return double(sys_days(std::chrono::year(year) / month / day).time_since_epoch().count()) * 86400 + hour * 3600;
}
} // namespace

// Until a usable server time is set, the answer follows the device's clock; a text, a negative
// number and a huge one are refused. Once 1000 is set, 2.5 s later reads 1002, so elapsed time
// then counts in whole seconds, and time slept through counts too.
TEST_F(Store, keeps_the_servers_time) {
    EXPECT_DOUBLE_EQ(player().getUTCTime(), QuietEngine::morning); // the device's
    for (const Record& wrong : {Record("soon"), Record(-1), Record(1e99)}) player().setUTCTime(wrong);
    pass(500ms);
    EXPECT_DOUBLE_EQ(player().getUTCTime(), QuietEngine::morning + 0.5);
    player().setUTCTime(1000);
    pass(2500ms);
    EXPECT_EQ(player().getUTCTime(), 1002);
    sleep(24h);
    EXPECT_EQ(player().getUTCTime(), 1002 + 86400);
}

TEST_F(Store, counts_the_days_on_which_the_game_was_opened) {
    struct Start {
        double utc;
        int days;
        // Minutes east of UTC: with -300, 03:00 on 5 March is 22:00 on the 4th.
        int zone = 0;
    };
    // Each step is a start of the game and the count expected after it. A whole year drops out of
    // the difference: 367 days add 2, so 1 becomes 3. A date one day back leaves the noted one in
    // place, so 2 January gives 2 and not 3. After a step back of a year the count stays at 4 and
    // goes on from the earlier date, so the next day gives 5.
    const std::vector<Start> journeys[]{
        {{at(2026, 3, 5), 1}, {at(2026, 3, 5, 23), 1}, {at(2026, 3, 6, 0), 2}, {at(2026, 3, 10), 6}},
        {{at(2026, 3, 5), 1}, {at(2026, 4, 5), 32}},
        {{at(2026, 12, 31), 1}, {at(2027, 1, 1), 2}},
        {{at(2026, 3, 5), 1}, {at(2027, 3, 7), 3}},                                           // a year away counts two days
        {{at(2026, 3, 5, 1), 1}, {at(2026, 3, 5, 3), 1, -300}, {at(2026, 3, 6), 2}},          // a flight west, into yesterday
        {{at(2026, 1, 1), 1}, {at(2025, 12, 31), 1}, {at(2026, 1, 2), 2}},                    // a corrected clock
        {{at(2026, 3, 5), 1}, {at(2027, 3, 8), 4}, {at(2026, 3, 6), 4}, {at(2026, 3, 7), 5}}, // one that was a year ahead
    };
    for (const auto& journey : journeys) {
        // Without these two keys the next start is a first one, so no journey inherits days from
        // the one before.
        preferences->set("noOfGameDays", nullptr);
        preferences->set("gameStartedOn", nullptr);
        for (const auto& [utc, days, zone] : journey) {
            SCOPED_TRACE(utc);
            clock.setZone(zone);
            clock.setUtc(utc);
            start();
            player().setNoOfGameDays();
            EXPECT_EQ(player().getNoOfGameDays(), days);
        }
    }
}

TEST_F(Store, gives_free_power_ups_for_24_hours) {
    const auto left = [this] {
        const auto time = player().getRemainingTimePowerUp();
        return time ? fmt::format("{}:{}:{}", time->hours, time->mins, time->secs) : "over";
    };
    EXPECT_EQ(left(), "24:0:0");
    sleep(23h + 30min);
    start();
    EXPECT_EQ(left(), "0:30:0");
    EXPECT_EQ(player().getIsFirstDay(), 1);
    sleep(30min);
    EXPECT_EQ(left(), "over");
    EXPECT_EQ(player().getIsFirstDay(), 10);

    player().setUTCTime(QuietEngine::morning);
    player().setFirstDayLeft(5 * 3'600'000);
    // The 5 hours are 18,000,000 ms from the server. A device clock a year ahead or behind must
    // neither shorten nor lengthen them.
    for (const double clockIsOff : {365, -365, 0}) {
        clock.setUtc(QuietEngine::morning + clockIsOff * 86400);
        EXPECT_EQ(left(), "5:0:0") << "the server tells how long";
    }
}

TEST_F(Store, gives_nothing_free_to_players_of_old) {
    preferences->set("noOfGameDays", 3); // a device from before the window
    EXPECT_EQ(player().getIsFirstDay(), 10);
    // Lowering the count doesn't open a closed window. The answer turns to 1 after
    // gameStartedOn_day1 is cleared as well.
    preferences->set("noOfGameDays", 1);
    EXPECT_EQ(player().getIsFirstDay(), 10);

    preferences->set("gameStartedOn_day1", nullptr);
    EXPECT_EQ(player().getIsFirstDay(), 1);
    player().setIsFirstDay(true); // an account that exists has signed in
    EXPECT_EQ(player().getIsFirstDay(), 10);
}

TEST_F(Store, counts_the_week) {
    player().setWeeklyCards(4);
    player().setWeeklyCards(2);
    EXPECT_EQ(player().getWeeklyCards(), 6);
    // A negative number empties the sum instead of lowering it: 6 becomes 0, not 5.
    player().setWeeklyCards(-1);
    EXPECT_EQ(player().getWeeklyCards(), 0);

    // The day is 8 less the days left, rounded up: 24h gives 7, and so does 1ms; seven days give
    // 1. One millisecond more is longer than a week and gives 0.
    const std::pair<Millis, int> leagueDays[]{{24h, 7}, {7 * 24h, 1}, {7 * 24h + 1ms, 0}, {30 * 24h, 0}, {1ms, 7}};
    for (const auto& [timeLeft, day] : leagueDays) {
        player().setWeekDay(timeLeft.count());
        player().setWeekDay(0); // the server doesn't know
        EXPECT_EQ(player().getWeekDay(), day) << timeLeft.count();
    }
    clock.setZone(13 * 60); // where the server's days mean nothing
    // The count stays at 1 for two days and then starts again at 6, which makes the cycle seven
    // days long.
    for (const int days : {6, 5, 4, 3, 2, 1, 1, 6}) {
        EXPECT_EQ(player().getWeeklyRemainingDays(), days);
        sleep(24h);
    }
}

TEST_F(Store, tells_of_a_turn_until_all_has_begun_anew) {
    Scope scope;
    int told = 0;
    player().turned.listen(scope, [&] { ++told; });
    const auto tells = [&] {
        told = 0;
        pass(2s);
        return told > 0;
    };
    // The server's time goes first, because the time to its midnight is worked out from it.
    const auto begin = [&](int week) { // as the lobby does
        player().setUTCTime(clock.utc());
        player().setNewWeekId(week);
        player().setDailyTourTimer(player().getTimeToServersMidnight());
        player().resetDailyNWeeklyData();
    };
    clock.setZone(9 * 60);
    clock.setUtc(at(2026, 3, 8, 14)); // Sunday, 23:00 in Tokyo
    begin(202610);
    EXPECT_FALSE(tells());
    // It is now 15:00 UTC and midnight in Tokyo, so the device's day turns nine hours before the
    // server's.
    sleep(1h);
    EXPECT_TRUE(tells()) << "the device's day";
    player().resetDailyNWeeklyData();
    EXPECT_FALSE(tells());
    sleep(9h);
    EXPECT_TRUE(tells()) << "the server's week";
    // A new timer hushes the signal for a while only: the week still has its old id, so a minute
    // later it is back.
    player().setDailyTourTimer(80'000);
    EXPECT_FALSE(tells()) << "it isn't ready yet";
    sleep(1min);
    EXPECT_TRUE(tells());
    player().setNewWeekId(202611);
    EXPECT_TRUE(tells()) << "with new chests";
    player().resetDailyNWeeklyData();
    EXPECT_FALSE(tells());
}

// The week arrives while only the device's wrong date, the 5th, is known. The day to compare with
// must move to the 4th once the server's time comes; midnight is then an hour away.
TEST_F(Store, finds_the_servers_midnight_also_when_its_time_is_told_after_its_week) {
    clock.setUtc(at(2026, 3, 5, 23)); // a day ahead
    player().setNewWeekId(202610);
    player().setUTCTime(at(2026, 3, 4, 23));
    EXPECT_FALSE(player().isNewUTCDay());
    sleep(1h + 1min);
    EXPECT_TRUE(player().isNewUTCDay());
}

// Also where summer time begins or ends at midnight, and where it is half an hour.
TEST_F(Store, knows_when_the_devices_day_ends) {
    // Place, UTC moment and hours to local midnight. In Berlin on 29 March 00:00 UTC is 01:00, and
    // the skipped hour leaves 22 instead of 23. In Cairo on 29 October 20:00 UTC is 23:00, and
    // that hour runs twice, so 2 are left.
    const std::tuple<const char*, double, double> moments[]{
        {"Europe/Berlin", at(2026, 3, 2, 8), 15},         {"Europe/Berlin", at(2026, 3, 29, 0), 22},
        {"Europe/Berlin", at(2026, 10, 25, 0), 23},       {"Africa/Cairo", at(2026, 4, 23, 21), 1},
        {"Africa/Cairo", at(2026, 4, 23, 22), 23},        {"Africa/Cairo", at(2026, 10, 29, 20), 2},
        {"America/Santiago", at(2026, 9, 5, 22), 6},      {"America/Santiago", at(2026, 4, 5, 2), 2},
        {"Australia/Lord_Howe", at(2026, 10, 3, 14), 23}, {"Europe/London", at(2026, 3, 28, 12), 12},
        {"Europe/London", at(2026, 3, 29, 12), 11}};
    for (const auto& [place, utc, hours] : moments) {
        SCOPED_TRACE(fmt::format("{} {}", place, utc));
        setenv("TZ", place, 1);
        tzset();
        clock = Clock(); // in the machine's zone
        clock.setUtc(utc);
        EXPECT_EQ(player().getTimeToMidnight(), hours * 3600);
        const int today = player().getDay();
        // The last second still belongs to today, and the next one to tomorrow, so the boundary is
        // exact.
        clock.setUtc(utc + hours * 3600 - 1);
        EXPECT_EQ(player().getDay(), today);
        clock.setUtc(utc + hours * 3600);
        EXPECT_EQ(player().getDay(), today + 1);
    }
    // TZ belongs to the whole process; tests that run later would otherwise inherit the last
    // place.
    unsetenv("TZ");
    tzset();
}

TEST_F(Store, keeps_what_must_outlive_the_process) {
    player().setUTCDayId(77);
    // Takes over the day id set just before, so the order of these two calls matters.
    player().setNewDayId();
    player().setWeekID(202610);
    player().setGamesPlayed();
    player().setAutoPowerUp(false);
    player().setActiveCity(4);
    player().setLastFreeCards();
    player().setSHOWAvatar(1);
    player().setPuzzleNotClaimed(7);
    player().setPuzzleNotClaimed(7);
    player().setPlayerObjPosition(3, 12);
    start();
    EXPECT_EQ(player().getNewDayId(), 77);
    EXPECT_EQ(player().getWeekId(), 202610);
    EXPECT_EQ(player().getGamesPlayed(), 1);
    // The total outlives a restart, while the session's count begins at 0.
    EXPECT_EQ(player().getSessionGamesPlayed(), 0);
    EXPECT_FALSE(player().getAutoPowerUp());
    EXPECT_EQ(player().getActiveCity(), 4);
    EXPECT_EQ(player().getLastFreeCards(), player().getServerDay());
    EXPECT_EQ(player().getSHOWAvatar(), 1);
    EXPECT_EQ(player().getPuzzleNotClaimed(), Record({7}));
    EXPECT_EQ(player().getPlayerObjPosition(3), 12);
    EXPECT_EQ(player().getPlayerObjPosition(4), 1);
}
