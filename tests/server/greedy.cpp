// Strangers who speak the protocol, and players who want more than honest play brings: no trick pays, and nobody else suffers.
#include "tests/server/gambler.h"

#include <gtest/gtest.h>

namespace {
// Each test tries one trick on a LoneServer of its own and checks the account, the round or the
// replies for a gain that honest play would not bring. Gambler sends the requests, while the tests
// reach into accounts, rounds and the clock to set the scene. Cheat adds the player who takes
// whatever the rules let him take: a test moves the clock on, then lets grab() daub, use power-ups
// and claim. Its lacking() picks the cells on which wild daubs are spent.
struct Cheat : Gambler {
    using Gambler::Gambler;
    // Daubs what was called, uses this power-up whenever it can, or else the one that is offered, and calls what became a bingo.
    void grab(int kind) {
        auto& round = *room->running();
        const auto& seat = *round.seat(uid);
        for (int card = 0; card < std::ssize(seat.cards); ++card)
            for (const int number : round.soFar())
                if (const auto& held = seat.cards[static_cast<size_t>(card)]; held.place(number) >= 0 && !held.isMarked(number))
                    daubNumber(number, card);
        if (seat.charged() && !usePowerUp(kind)) usePowerUp(whole(account().own(), "freePowerUp"));
        for (int card = 0; card < std::ssize(seat.cards); ++card) {
            const auto& held = seat.cards[static_cast<size_t>(card)];
            const auto& allowed = seat.allowed[static_cast<size_t>(card)];
            for (const int number : allowed.early) daubNumber(number, card);
            // lacking() hands over a list made before the first wild daub, so the target line
            // stays the same while its cells get marked; allowed is a reference and is read anew
            // for each cell, so the daubs end once the allowance is used up.
            for (const size_t cell : lacking(held))
                if (allowed.wild > 0) daubNumber(held.numbers[cell], card);
            if (held.hasBingo()) ask("checkBingo", {{"gid", dealt["gid"]}, {"cardId", card}});
        }
    }
    static std::vector<size_t> lacking(const server::Card& card) { // for the bingo that is nearest
        // Cells count from 0 to 24 in fives. The corners and both diagonals are listed here and
        // the loop adds five lines in each direction, which makes 13.
        std::vector<std::vector<size_t>> lines{{0, 4, 20, 24}, {0, 6, 12, 18, 24}, {4, 8, 12, 16, 20}};
        for (size_t i = 0; i < 5; ++i) {
            lines.push_back({i, i + 5, i + 10, i + 15, i + 20});
            lines.push_back({i * 5, i * 5 + 1, i * 5 + 2, i * 5 + 3, i * 5 + 4});
        }
        for (auto& line : lines) std::erase_if(line, [&](size_t cell) { return card.marked[cell]; });
        // Of equally short lines the first listed wins. With 0, 6 and 12 marked, the first
        // diagonal lacks 18 and 24 and beats the corners, which lack 4, 20 and 24. A finished line
        // is empty and wins, so no wild daub is spent on that card.
        return *std::ranges::min_element(lines, {}, &std::vector<size_t>::size);
    }
};
} // namespace

TEST(Greed, new_accounts_with_free_power_ups_leave_the_bingos_to_the_others) {
    for (const int kind : {7, 9, 10}) {
        LoneServer server;
        Cheat cheats[]{{server, "one"}, {server, "two"}, {server, "three"}};
        for (auto& cheat : cheats) cheat.account().own()["freePowerUp"] = kind; // the luckiest of many new accounts
        for (auto& cheat : cheats) cheat.buy(4);
        cheats[0].start();
        const auto* round = cheats[0].room->running();
        for (int ball = 0; ball < 10 && round->left() > 0; ++ball) {
            server.pass(3);
            for (auto& cheat : cheats) cheat.grab(kind);
        }
        // At most two bingos may be gone after all twelve cards of the three have tried.
        EXPECT_GE(round->left(), server::roundBingos - 2) << "with power-up " << kind;
    }
}

TEST(Greed, nobody_can_tell_the_balls_from_his_cards) {
    LoneServer server;
    server.seed = 0;
    server.start();
    Gambler anna(server, "phone");
    anna.buy(4);
    // A copy, so calling balls from it leaves the server's own generator where it is. It is taken
    // after the cards are dealt and before the round starts, which is the state a player could
    // work out from his cards.
    Random workedOut = server->random; // from what it has dealt
    anna.start();
    server::Round guess("", 1, false, workedOut);
    auto& round = *anna.room->running();
    while (guess.callBall() && round.callBall()) continue;
    EXPECT_NE(guess.soFar(), round.soFar());
}

TEST(Greed, who_keeps_silent_until_he_knows_how_the_round_goes_gains_nothing) {
    for (const bool tournament : {false, true})
        for (const int balls : {4, 20}) {
            SCOPED_TRACE(fmt::format("{} balls, tournament: {}", balls, tournament));
            LoneServer server;
            auto anna = std::make_unique<Gambler>(server, "phone");
            tournament ? anna->enterTournament() : anna->buy(4);
            anna->start();
            const Record& card = anna->dealt["card"][0];
            // The first diagonal without its middle cell 12, the free one in bingo.
            const std::vector<int> diagonal{card[0], card[6], card[18], card[24]};
            auto& round = *anna->room->running();
            round.callNext(diagonal);
            server.pass(11);
            while (std::ssize(round.soFar()) < balls) round.callBall();
            for (const int number : diagonal) anna->daubNumber(number);
            const bool won = flag(anna->ask("checkBingo", {{"gid", anna->dealt["gid"]}, {"cardId", 0}}), "bingo");
            anna = nullptr; // the line is cut
            const auto entry = Gambler(server, "phone").entry;
            const bool comesBack = tournament ? entry["dailyTournament"]["userGamePlayed"] == 0 : entry["refunds"] == Record({4});
            // Exactly one of the two has to hold. A bingo and the stake back would make waiting
            // pay, and neither would rob a player whose line was cut.
            EXPECT_NE(won, comesBack);
        }
}

