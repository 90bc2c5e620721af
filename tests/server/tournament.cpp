// The day's tournament: who wins it, and what its places bring.
#include "server/tournament.h"
#include "server/league.h"
#include "tests/server/gambler.h"

#include <gtest/gtest.h>

using namespace server;

// The scores are those that tests/bench/tournament.cpp measures.
TEST(Tournament, pays_tokens_on_one_day_of_four_to_who_plays_well_and_power_ups_help_without_deciding) {
    LoneServer server;
    constexpr int days = 1000;
    const auto partOfDays = [&](int score, int place) {
        int reached = 0;
        for (int day = 20'514; day < 20'514 + days; ++day)
            reached += tournamentRanking(server->accounts, day).rankOf({"", score}) <= place;
        return 1.0 * reached / days;
    };
    constexpr int twoCards = 1600, fourCards = 2950, andTenPowerUps = 3800, andTwenty = 4900;
    // That is 200 to 300 of the thousand days with place 3 or better.
    EXPECT_NEAR(partOfDays(fourCards, 3), 0.25, 0.05);
    EXPECT_NEAR(partOfDays(andTenPowerUps, 3), 0.4, 0.05);
    EXPECT_LT(partOfDays(andTwenty, 1), 0.4);
    EXPECT_NEAR(partOfDays(twoCards, 18), 0.5, 0.1) << "in the middle";
}

TEST(Tournament, gives_friends_the_chance_of_a_lone_player) {
    LoneServer server;
    constexpr int days = 200;
    for (const int friends : {1, 2, 5, 10}) {
        int won = 0;
        // Each group has days of its own, 1000 to 1199 for one friend and 2000 to 2199 for two, so
        // no board holds scores of another group.
        for (int day = 1000 * friends; day < 1000 * friends + days; ++day) {
            // The scores spread evenly around the middle: one friend gets 3000, two get 2800 and
            // 3200.
            for (int i = 0; i < friends; ++i) // four cards bring 3000 more or less
                server->accounts.post(dayBoard(day), {"friend " + std::to_string(i), 2600 + 800 * (2 * i + 1) / (2 * friends)});
            const auto ranking = tournamentRanking(server->accounts, day);
            for (int place = 1; place <= 3; ++place) won += ranking.at(place).uid.starts_with("friend");
        }
        // A fifth of a place for each friend and day: at least 40 for one friend and 400 for ten,
        // out of 600 places in 200 days.
        EXPECT_GT(won, 0.2 * friends * days) << friends;
    }
}

TEST(Tournament, puts_the_earlier_of_two_equal_scores_first_and_pays_the_place_that_it_shows) {
    LoneServer server;
    const int day = server->now().day();
    const auto third = tournamentRanking(server->accounts, day).at(4); // the best stays away when three people play
    // Posted out of order, so that the time of a score has to decide and not the order of posting.
    for (const int minutes : {2, -1, 1}) {                             // after the third of the simulated players
        auto& account = BareClient(server, fmt::format("phone {}", minutes)).account();
        account.tournament()["coins"] = {third.points};
        postTournament(server->accounts, account, {static_cast<double>(third.at) / 1000 + minutes * 60});
    }
    server.utc += 86'400;
    // Two simulated players stay ahead. Who was a minute earlier gets place 3, the simulated third
    // moves to 4, and those one and two minutes later get 5 and 6.
    for (const auto& [minutes, place, tokens] : {std::tuple{-1, 3, 20}, {1, 5, 0}, {2, 6, 0}}) {
        BareClient client(server, fmt::format("phone {}", minutes));
        const auto won = client.ask("getWinningReward");
        EXPECT_EQ(whole(won, "token"), tokens);
        const auto shown = MessageCompressor::decode(client.ask("getPreviousData"))["dailyTournament"]["globalRank"];
        // Places count from 1, the list from 0. It must show the very reward that was paid above.
        EXPECT_EQ(shown[static_cast<size_t>(place - 1)]["uid"], client.uid);
        EXPECT_EQ(shown[static_cast<size_t>(place - 1)]["winningReward"],
                  (Record{{"token", won["token"]}, {"cash", won["cash"]}}));
    }
}

TEST(Tournament, pays_who_comes_back_after_weeks_by_his_place_though_old_boards_are_thinned_out) {
    LoneServer server;
    std::vector<std::string> players; // the best first
    const int day = server->now().day();
    for (int i = 0; i < 12; ++i) {
        players.push_back(BareClient(server, fmt::format("phone {}", i)).uid);
        auto& account = *server->player(players.back());
        // Far above the simulated players and one point apart, so that player i takes place i + 1.
        account.tournament()["coins"] = {90'000 - i};
        postTournament(server->accounts, account, server->now());
        account.own()["week"]["bingos"] = 5;
        postWeek(server->accounts, account, server->now());
    }
    // Taken before the clock moves, as this week's board is looked up again three weeks later.
    const auto week = server->now().week();
    server->accounts.commit();
    server.pass(10);
    // The board of the current day is still whole, so thinning has to leave it alone.
    EXPECT_EQ(server->accounts.scores(dayBoard(day)).size(), players.size());
    server.utc += 21 * 86'400;
    server.start();
    server.pass(10);
    EXPECT_EQ(server->accounts.scores(dayBoard(day)).size(), 10);
    EXPECT_TRUE(server->accounts.scores(weekBoard(week)).empty());
    // The old board has ten lines by now, yet the twelfth player must still get his 200 cash.
    for (const auto& [place, tokens, cash] : {std::tuple{1, 100, 0}, {3, 20, 0}, {10, 0, 1000}, {12, 0, 200}}) {
        auto& account = *server->player(players[static_cast<size_t>(place - 1)]);
        // Settles the day that is over without a client having to enter.
        server->refreshDay(account);
        EXPECT_EQ(account.data["winningReward"]["token"], tokens) << place;
        EXPECT_EQ(account.data["winningReward"]["cash"], cash) << place;
    }
}

TEST(Players, meet_in_the_league_and_in_the_tournament) {
    LoneServer server;
    Gambler anna(server, "phone"), ben(server, "tablet");
    for (auto* player : {&anna, &ben}) {
        player->account().own()["week"]["bingos"] = 900;
        player->account().tournament()["coins"] = {player == &anna ? 90'000 : 80'000};
        // The calls build on each other from left to right. One win brings the 900 bingos to 901,
        // so real rounds add to what was set by hand.
        player->enterTournament(), player->start(), player->win(), player->finish();
        EXPECT_EQ(player->account().own()["week"]["bingos"], 901);
    }
    const auto league = anna.ask("getWeeklyRank")["list"];
    EXPECT_EQ(league[0]["uid"], anna.uid);
    EXPECT_EQ(league[1]["uid"], ben.uid);

    server->endDay();
    const auto yesterday = Gambler(server, "tablet").entry;
    const auto& best = yesterday["dailyTournament"]["previuosRes"]["globalRank"];
    EXPECT_EQ(best[0]["uid"], anna.uid);
    EXPECT_EQ(best[1]["uid"], ben.uid);
    EXPECT_EQ(yesterday["winningReward"]["token"], 50);

    // A second day ends before anna comes back. Her 100 tokens are from the day she won, but the
    // ranking shown is from the day she missed, so she doesn't lead it.
    server->endDay();
    const auto later = Gambler(server, "phone").entry; // her prize has waited; yesterday she didn't play
    EXPECT_EQ(later["winningReward"]["token"], 100);
    EXPECT_NE(later["dailyTournament"]["previuosRes"]["globalRank"][0]["uid"], anna.uid);
}
