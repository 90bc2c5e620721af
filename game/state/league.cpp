/*
 * Takes in the weekly ranking and finds the player's own row in it by id. A new ranking first
 * saves the present standing, then updates league, day, rank and bingos; the ranking seen last is
 * kept in preferences with its week.
 */
#include "game/state/league.h"

void League::setWeeklyChallengeData(const Record& record) {
    if (!record.is_object()) return;
    // Has to come before the setters below overwrite the three values. If one is missing, the
    // default standing of league 1 and rank 999 is used.
    before = leagueId && rank && bingos ? Standing{*leagueId, *rank, *bingos} : Standing{};
    ranking = record;
    setLeagueId(field(ranking, "leagueId"));
    days.setWeekDay(field(ranking, "remainingTime"));
    setLeagueRank(field(getUserWeeklyLeagueData(), "rank"));
    setWeeklyBingo(field(getUserWeeklyLeagueData(), "bingo"));
}

void League::setOldWeeklyChallengeData(Record record) {
    if (!record.is_object()) return;
    // The stamp lets getUserOldWeeklyLeagueData pass over a ranking from another week.
    record["week"] = days.getServerWeek();
    preferences.set("OldWeeklyChallengeData", record);
}

const Record& League::getUserOldWeeklyLeagueData() const {
    static const Record none;
    const Record& old = getOldWeeklyChallengeData();
    return whole(old, "week") == days.getServerWeek() ? ownRow(old) : none;
}

const Record& League::ownRow(const Record& record) const {
    static const Record none;
    const Record& rows = field(record, "list");
    if (!rows.is_array() || identity.getLocalID().empty()) return none;
    for (const auto& row : rows)
        if (asText(field(row, "uid")) == identity.getLocalID()) return row;
    return none;
}

void League::setWeeklyLeagueInfo(const Record& rows) {
    if (!rows.is_array() || rows.size() < leagues.size()) return;
    // Filled as a copy, so that one row with fewer than five numbers leaves the whole table as it
    // was.
    auto read = leagues;
    for (size_t i = 0; i < read.size(); ++i) {
        const auto row = numbersFrom(rows[i]);
        if (row.size() < 5) return;
        read[i] = {row[0], row[1], row[2], row[3], row[4]};
    }
    leagues = read;
}