TEST(Greed, friends_who_dont_play_bring_nobody_more_bingos) {
    for (const bool stay : {false, true}) {
        LoneServer server;
        Gambler anna(server, "phone");
        anna.buy(4);
        // A deque builds each Gambler in place and does not move it later, as a vector would when
        // it grows.
        std::deque<Gambler> friends;
        for (int i = 0; i < 20; ++i) friends.emplace_back(server, fmt::format("phone {}", i)).buy(4);
        anna.start();
        if (!stay) { // their lines end before the first ball, and the cards come back
            friends.clear();
            server.until([&] { return server->players().size() == 1; });
        }
        const auto& round = *anna.room->running();
        while (round.soFar().size() < (stay ? 12 : 1)) server.pass(1);
        // Eighty more cards neither raise the number of bingos nor have taken one by the twelfth
        // ball.
        EXPECT_EQ(round.left(), server::roundBingos);
        if (!stay) EXPECT_EQ(round.seats.size(), server::Room::players) << "others have taken their places";
    }
}

TEST(Greed, the_free_cards_of_a_vip_are_the_cheapest) {
    LoneServer server;
    Gambler anna(server, "phone");
    anna.account().own()["vipUntil"] = server->now().ms() + 86'400'000;
    anna.account().profile()["cities"] = 25;
    anna.ask("joinRoom", {{"cityId", 1}});
    const auto dealt = anna.ask("getCard", {{"cityId", 1}, {"noOfCards", 8}, {"active", 3}, {"freeVIPCard", true}});
    EXPECT_EQ(dealt["cost"], 0);
    EXPECT_EQ(dealt["sc"].size(), 2u) << "shadow cards, as the button says";
}

TEST(Greed, a_calendar_that_is_turned_brings_no_more_tasks_than_two_days) {
    LoneServer server;
    server->endWeek(), server->endDay(), server->endDay();
    Gambler anna(server, "phone");
    const auto paid = [&](int tasks) {
        const Record done{{"weekId", server->now().week()}, {"compTask", tasks}, {"rType", "h"}};
        return anna.ask("dailyQuestReward", done).contains("dReward");
    };
    for (int task = 1; task <= 9; ++task) EXPECT_EQ(paid(task), task <= 6);
    server->endDay();
    // The refusal of task 7 was not final: one day later it is paid.
    EXPECT_TRUE(paid(7));
}

TEST(Greed, the_dice_sell_no_end_of_anything) {
    LoneServer server;
    Gambler anna(server, "phone");
    auto& account = anna.account();
    const auto roll = [&](int city, int from) { return anna.ask("diceReward", {{"cityID", city}, {"posID", from}}); };
    account.own()["vipUntil"] = server->now().ms() + 86'400'000;
    account.addCash(1'000'000);
    const int cash = account.cash();
    for (int i = 0; i < 300; ++i) { // from the tile before the best ones
        roll(1, 14);
        anna.ask("updateConverterValues", {{"creditsValue", account.tokens()}});
    }
    // Each roll has to lose more than 25 cash on average, 7,500 over the 300, even with the tokens
    // handed to the converter.
    EXPECT_LT(account.cash(), cash - 300 * 25) << "power-ups for next to nothing";

    account.profile()["cities"] = 35;
    account.own()["vipUntil"] = 0;
    account.addCash(1'000'000'000);
    const int before = account.cash();
    EXPECT_EQ(before - whole(roll(1, 1), "cash"), 3200) << "London's price";
    for (int i = 0; i < 300; ++i) roll(35, 10);
    // This bounds the balance, not the gain, so tokens left from the rolls above count as well.
    EXPECT_LT(account.tokens(), 1000);
}

TEST(Greed, a_progress_that_moves_from_account_to_account_is_greeted_as_a_newcomer_once) {
    LoneServer server;
    const Gambler host(server, "host");
    Gambler anna(server, "phone");
    const auto greeted = [&] {
        const int tokens = anna.account().tokens();
        anna.ask("loginBonusReward");
        const bool invited = flag(anna.ask("giveDynamicReward", {{"hostId", host.uid}}), "taken");
        return std::tuple(anna.account().tokens() - tokens, invited, anna.account().onFirstDay(server->now()));
    };
    const auto name = [](Gambler& player, const char* name) { player.askInCodes("updateUsername", {{"username", name}}); };
    anna.signIn("f", "anna");
    name(anna, "Anna");
    EXPECT_EQ(greeted(), std::tuple(200, true, true));

    // The laptop's account is made on Anna's first day, the tablet's and the watch's each a day
    // later. Those two are brand new themselves, yet must not count as on their first day, since
    // the progress moved into them is older. The watch gets its name after the move instead of
    // before.
    for (const auto& [device, onFirstDay, named] :
         {std::tuple{"laptop", true, true}, {"tablet", false, true}, {"watch", false, false}}) {
        if (!onFirstDay) server.utc += 86'400;
        Gambler spare(server, device);
        spare.signIn("g", spare.uid);
        if (named) name(spare, device);
        anna.signIn("g", spare.uid);
        anna.uid = text(anna.askInCodes("auth", {{"replace", true}}), "uid");
        ASSERT_EQ(anna.uid, spare.uid);
        if (!named) name(anna, "Another");
        EXPECT_EQ(greeted(), std::tuple(0, false, onFirstDay));
    }
}
