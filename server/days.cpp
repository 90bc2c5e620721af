// Midnight and Monday: what begins anew, and what yesterday and last week have earned. An account catches up when its player
// comes by.
#include "game/state/tables/leagues.h"
#include "server/game_server.h"
#include "server/league.h"
#include "server/rivals.h"

#include <algorithm>
#include <numeric>

namespace server {
namespace {

struct Entry {
    int score;
    std::string uid, name;
    Record row;
};

// Yesterday's tournament as everybody sees it: the simulated players, and this one if he played.
std::vector<Entry> ranking(int day, Account* account, int score) {
    std::vector<Entry> entries;
    for (const auto& rival : rivals())
        if (const int points = rival.tournamentScore(day, 1))
            entries.push_back({points, rival.uid, rival.name, {{"avatar", rival.avatar}, {"current_frame", rival.frame}}});
    if (account && score > 0)
        entries.push_back({score,
                           account->uid(),
                           text(account->data, "username", "guest"),
                           {{"avatar", account->profile()["avatar"]}, {"current_frame", account->profile()["current_frame"]}}});
    std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return a.score > b.score; });
    return entries;
}

Record payout(size_t rank) { // counted from 0
    constexpr int tokens[] = {100, 50, 20};
    return rank < 3 ? Record{{"token", tokens[rank]}, {"cash", 0}} : Record{{"token", 0}, {"cash", rank < 10 ? 1000 : 200}};
}

Record bestThree(const std::vector<Entry>& entries) {
    Record rows = Record::array();
    for (size_t i = 0; i < std::min<size_t>(3, entries.size()); ++i) {
        Record row = entries[i].row;
        row.update({{"uid", entries[i].uid},
                    {"username", entries[i].name},
                    {"coins", entries[i].score},
                    {"isVIP", 0},
                    {"winningReward", payout(i)}});
        rows.push_back(row);
    }
    return rows;
}

int bestSet(const Record& rounds) {
    int best = 0;
    for (size_t from = 0; from < rounds.size(); from += 5) {
        int score = 0;
        for (size_t i = from; i < std::min(from + 5, rounds.size()); ++i) score += asWhole(rounds[i]);
        best = std::max(best, score);
    }
    return best;
}

void newDay(Account& account, const Calendar& now) {
    auto& today = account.tournament();
    const bool played = today.contains("coins") && !today["coins"].empty();
    const int yesterday = played ? whole(today, "timerId") : now.day() - 1;
    const int score = played ? bestSet(today["coins"]) : 0;
    const auto entries = ranking(yesterday, &account, score);
    if (score > 0) {
        const auto own = std::find_if(entries.begin(), entries.end(), [&](auto& e) { return e.uid == account.uid(); });
        const auto prize = payout(static_cast<size_t>(own - entries.begin()));
        auto& waiting = account.data["winningReward"]; // of earlier days as well
        waiting = {{"score", score},
                   {"token", whole(waiting, "token") + whole(prize, "token")},
                   {"cash", whole(waiting, "cash") + whole(prize, "cash")},
                   {"powerup", whole(waiting, "powerup")}};
    }
    today = {{"timerId", now.day()},
             {"gameMode", {1}},
             {"userGamePlayed", 0},
             {"coins", Record::array()},
             {"usersCoins", 0},
             {"playerCount", entries.size()},
             {"previuosRes", {{"globalRank", bestThree(entries)}}}};
    account.own()["giftsToday"] = Record::object();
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
    if (whole(account.tournament(), "timerId") != today.day()) newDay(account, today);
    if (whole(field(account.own(), "week"), "id") != today.week()) newWeek(account, today);
}

void GameServer::endDay() { shift += static_cast<double>(now().msToEndOfDay()) / 1000; }
void GameServer::endWeek() { shift += static_cast<double>(now().msToEndOfWeek()) / 1000; }

} // namespace server
