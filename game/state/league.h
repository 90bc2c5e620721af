// The weekly league.
#pragma once
#include "game/state/days.h"
#include "game/state/identity.h"
#include "rules/leagues.h"

class League {
public:
    League(const Outside& outside, const Identity& identity, Days& days)
        : preferences(outside.preferences), identity(identity), days(days) {}

    // The ranking as the server sent it after the last round: {leagueId, remainingTime, list}. Empty before.
    Record& getWeeklyChallengeData() { return ranking; }
    void setWeeklyChallengeData(const Record& record);
    const Record& getUserWeeklyLeagueData() const { return ownRow(ranking); } // null when the player isn't in it
    // The one that the player saw last.
    const Record& getOldWeeklyChallengeData() const { return preferences.get("OldWeeklyChallengeData"); }
    void setOldWeeklyChallengeData(Record record);
    const Record& getUserOldWeeklyLeagueData() const; // null also when that was in another week

    std::optional<int> getLeagueId() const { return leagueId; } // 1 to 5
    void setLeagueId(const Record& id) { keep(leagueId, id); }
    std::optional<int> getLeagueRank() const { return rank; }
    void setLeagueRank(const Record& value) { keep(rank, value); }
    std::optional<int> getWeeklyBingo() const { return bingos; }
    void setWeeklyBingo(const Record& count) { keep(bingos, count); }
    void leaveLeague() { leagueId = rank = bingos = std::nullopt; } // until the week's first bingo
    struct Standing {
        int leagueId = 1, rank = 999, bingos = 0;
    };
    const Standing& getStandingBefore() const { return before; } // the last ranking came

    Record& getWCRewards() { return reward; } // of last week, while it waits for its popup
    void setWCRewards(const Record& record = {}) { reward = record; }

    // Bounds and rewards: getWeeklyLeagueInfo()[id - 1].
    const std::array<rules::League, rules::leagueCount>& getWeeklyLeagueInfo() const { return leagues; }
    void setWeeklyLeagueInfo(const Record& rows);
    static std::string_view getWeeklyChallLeagueNames(int id) {
        return id >= 1 && id <= rules::leagueCount ? rules::leagueNames[id - 1] : "";
    }

protected:
    void forgetAccount();

private:
    const Record& ownRow(const Record& record) const;
    static void keep(std::optional<int>& held, const Record& value) {
        if (const auto number = wholeFrom(value)) held = number;
    }

    Preferences& preferences;
    const Identity& identity;
    Days& days;
    Record ranking = Record::object(), reward;
    std::optional<int> leagueId, rank, bingos;
    Standing before;
    std::array<rules::League, rules::leagueCount> leagues = rules::leagues;
};
