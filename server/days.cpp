// Midnight and Monday: what begins anew, and what yesterday and last week have earned. An account catches up when its player
// comes by.
#include "rules/leagues.h"
#include "rules/power_ups.h"
#include "server/game_server.h"
#include "server/league.h"
#include "server/paid_cards.h"
#include "server/tournament.h"
#include "server/wheels.h"
#include "server/worth.h"

#include <algorithm>

namespace server {
namespace {

void newDay(GameServer& server, Account& account) {
    const auto now = server.now();
    auto& today = account.tournament();
    const int cities = account.cities();
    account.own()["prizesFor"] = cities; // yesterday's ranking goes on telling what it has paid
    account.stats()["daily_cash"] = worth::dailyCash(cities);
    // Of the day on which the player came last.
    if (const auto score = postTournament(server.accounts, account, now); score.points > 0) {
        const auto prize = tournamentPrize(server.accounts, whole(today, "timerId"), score, cities);
        auto& waiting = account.data["winningReward"]; // of earlier days as well
        waiting = {{"score", score.points},
                   {"token", whole(waiting, "token") + whole(prize, "token")},
                   {"cash", whole(waiting, "cash") + whole(prize, "cash")},
                   {"powerup", whole(waiting, "powerup")}};
    }
    if (hasMetChallenge(server, account) && whole(account.own(), "challengeSpinOn") != whole(today, "timerId"))
        account.own()["lateChallengeSpin"] = true;
    account.own()["challengeBingos"] = 0;
    const auto yesterday = tournamentRanking(server.accounts, now.day() - 1);
    today = {{"timerId", now.day()},
             {"gameMode", setsOfNextDay(account)},
             {"userGamePlayed", 0},
             {"coins", Record::array()},
             {"usersCoins", 0},
             {"playerCount", yesterday.size()},
             {"previuosRes", {{"globalRank", tournamentRows(server, yesterday, 1, 3, cities)}}}};
    // The daily reward and its spins begin anew, whatever was left of them. A wheel that still turns may bring its prize later.
    if (asWhole(std::exchange(account.extra()["daily_reward"], 0)) != 0) account.own()["lateSpin"] = true;
}

void newWeek(Account& account, const Calendar& now) {
    auto& week = account.own()["week"];
    if (const int bingos = whole(week, "bingos"); bingos > 0) {
        const auto league = static_cast<size_t>(leagueOf(bingos) - 1);
        const auto& reward = rules::leagues[league];
        auto& waiting = account.own()["leagueReward"]; // one that nobody has collected yet grows
        std::vector<int> powerUps(rules::powerUpCount);
        for (size_t kind = 0; kind < powerUps.size(); ++kind) {
            const auto& before = field(waiting, "powerUps");
            powerUps[kind] =
                (before.is_array() && kind < before.size() ? asWhole(before[kind]) : 0) + reward.powerUps / rules::powerUpCount;
        }
        waiting = {{"lName", rules::leagueNames[league]},
                   {"tokens", whole(waiting, "tokens") + reward.tokens},
                   {"cash", whole(waiting, "cash") + reward.cash},
                   {"powerUps", powerUps}};
    }
    week = {{"id", now.week()}, {"bingos", 0}};
}

// While the server's clock was ahead it wrote times that lie further ahead than they can be: they count as over.
void forgetImpossibleTimes(Account& account, const Calendar& now) {
    const double tomorrow = now.utc + Calendar::msADay / 1000.0; // no wait, and no first day, reaches beyond
    for (Record* time : {&account.extra()["daily_spin_timer"], &account.own()["created"]})
        if (asNumber(*time) > tomorrow) *time = 0;
}
} // namespace

void GameServer::refreshDay(Account& account) {
    const auto today = now();
    if (!account.own().contains("created")) account.own()["created"] = today.utc;
    forgetImpossibleTimes(account, today);
    // A tournament round counts for the day on which it began: its player's day lasts as long as the round.
    if (whole(account.tournament(), "timerId") != today.day() && !cards::countedInTournament(account)) {
        newDay(*this, account);
        while (payGoldenSpin(*this, account)) continue; // the device that bought it may never ask for its prize
    }
    if (whole(field(account.own(), "week"), "id") != today.week()) newWeek(account, today);
}

// Of a week that is over nobody asks any more; of a day, whoever comes back for its prize.
void GameServer::forgetScores() {
    const auto today = now();
    accounts.thinOut([&](const std::string& board) -> std::optional<int> {
        if (board == weekBoard(today.week()) || board == dayBoard(today.day()) || board == dayBoard(today.day() - 1)) return {};
        return board.starts_with("day ") ? worth::tournamentPlaces : 0;
    });
}

// New accounts cost nothing, and whoever makes them up would fill the disk. After four weeks those go in which nothing has ever
// happened: who comes back begins anew with the same.
void GameServer::forgetGuests() {
    constexpr int fourWeeks = 28;
    accounts.forget([today = now().day()](const Account& account) {
        const int lastHere = whole(field(account.data, "dailyTournament"), "timerId");
        return lastHere < today - fourWeeks && account.isAsItBegan();
    });
}

void GameServer::endDay() { shift += static_cast<double>(now().msToEndOfDay()) / 1000; }
void GameServer::endWeek() { shift += static_cast<double>(now().msToEndOfWeek()) / 1000; }

} // namespace server
