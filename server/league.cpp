/*
 * Places a player among others by the week's bingos. Each week has a score board of its own, and
 * leagueOf() decides which stretch of it is a league. weeklyRanking() posts the player's score,
 * finds that stretch and ranks it together with the rivals of the same league.
 */
#include "server/league.h"

#include "rules/leagues.h"
#include "server/ranking.h"
#include "server/rivals.h"

#include <algorithm>

namespace server {

// A league's highest count still belongs to it; the last league has no upper end.
int leagueOf(int bingos) {
    int league = 1;
    while (league < rules::leagueCount && bingos > rules::leagues[static_cast<size_t>(league - 1)].highest) ++league;
    return league;
}

std::string weekBoard(int week) { return "week " + std::to_string(week); }

void postWeek(Accounts& accounts, Account& account, const Calendar& now) {
    // The board follows the week id kept in the account, not the present week.
    const auto& week = field(account.own(), "week");
    if (const int bingos = whole(week, "bingos"); bingos > 0)
        accounts.post(weekBoard(whole(week, "id")), {account.uid(), bingos, now.ms()});
}

static std::string nameOf(Accounts& accounts, const std::string& uid) {
    if (const auto* rival = findRival(uid)) return rival->name;
    const auto account = accounts.read(uid);
    return account ? account->name() : uid;
}

Record weeklyRanking(Accounts& accounts, Account& account, const Calendar& now) {
    auto& week = account.own()["week"];
    Score own{account.uid(), whole(week, "bingos"), now.ms()};
    const int league = leagueOf(own.points);
    std::vector<Score> others;
    for (const auto& rival : rivals())
        if (rival.league(now.week()) == league) others.push_back(rival.weeklyBingos(now));
    // Has to be posted before the board is searched below. Without bingos nothing is posted, and
    // the rank is the last place.
    if (own.points > 0) own = accounts.post(weekBoard(now.week()), own);
    else others.push_back(own);

    const auto& board = accounts.scores(weekBoard(now.week()));
    const auto firstOf = [&](int league) {
        // Relies on a board with the highest scores first. In league 1, firstOf(0) is the board's
        // end.
        return std::ranges::partition_point(board, [&](auto& row) { return leagueOf(row.points) > league; });
    };
    const Ranking ranking({firstOf(league), firstOf(league - 1)}, std::move(others));
    const int rank = own.points > 0 ? ranking.rankOf(own) : ranking.size();
    week["league"] = league;
    week["rank"] = rank;

    // Keeps the player in the middle where possible: of 20 places, rank 1 shows 1 to 5, rank 10
    // shows 8 to 12, rank 20 shows 16 to 20. The ranking has to hold at least five.
    const int first = std::clamp(rank - 2, 1, ranking.size() - 4);
    Record list = Record::array();
    for (int place = first; place < first + 5; ++place) {
        const auto& row = ranking.at(place);
        list.push_back({{"rank", place}, {"uid", row.uid}, {"username", nameOf(accounts, row.uid)}, {"bingo", row.points}});
    }
    return {{"leagueId", league}, {"remainingTime", now.msToEndOfWeek()}, {"list", list}};
}

} // namespace server
