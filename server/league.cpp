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

Record weeklyRanking(Account& account, const Calendar& now) {
    struct Row {
        int bingos;
        std::string uid, name;
    };
    auto& week = account.own()["week"];
    const int bingos = whole(week, "bingos"), league = leagueOf(bingos);
    std::vector<Row> rows{{bingos, account.uid(), text(account.data, "username", "guest")}};
    for (const auto& rival : rivals())
        if (rival.league() == league) rows.push_back({rival.weeklyBingos(now.week(), now.partOfWeek()), rival.uid, rival.name});
    std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a.bingos > b.bingos; });
    const auto own = std::find_if(rows.begin(), rows.end(), [&](auto& row) { return row.uid == account.uid(); });
    const int rank = static_cast<int>(own - rows.begin()) + 1;
    week["league"] = league;
    week["rank"] = rank;

    const int first = std::clamp(rank - 2, 1, static_cast<int>(rows.size()) - 4);
    Record list = Record::array();
    for (int place = first; place < first + 5; ++place) {
        const auto& row = rows[static_cast<size_t>(place - 1)];
        list.push_back({{"rank", place}, {"uid", row.uid}, {"username", row.name}, {"bingo", row.bingos}});
    }
    return {{"leagueId", league}, {"remainingTime", now.msToEndOfWeek()}, {"list", list}};
}

} // namespace server
