/*
 * Keeps a player's tournament rounds of the day in the account and turns them into scores, ranks
 * and prizes. A round is first counted with no cash, then either scored or taken back, and both
 * act on the newest entry of "coins", so one has to be there. The best set goes to the board named
 * by dayBoard. The simulated players join the people only when a ranking or a prize is worked out.
 */
#include "server/tournament.h"

#include "rules/tournament.h"
#include "server/game_server.h"
#include "server/rivals.h"
#include "server/worth.h"

namespace server {
namespace {
// usersCoins is the newest set's score, not the best one's; postTournament looks for the best. It
// has to be renewed after each change of "coins".
void sumUp(Record& today) {
    const auto sets = rules::scoresOfSets(today["coins"]);
    today["usersCoins"] = sets.empty() ? 0 : sets.back();
}

Record looksOf(GameServer& server, const std::string& uid) {
    if (const auto* rival = findRival(uid))
        return {{"username", rival->name},
                {"avatar", 1},
                {"pic", server.portrait(rival->picture())},
                {"current_frame", rival->frame},
                {"isVIP", flag(rival->otherInfo(), "isVIP") ? 1 : 0}};
    const auto account = server.accounts.read(uid);
    if (!account) return {{"username", uid}, {"avatar", 1}, {"current_frame", 1}, {"isVIP", 0}};
    const auto& profile = field(account->data, "profileData");
    Record looks{{"username", account->name()},
                 {"avatar", whole(profile, "avatar", 1)},
                 {"current_frame", whole(profile, "current_frame", 1)},
                 {"isVIP", account->isVip(server.now()) ? 1 : 0}};
    if (const auto photo = text(profile, "profile_pic"); !photo.empty()) looks["pic"] = photo;
    return looks;
}

// The simulated players of the day. For every two people one of the best stays away, so that company costs nobody his chance;
// old boards know only ten people.
std::vector<Score> simulated(Accounts& accounts, int day) {
    std::vector<Score> scores;
    for (const auto& rival : rivals())
        if (auto score = rival.tournamentScore(day); score.points > 0) scores.push_back(std::move(score));
    // Best first, because the erase below takes from the front: five people remove the best two.
    std::ranges::sort(scores, Score::isBetter);
    const int people = accounts.better(dayBoard(day), {}, worth::tournamentPlaces);
    scores.erase(scores.begin(), scores.begin() + people / 2);
    return scores;
}

Record prizeOf(int rank, int cities) {
    const auto prize = worth::tournament(rank, cities);
    return {{"token", prize.tokens}, {"cash", prize.cash}};
}
} // namespace

Record setsOfNextDay(Account& account) {
    const auto& today = account.tournament();
    // With four sets owned and two begun, the loop runs for 2 and 3 and answers [1, 2, 3]. The
    // maximum with 1 keeps an unbegun free set from being carried over beside the new one.
    const auto owned = std::ssize(field(today, "gameMode")), begun = std::ssize(rules::scoresOfSets(field(today, "coins")));
    Record sets = {1};
    for (auto set = std::max<ptrdiff_t>(begun, 1); set < owned; ++set) sets.push_back(sets.size() + 1);
    return sets;
}

std::string dayBoard(int day) { return "day " + std::to_string(day); }

void countTournamentRound(Account& account) {
    auto& today = account.tournament();
    today["userGamePlayed"] = whole(today, "userGamePlayed") + 1;
    // The 0 holds the round's place until scoreTournamentRound writes its cash there.
    today["coins"].push_back(0);
    sumUp(today);
}

void uncountTournamentRound(Account& account) {
    auto& today = account.tournament();
    today["userGamePlayed"] = whole(today, "userGamePlayed") - 1;
    today["coins"].erase(today["coins"].size() - 1);
    sumUp(today);
}

void scoreTournamentRound(Account& account, int cash) {
    auto& today = account.tournament();
    // Replaces the entry, so scoring a round twice doesn't add up.
    today["coins"].back() = cash;
    sumUp(today);
}

Score postTournament(Accounts& accounts, Account& account, const Calendar& now) {
    const auto sets = rules::scoresOfSets(field(account.tournament(), "coins"));
    const int best = sets.empty() ? 0 : *std::max_element(sets.begin(), sets.end());
    const Score score{account.uid(), best, now.ms()};
    // The day comes from the account's timerId, not from now, which only stamps the score. A best
    // of 0 isn't posted.
    return best > 0 ? accounts.post(dayBoard(whole(account.tournament(), "timerId")), score) : score;
}

int tournamentScore(Accounts& accounts, const std::string& uid, int day) { return accounts.score(dayBoard(day), uid).points; }

Ranking tournamentRanking(Accounts& accounts, int day) { return {accounts.scores(dayBoard(day)), simulated(accounts, day)}; }

Record tournamentRows(GameServer& server, const Ranking& ranking, int from, int to, int cities) {
    Record rows = Record::array();
    // Ranks outside the ranking are left out: a from of 0 starts at 1, and an empty ranking gives
    // an empty array.
    for (int rank = std::max(from, 1); rank <= std::min(to, ranking.size()); ++rank) {
        const auto& score = ranking.at(rank);
        auto row = looksOf(server, score.uid);
        row.update({{"uid", score.uid}, {"coins", score.points}, {"winningReward", prizeOf(rank, cities)}});
        rows.push_back(std::move(row));
    }
    return rows;
}

// Finds the rank by counting who is better, without building a ranking: two people and one
// simulated player ahead make rank 4, which pays cash in place of tokens.
Record tournamentPrize(Accounts& accounts, int day, const Score& score, int cities) {
    const int people = accounts.better(dayBoard(day), score, worth::tournamentPlaces);
    const auto others =
        std::ranges::count_if(simulated(accounts, day), [&](auto& other) { return Score::isBetter(other, score); });
    return prizeOf(people + static_cast<int>(others) + 1, cities);
}

} // namespace server
