// The tournament's day around its rounds: today's record, and what yesterday has brought.
#include "server/tournament.h"
#include "rules/message_compressor.h"
#include "server/routes/routes.h"

#include <algorithm>

namespace server {
namespace {

Record fetchData(Request& request) {
    // A copy, so the remaining time goes into the answer and not into the saved record.
    Record today = request.account().tournament();
    today["remainTime"] = request.server.now().msToEndOfDay();
    return today;
}

// Only looks at the reward and leaves it in place, so asking again gives the same answer.
Record getWinningReward(Request& request) {
    const Record& waiting = field(request.account().data, "winningReward");
    return waiting.is_object() ? waiting : Record{{"noReward", true}};
}

// A page of yesterday's ranking; without ranks, the first one.
Record getPreviousData(Request& request) {
    constexpr int page = 8;
    auto& accounts = request.server.accounts;
    const int day = request.server.now().day() - 1;
    const auto ranking = tournamentRanking(accounts, day);
    // One past the last rank is allowed, so an empty ranking still gives valid bounds to clamp: 1
    // and 1.
    const int from = std::clamp(whole(request.body, "frm", 1), 1, ranking.size() + 1);
    // At most eight rows, whatever is asked for: from 9 to 100 becomes 9 to 16.
    const int to = std::min(whole(request.body, "to", page), from + page - 1);
    // The cities noted with the prizes, or 1 where nothing is noted.
    const int cities = whole(request.account().own(), "prizesFor", 1);
    const Record yesterday{{"globalRank", tournamentRows(request.server, ranking, from, to, cities)},
                           {"myScore", tournamentScore(accounts, request.account().uid(), day)}};
    return MessageCompressor::encode({{"dailyTournament", yesterday}});
}

} // namespace

void addTournamentDayRoutes(GameServer& server) {
    server.add("fetchData", fetchData);
    server.add("getWinningReward", getWinningReward);
    server.add("getPreviousData", getPreviousData, {{"dt", Record::object()}});
}

} // namespace server
