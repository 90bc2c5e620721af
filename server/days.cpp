// Midnight and Monday: what begins anew, and what yesterday and last week have earned. An account catches up when its player
// comes by.
#include "game/state/tables/leagues.h"
#include "server/game_server.h"
#include "server/league.h"
#include "server/paid_cards.h"
#include "server/tournament.h"
#include "server/wheels.h"

#include <algorithm>

namespace server {
namespace {

void newDay(Accounts& accounts, Account& account, const Calendar& now) {
    auto& today = account.tournament();
    if (const int score = postTournament(accounts, account); score > 0) { // of the day on which the player came last
        const auto prize = tournamentPrize(tournamentRanking(accounts, whole(today, "timerId")).rankOf({account.uid(), score}));
        auto& waiting = account.data["winningReward"]; // of earlier days as well
        waiting = {{"score", score},
                   {"token", whole(waiting, "token") + whole(prize, "token")},
                   {"cash", whole(waiting, "cash") + whole(prize, "cash")},
                   {"powerup", whole(waiting, "powerup")}};
    }
    const auto yesterday = tournamentRanking(accounts, now.day() - 1);
    today = {{"timerId", now.day()},
             {"gameMode", {1}},
             {"userGamePlayed", 0},
             {"coins", Record::array()},
             {"usersCoins", 0},
             {"playerCount", yesterday.size()},
             {"previuosRes", {{"globalRank", tournamentRows(accounts, yesterday, 1, 3, now)}}}};
    account.own()["giftsToday"] = Record::object();
    account.own()["challengeBingos"] = 0;
}

void newWeek(Account& account, const Calendar& now) {
    auto& week = account.own()["week"];
    if (const int bingos = whole(week, "bingos"); bingos > 0) {
        const auto league = static_cast<size_t>(leagueOf(bingos) - 1);
        const auto& reward = tables::leagues[league];
        auto& waiting = account.own()["leagueReward"]; // one that nobody has collected yet grows
        std::vector<int> powerUps(10, 0);
        for (size_t kind = 0; kind < powerUps.size(); ++kind) {
            const auto& before = field(waiting, "powerUps");
            powerUps[kind] = (before.is_array() && kind < before.size() ? asWhole(before[kind]) : 0) + reward.powerUps / 10;
        }
        waiting = {{"lName", tables::leagueNames[league]},
                   {"tokens", whole(waiting, "tokens") + reward.tokens},
                   {"cash", whole(waiting, "cash") + reward.cash},
                   {"powerUps", powerUps}};
    }
    week = {{"id", now.week()}, {"bingos", 0}};
}
} // namespace

void GameServer::refreshDay(Account& account) {
    const auto today = now();
    if (!account.own().contains("created")) account.own()["created"] = today.utc;
    // A tournament round counts for the day on which it began: its player's day lasts as long as the round.
    if (whole(account.tournament(), "timerId") != today.day() && !cards::countedInTournament(account)) {
        newDay(accounts, account, today);
        while (payGoldenSpin(*this, account)) continue; // the device that bought it may never ask for its prize
    }
    if (whole(field(account.own(), "week"), "id") != today.week()) newWeek(account, today);
}

void GameServer::endDay() { shift += static_cast<double>(now().msToEndOfDay()) / 1000; }
void GameServer::endWeek() { shift += static_cast<double>(now().msToEndOfWeek()) / 1000; }

} // namespace server
