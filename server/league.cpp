#include "server/league.h"

#include "game/state/tables/leagues.h"
#include "server/rivals.h"

#include <algorithm>

namespace server {

int leagueOf(int bingos) {
    int league = 1;
    while (league < tables::leagueCount && bingos > tables::leagues[static_cast<size_t>(league - 1)].highest) ++league;
    return league;
}

static std::string boardOf(int week) { return "week " + std::to_string(week); }

void postWeek(Accounts& accounts, Account& account) {
    const auto& week = field(account.own(), "week");
    if (const int bingos = whole(week, "bingos"); bingos > 0) accounts.post(boardOf(whole(week, "id")), {account.uid(), bingos});
}

static std::string nameOf(Accounts& accounts, const std::string& uid) {
    if (const auto* rival = findRival(uid)) return rival->name;
    const auto account = accounts.find(uid);
    return account ? account->name() : uid;
}

Record weeklyRanking(Accounts& accounts, Account& account, const Calendar& now) {
    auto& week = account.own()["week"];
    const int bingos = whole(week, "bingos"), league = leagueOf(bingos);
    std::vector<Score> rows{{account.uid(), bingos}};
    for (auto& other : accounts.scores(boardOf(now.week())))
        if (leagueOf(other.points) == league && other.uid != account.uid()) rows.push_back(std::move(other));
    std::ranges::sort(rows, {}, &Score::uid); // equals stand in one order, whoever looks
    for (const auto& rival : rivals())
        if (rival.league(now.week()) == league) rows.push_back({rival.uid, rival.weeklyBingos(now.week(), now.partOfWeek())});
    std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a.points > b.points; });
    const auto own = std::find_if(rows.begin(), rows.end(), [&](auto& row) { return row.uid == account.uid(); });
    const int rank = static_cast<int>(own - rows.begin()) + 1;
    week["league"] = league;
    week["rank"] = rank;

    const int first = std::clamp(rank - 2, 1, static_cast<int>(rows.size()) - 4);
    Record list = Record::array();
    for (int place = first; place < first + 5; ++place) {
        const auto& row = rows[static_cast<size_t>(place - 1)];
        list.push_back({{"rank", place}, {"uid", row.uid}, {"username", nameOf(accounts, row.uid)}, {"bingo", row.points}});
    }
    return {{"leagueId", league}, {"remainingTime", now.msToEndOfWeek()}, {"list", list}};
}

} // namespace server
