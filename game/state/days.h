// The game's time, and how much was played in it. This is the place that knows when a day or a week turns. Three calendars do
// so, each at an hour of its own, and what begins anew goes by one of them:
//
//   the device's day    daily tasks, days of play, what comes unasked (ration.h)
//   the server's day    tournament, tiers of the power-up wheel, daily challenge, videos, free items, a VIP's free cards
//   the server's week   league, weekly chests
//
// The server's day ends at midnight in Greenwich, its week with Sunday. Who has to know asks; who has something to do then
// listens:
//
//   player().turned.listen(scope, [this] { if (player().turnTheDay()) fill(); });
#pragma once
#include "base/signal.h"
#include "game/state/given.h"
#include "game/state/outside.h"

class Days {
public:
    explicit Days(const Outside& outside) : clock(outside.clock), preferences(outside.preferences) {}

    // Told every second from the moment at which something turns until all of it has begun anew. So nobody misses it, whatever
    // comes between: a night in the background, a lost line, a reward that has to be claimed first.
    Signal turned;

    // The server's clock in seconds since 1970; the device's until the server has told it.
    double getUTCTime() const { return utcAt(clock.steady()); }
    void setUTCTime(const Record& seconds);

    // ---- the server's day
    int getServerDay() const;             // counted, so that two of them can be told apart
    int getTimeToServersMidnight() const; // in seconds

    // The same in the server's own words, which come with the tournament: seconds that go on below 0 until those of the next day
    // are told, and the day's id.
    std::optional<double> getDailyTourTimer() const;
    void endServersDayIn(double seconds);
    bool isServersDayOver() const { return getDailyTourTimer().value_or(1) < 1; }
    int getUTCDayId() const { return asWhole(preferences.get("utcDayId")); }
    void setUTCDayId(const Record& day) { keep("utcDayId", day); }
    int getNewDayId() const { return asWhole(preferences.get("newDayId")); } // for which the lobby has done its daily work
    void setNewDayId() { preferences.set("newDayId", getUTCDayId()); }

    // ---- the server's week
    int getServerWeek() const;          // counted, so that two of them can be told apart
    int getWeeklyRemainingDays() const; // until the weekly chests begin anew; the last one counts
    std::optional<int> getNewWeekId() const { return newWeek; }
    void setNewWeekId(const Record& week, Millis age = 0ms); // since it was asked: midnight may have passed
    static constexpr auto untilServerIsReady = 60s;          // after midnight, with the new day
    bool isNewUTCDay(Millis old = untilServerIsReady) const; // since the server has named its week: it may have another now
    int getWeekDay() const { return leagueDay; }             // of the league's week, from its time left in ms
    void setWeekDay(const Record& timeLeft);

    // ---- the device's day
    int getTodaysDayOfWeek() const { return clock.local().weekday; } // 0 is Sunday
    int getDate() const;                                             // another number every day
    int getDay() const;                                              // counted, so that two of them can be told apart
    double getTimeToMidnight() const;                                // in seconds
    int getMinutesToSunday() const;

    // ---- what was played in them
    // Today's number, counted from the first start: that was day 1. Events call it "dayId".
    int getNoOfGameDays() const { return std::max(1, asWhole(preferences.get("noOfGameDays"), 1)); }
    void setNoOfGameDays(); // counts today: at every start, and at midnight
    bool isTodayCounted() const { return countedOn == getDate(); }

    // Power-ups are free for an account's first 24 hours: from the first start, as far as the server doesn't tell what is left.
    static constexpr int firstDay = 1, laterDay = 10;
    int getIsFirstDay() { return getRemainingTimePowerUp() ? firstDay : laterDay; }
    double setIsFirstDay(bool over = false);  // the first start in ms since 1970, or laterDay
    void setFirstDayLeft(const Record& time); // in ms; 0 when it is over
    struct TimeLeft {
        int hours, mins, secs;
    };
    std::optional<TimeLeft> getRemainingTimePowerUp();

    // This week, and which it is: above 0 is added, anything else begins anew.
    int getWeekId() const { return asWhole(preferences.get("weekId")); }
    void setWeekID(const Record& week) { keep("weekId", week); }
    int getWeeklyCards() const { return asWhole(preferences.get("weeklyCards")); }
    void setWeeklyCards(int more) { preferences.set("weeklyCards", more > 0 ? getWeeklyCards() + more : 0); }
    int getWeeklyGames() const { return asWhole(preferences.get("weeklyGames")); }
    void setWeeklyGames(int more) { preferences.set("weeklyGames", more > 0 ? getWeeklyGames() + more : 0); }

    // Rounds: ever on this device, and since the game was started.
    int getGamesPlayed() const { return asWhole(preferences.get("games_played")); }
    int getSessionGamesPlayed() const { return sessionGames; }
    void setGamesPlayed();
    int getSession() const { return asWhole(preferences.get("session_coun")); }

private:
    void keep(std::string_view key, const Record& value) {
        if (const auto number = wholeFrom(value)) preferences.set(key, *number);
    }

    double utcAt(Millis moment) const;

    const Clock& clock;
    Preferences& preferences;
    struct Reading { // by the steady clock, which goes on while the phone sleeps
        double seconds;
        Millis at;
    };
    std::optional<Reading> server, countdown;
    std::optional<int> newWeek;
    Millis weekNamedAt = 0ms;
    int leagueDay = 0, sessionGames = 0, countedOn = 0;
};
