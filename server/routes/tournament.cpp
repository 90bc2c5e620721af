// The tournament's day around its rounds: today's record, and what yesterday has brought.
#include "server/game_server.h"

namespace server {
namespace {

Record fetchData(Request& request) {
    Record today = request.account().tournament();
    today["remainTime"] = request.server.now().msToEndOfDay();
    return today;
}

Record getWinningReward(Request& request) {
    const Record& waiting = field(request.account().data, "winningReward");
    return waiting.is_object() ? waiting : Record{{"noReward", true}};
}

} // namespace

void addTournamentDayRoutes(GameServer& server) {
    server.add("fetchData", fetchData);
    server.add("getWinningReward", getWinningReward);
}

} // namespace server
