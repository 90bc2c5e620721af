// The weekly leagues and their ends.
#include "server/league.h"
#include "rules/leagues.h"
#include "rules/power_ups.h"
#include "server/rivals.h"
#include "tests/server/bare_client.h"

#include <gtest/gtest.h>
#include <set>

using namespace server;

// Checks how accounts and simulated rivals are ranked and rewarded by the week. The tests need no
// client: they write bingos and coins straight into an account, then ask weeklyRanking() or the
// rivals for a chosen moment, or let endWeek() and refreshDay() turn the week into rewards.
// weeklyRanking() does more than answer, as it also stores the rank in the account it is called
// for, which one test reads back.
TEST(Leagues, show_the_player_among_equals) {
    LoneServer server;
    Accounts& accounts = server->accounts;
    const auto account = accounts.create("phone", "2026-03-02");
    for (const double day : {0.0, 3.5, 6.9})
        for (const auto& [bingos, league] : {std::pair{0, 1}, {1, 1}, {10, 1}, {11, 2}, {40, 3}, {75, 4}, {76, 5}, {2000, 5}}) {
            account->own()["week"]["bingos"] = bingos;
            const auto ranking = weeklyRanking(accounts, *account, {QuietEngine::morning + day * 86'400});
            ASSERT_EQ(ranking["leagueId"], league);
            const auto& list = ranking["list"];
            ASSERT_EQ(list.size(), 5u);
            const auto& bounds = rules::leagues[static_cast<size_t>(league - 1)];
            int own = 0;
            for (size_t i = 0; i < list.size(); ++i) {
                own += text(list[i], "uid") == account->uid();
                // A player with fewer bingos than his league's lowest is listed all the same, so
                // his own count is then the floor.
                EXPECT_GE(whole(list[i], "bingo"), std::min(bingos, bounds.lowest));
                if (league < 5) EXPECT_LE(whole(list[i], "bingo"), bounds.highest);
                if (i > 0) {
                    EXPECT_EQ(whole(list[i], "rank"), whole(list[i - 1], "rank") + 1);
                    EXPECT_LE(whole(list[i], "bingo"), whole(list[i - 1], "bingo"));
                }
            }
            EXPECT_EQ(own, 1);
        }
}

TEST(Leagues, bring_together_others_each_week) {
    // A rival counts once for each league he has been in, so four weeks yield between one and four
    // entries for each. More than twice as many entries as rivals means over two leagues each on
    // average.
    std::set<std::pair<int, std::string>> everybody;
    for (int week = 202'601; week <= 202'604; ++week)
        for (int league = 1; league <= rules::leagueCount; ++league) {
            std::set<std::string> regulars;
            for (const auto& rival : rivals())
                if (rival.league(week) == league) regulars.insert(rival.uid);
            EXPECT_EQ(regulars.size(), rivals().size() / rules::leagueCount);
            for (const auto& uid : regulars) everybody.emplace(league, uid);
        }
    EXPECT_GT(everybody.size(), 2 * rivals().size()) << "few stay in their league for four weeks";
}

TEST(Leagues, have_one_order_for_all_who_look) {
    LoneServer server;
    Accounts& accounts = server->accounts;
    const Calendar now{QuietEngine::morning + 3 * 86'400};
    std::vector<std::shared_ptr<Account>> equals;
    for (const char* phone : {"hers", "his", "theirs"}) {
        equals.push_back(accounts.create(phone, "2026-03-02"));
        equals.back()->own()["week"] = {{"id", now.week()}, {"bingos", 9}};
        // The size is read after the new account is added: hers is posted one hour back, his two
        // and theirs three, so with 9 bingos each the last has the oldest score.
        postWeek(accounts, *equals.back(), {now.utc - 3600 * static_cast<double>(equals.size())});
    }
    std::vector<int> ranks;
    for (const auto& account : equals) {
        const auto seen = weeklyRanking(accounts, *account, now);
        ranks.push_back(whole(account->own()["week"], "rank"));
        for (const auto& other : equals)
            for (const auto& row : seen["list"])
                if (text(row, "uid") == other->uid()) {
                    // The other's stored rank has to be brought up to this moment before it can be
                    // compared with the row.
                    weeklyRanking(accounts, *other, now);
                    EXPECT_EQ(row["rank"], other->own()["week"]["rank"]);
                }
    }
    EXPECT_GT(ranks[0], ranks[1]) << "the earlier of two equal scores comes first";
    EXPECT_GT(ranks[1], ranks[2]);
}

TEST(Leagues, know_since_when_a_simulated_player_has_his_bingos) {
    const Calendar now{QuietEngine::morning + 3 * 86'400};
    // Cuts off the time of day, which leaves midnight.
    const double monday = QuietEngine::morning - std::fmod(QuietEngine::morning, 86'400);
    for (const auto& rival : rivals()) {
        const auto score = rival.weeklyBingos(now);
        const double since = static_cast<double>(score.at) / 1000;
        EXPECT_LE(since, now.utc);
        EXPECT_EQ(rival.weeklyBingos({since + 1}).points, score.points);
        // A second earlier there have to be fewer points, except when the score dates from the
        // start of the week, as the second before that belongs to another week.
        if (since > monday) EXPECT_LT(rival.weeklyBingos({since - 1}).points, score.points);
    }
}

TEST(Leagues, keep_what_was_won_until_it_is_collected) {
    LoneServer server;
    const auto account = server->accounts.create("phone", "2026-03-02");
    for (const int bingos : {30, 12}) {
        server->refreshDay(*account);
        account->own()["week"]["bingos"] = bingos;
        account->tournament()["coins"] = {90'000, 0, 0, 0, 0, 10}; // the best set of five rounds counts
        server->endWeek();
    }
    server->refreshDay(*account);
    const auto& league = account->own()["leagueReward"];
    EXPECT_EQ(league["lName"], "silver");
    EXPECT_EQ(league["cash"], 30000);
    EXPECT_EQ(league["tokens"], 70);
    EXPECT_EQ(league["powerUps"], std::vector(rules::powerUpCount, 1));
    EXPECT_EQ(whole(account->own()["week"], "bingos"), 0);
    const auto& tournament = account->data["winningReward"];
    // Neither the sixth round's 10 is added, nor the 90,000 of the other week.
    EXPECT_EQ(tournament["score"], 90'000);
    EXPECT_EQ(tournament["token"], 200);
}
