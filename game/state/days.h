// The game's time: the server's clock, game days, weeks, and how much was played in them.
#pragma once
#include "game/state/given.h"
#include "game/state/outside.h"

class Days {
public:
    explicit Days(const Outside& outside) : clock(outside.clock), preferences(outside.preferences) {}

    // The server's clock in seconds since 1970; the device's until the server has told it.
    double getUTCTime() const;
    void setUTCTime(const Record& seconds);
    int getServerDay() const { return static_cast<int>(getUTCTime() / 86'400); } // it ends at midnight in Greenwich

    // Days on which the game was opened, the first one is 1. Events call it "dayId".
    int getNoOfGameDays() const { return std::max(1, asWhole(preferences.get("noOfGameDays"), 1)); }
    void setNoOfGameDays(); // counts today; once at every start

    // Power-ups are free for an account's first 24 hours: from the first start, as far as the server doesn't tell what is left.
    static constexpr int firstDay = 1, laterDay = 10;
    int getIsFirstDay() { return getRemainingTimePowerUp() ? firstDay : laterDay; }
    double setIsFirstDay(bool over = false);  // the first start in ms since 1970, or laterDay
    void setFirstDayLeft(const Record& time); // in ms; 0 when it is over
    struct TimeLeft {
        int hours, mins, secs;
    };
    std::optional<TimeLeft> getRemainingTimePowerUp();

    // The server's day, and the last one for which the lobby has done its daily work.
    int getUTCDayId() const { return asWhole(preferences.get("utcDayId")); }
    void setUTCDayId(const Record& day) { keep("utcDayId", day); }
    int getNewDayId() const { return asWhole(preferences.get("newDayId")); }
    void setNewDayId() { preferences.set("newDayId", getUTCDayId()); }

    // The week of the counters below, and the server's present one.
    int getWeekId() const { return asWhole(preferences.get("weekId")); }
    void setWeekID(const Record& week) { keep("weekId", week); }
    std::optional<int> getNewWeekId() const { return newWeek; }
    void setNewWeekId(const Record& week, Millis age = 0ms); // since it was asked: midnight may have passed
    bool isNewUTCDay() const;                                // since the server has named its week
    int getServerWeek() const;                               // counted, so that two of them can be told apart

    // Played this week: above 0 is added, anything else begins anew.
    int getWeeklyCards() const { return asWhole(preferences.get("weeklyCards")); }
    void setWeeklyCards(int more) { preferences.set("weeklyCards", more > 0 ? getWeeklyCards() + more : 0); }
    int getWeeklyGames() const { return asWhole(preferences.get("weeklyGames")); }
    void setWeeklyGames(int more) { preferences.set("weeklyGames", more > 0 ? getWeeklyGames() + more : 0); }

    int getWeekDay() const { return leagueDay; } // of the league's week, from its time left in ms
    void setWeekDay(const Record& timeLeft);
    int getWeeklyRemainingDays() const; // until the weekly chests begin anew, with the server's week; the last one counts

    // The device's day.
    int getTodaysDayOfWeek() const { return clock.local().weekday; } // 0 is Sunday
    int getDate() const;                                             // another number every day
    int getDay() const;                                              // counted, so that two of them can be told apart
    double getTimeToMidnight() const;                                // in seconds

    // Rounds: ever on this device, and since the game was started.
    int getGamesPlayed() const { return asWhole(preferences.get("games_played")); }
    int getSessionGamesPlayed() const { return sessionGames; }
    void setGamesPlayed();
    int getSession() const { return asWhole(preferences.get("session_coun")); }

private:
    void keep(std::string_view key, const Record& value) {
        if (const auto number = wholeFrom(value)) preferences.set(key, *number);
    }

    const Clock& clock;
    Preferences& preferences;
    struct Reading {
        double seconds;
        Millis at;
    };
    std::optional<Reading> server;
    std::optional<int> newWeek;
    int weekNamedOn = 0; // a day of the server
    int leagueDay = 0, sessionGames = 0;
};
