// The weekly leagues and their ends.
#include "server/league.h"
#include "game/state/tables/leagues.h"
#include "game/state/tables/power_ups.h"
#include "server/game_server.h"
#include "server/rivals.h"
#include "server/tournament.h"
#include "tests/server/bare_client.h"

#include <gtest/gtest.h>
#include <set>

using namespace server;

TEST(Leagues, show_the_player_among_equals) {
    TemporaryFolder folder;
    Random random{3};
    Accounts accounts(folder.path / "accounts.db", random);
    const auto account = accounts.create("phone", "2026-03-02");
    for (const double day : {0.0, 3.5, 6.9})
        for (const auto& [bingos, league] : {std::pair{0, 1}, {1, 1}, {10, 1}, {11, 2}, {40, 3}, {75, 4}, {76, 5}, {2000, 5}}) {
            account->own()["week"]["bingos"] = bingos;
            const auto ranking = weeklyRanking(accounts, *account, {QuietEngine::morning + day * 86'400});
            ASSERT_EQ(ranking["leagueId"], league);
            const auto& list = ranking["list"];
            ASSERT_EQ(list.size(), 5u);
            const auto& bounds = tables::leagues[static_cast<size_t>(league - 1)];
            int own = 0;
            for (size_t i = 0; i < list.size(); ++i) {
                own += text(list[i], "uid") == account->uid();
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
    std::set<std::pair<int, std::string>> everybody;
    for (int week = 202'601; week <= 202'604; ++week)
        for (int league = 1; league <= tables::leagueCount; ++league) {
            std::set<std::string> regulars;
            for (const auto& rival : rivals())
                if (rival.league(week) == league) regulars.insert(rival.uid);
            EXPECT_EQ(regulars.size(), rivals().size() / tables::leagueCount);
            for (const auto& uid : regulars) everybody.emplace(league, uid);
        }
    EXPECT_GT(everybody.size(), 2 * rivals().size()) << "few stay in their league for four weeks";
}

// The scores are those that tests/bench/tournament.cpp measures.
TEST(Tournament, pays_tokens_on_one_day_of_four_to_who_plays_well_and_power_ups_help_without_deciding) {
    TemporaryFolder folder;
    Random random{3};
    Accounts accounts(folder.path / "accounts.db", random);
    constexpr int days = 1000;
    const auto partOfDays = [&](int score, int place) {
        int reached = 0;
        for (int day = 20'514; day < 20'514 + days; ++day)
            reached += tournamentRanking(accounts, day).rankOf({"", score}) <= place;
        return 1.0 * reached / days;
    };
    constexpr int twoCards = 1600, fourCards = 2950, andTenPowerUps = 3800, andTwenty = 4900;
    EXPECT_NEAR(partOfDays(fourCards, 3), 0.25, 0.05);
    EXPECT_NEAR(partOfDays(andTenPowerUps, 3), 0.4, 0.05);
    EXPECT_LT(partOfDays(andTwenty, 1), 0.4);
    EXPECT_NEAR(partOfDays(twoCards, 18), 0.5, 0.1) << "in the middle";
}

TEST(Tournament, gives_friends_the_chance_of_a_lone_player) {
    TemporaryFolder folder;
    Random random{3};
    Accounts accounts(folder.path / "accounts.db", random);
    constexpr int days = 200;
    for (const int friends : {1, 2, 5, 10}) {
        int won = 0;
        for (int day = 1000 * friends; day < 1000 * friends + days; ++day) {
            for (int i = 0; i < friends; ++i) // four cards bring 3000 more or less
                accounts.post(dayBoard(day), {"friend " + std::to_string(i), 2600 + 800 * (2 * i + 1) / (2 * friends)});
            const auto ranking = tournamentRanking(accounts, day);
            for (int place = 1; place <= 3; ++place) won += ranking.at(place).uid.starts_with("friend");
        }
        EXPECT_GT(won, 0.2 * friends * days) << friends;
    }
}

TEST(Tournament, puts_the_earlier_of_two_equal_scores_first_and_pays_the_place_that_it_shows) {
    LoneServer server;
    const int day = server->now().day();
    const auto third = tournamentRanking(server->accounts, day).at(4); // the best stays away when three people play
    for (const int minutes : {2, -1, 1}) {                             // after the third of the simulated players
        auto& account = BareClient(server, fmt::format("phone {}", minutes)).account();
        account.tournament()["coins"] = {third.points};
        postTournament(server->accounts, account, {static_cast<double>(third.at) / 1000 + minutes * 60});
    }
    server.utc += 86'400;
    for (const auto& [minutes, place, tokens] : {std::tuple{-1, 3, 20}, {1, 5, 0}, {2, 6, 0}}) {
        BareClient client(server, fmt::format("phone {}", minutes));
        const auto won = client.ask("getWinningReward");
        EXPECT_EQ(whole(won, "token"), tokens);
        const auto shown = MessageCompressor::decode(client.ask("getPreviousData"))["dailyTournament"]["globalRank"];
        EXPECT_EQ(shown[static_cast<size_t>(place - 1)]["uid"], client.uid);
        EXPECT_EQ(shown[static_cast<size_t>(place - 1)]["winningReward"],
                  (Record{{"token", won["token"]}, {"cash", won["cash"]}}));
    }
}

TEST(Leagues, have_one_order_for_all_who_look) {
    TemporaryFolder folder;
    Random random{3};
    Accounts accounts(folder.path / "accounts.db", random);
    const Calendar now{QuietEngine::morning + 3 * 86'400};
    std::vector<std::shared_ptr<Account>> equals;
    for (const char* phone : {"hers", "his", "theirs"}) {
        equals.push_back(accounts.create(phone, "2026-03-02"));
        equals.back()->own()["week"] = {{"id", now.week()}, {"bingos", 9}};
        postWeek(accounts, *equals.back(), {now.utc - 3600 * static_cast<double>(equals.size())});
    }
    std::vector<int> ranks;
    for (const auto& account : equals) {
        const auto seen = weeklyRanking(accounts, *account, now);
        ranks.push_back(whole(account->own()["week"], "rank"));
        for (const auto& other : equals)
            for (const auto& row : seen["list"])
                if (text(row, "uid") == other->uid()) {
                    weeklyRanking(accounts, *other, now);
                    EXPECT_EQ(row["rank"], other->own()["week"]["rank"]);
                }
    }
    EXPECT_GT(ranks[0], ranks[1]) << "the earlier of two equal scores comes first";
    EXPECT_GT(ranks[1], ranks[2]);
}

TEST(Leagues, know_since_when_a_simulated_player_has_his_bingos) {
    const Calendar now{QuietEngine::morning + 3 * 86'400};
    const double monday = QuietEngine::morning - std::fmod(QuietEngine::morning, 86'400);
    for (const auto& rival : rivals()) {
        const auto score = rival.weeklyBingos(now);
        const double since = static_cast<double>(score.at) / 1000;
        EXPECT_LE(since, now.utc);
        EXPECT_EQ(rival.weeklyBingos({since + 1}).points, score.points);
        if (since > monday) EXPECT_LT(rival.weeklyBingos({since - 1}).points, score.points);
    }
}

TEST(Leagues, keep_what_was_won_until_it_is_collected) {
    TemporaryFolder folder;
    Settings settings;
    settings.home = folder.path;
    settings.host = "127.0.0.1";
    settings.port = 0;
    settings.probePort = 0;
    settings.storage = "http://127.0.0.1:0";
    GameServer game(settings, {.utc = [] { return QuietEngine::morning; }, .seed = 1});
    const auto account = game.accounts.create("phone", "2026-03-02");
    for (const int bingos : {30, 12}) {
        game.refreshDay(*account);
        account->own()["week"]["bingos"] = bingos;
        account->tournament()["coins"] = {90'000, 0, 0, 0, 0, 10}; // the best set of five rounds counts
        game.endWeek();
    }
    game.refreshDay(*account);
    const auto& league = account->own()["leagueReward"];
    EXPECT_EQ(league["lName"], "silver");
    EXPECT_EQ(league["cash"], 30000);
    EXPECT_EQ(league["tokens"], 70);
    EXPECT_EQ(league["powerUps"], std::vector(tables::powerUpCount, 1));
    EXPECT_EQ(whole(account->own()["week"], "bingos"), 0);
    const auto& tournament = account->data["winningReward"];
    EXPECT_EQ(tournament["score"], 90'000);
    EXPECT_EQ(tournament["token"], 200);
}

TEST(Tournament, pays_who_comes_back_after_weeks_by_his_place_though_old_boards_are_thinned_out) {
    LoneServer server;
    std::vector<std::string> players; // the best first
    const int day = server->now().day();
    for (int i = 0; i < 12; ++i) {
        players.push_back(BareClient(server, fmt::format("phone {}", i)).uid);
        auto& account = *server->player(players.back());
        account.tournament()["coins"] = {90'000 - i};
        postTournament(server->accounts, account, server->now());
        account.own()["week"]["bingos"] = 5;
        postWeek(server->accounts, account, server->now());
    }
    const auto week = server->now().week();
    server->accounts.commit();
    server.pass(10);
    EXPECT_EQ(server->accounts.scores(dayBoard(day)).size(), players.size());
    server.utc += 21 * 86'400;
    server.start();
    server.pass(10);
    EXPECT_EQ(server->accounts.scores(dayBoard(day)).size(), 10);
    EXPECT_TRUE(server->accounts.scores(weekBoard(week)).empty());
    for (const auto& [place, tokens, cash] : {std::tuple{1, 100, 0}, {3, 20, 0}, {10, 0, 1000}, {12, 0, 200}}) {
        auto& account = *server->player(players[static_cast<size_t>(place - 1)]);
        server->refreshDay(account);
        EXPECT_EQ(account.data["winningReward"]["token"], tokens) << place;
        EXPECT_EQ(account.data["winningReward"]["cash"], cash) << place;
    }
}

TEST(Clocks, that_were_once_ahead_keep_no_player_waiting) {
    constexpr int aYear = 365 * 86'400;
    LoneServer server;
    server.utc += aYear;
    BareClient(server, "phone").account().extra()["daily_spin_timer"] = server.utc + 18 * 3600;
    server->accounts.commit();
    server.utc -= aYear;
    BareClient anna(server, "phone");
    EXPECT_EQ(anna.entry["extraDetails"]["daily_spin_timer"], 0); // the game asks for nothing before
    EXPECT_TRUE(flag(anna.ask("updateCCB", {{"VIPPowerUps", 0}}), "update"));
    EXPECT_EQ(anna.ask("getOtherInfo")["firstDayLeft"], 0);
}
