// What the server makes of a round: the deal, its judgement, and what it pays.
#include "rules/collections.h"
#include "rules/gifts.h"
#include "rules/levels.h"
#include "server/results.h"
#include "server/round.h"
#include "server/worth.h"
#include "tests/server/regular.h"

#include <gtest/gtest.h>
#include <numeric>

using namespace server;

namespace {
// A round in which one player holds these cards, and which calls what the test wants to be called.
struct Table {
    // The round gets this source when it is made, so it has to be declared first: members are made
    // in the order of their declaration.
    Random random{7};
    Round round;
    Seat* seat = nullptr;

    // The seat can be joined only once the round exists. The pointer leads into that round, so a
    // Table isn't to be copied.
    explicit Table(int cards = 1, int tier = 1, int city = 3) : round("r1", city, false, random) {
        seat = &round.join({.uid = "me", .tier = tier, .cards = Round::dealCards(cards, tier, false, random)});
    }
    Card& card(size_t i = 0) { return seat->cards[i]; }
    void callAll() {
        while (round.callBall()) {
        }
    }
    // 0 stands for none. No dealt card has it, as the numbers start at 1.
    int uncalled() { // a number of the first card that hasn't been called
        for (int number : card().numbers)
            if (card().place(number) >= 0 && !round.called(number)) return number;
        return 0;
    }
    bool daub(Round::Daub daub) { return round.daub(*seat, daub, "").good; }
    // The cells run down the columns, five to each, so column 1 is cells 5 to 9. Refusals are
    // passed over: only what was called or paid for gets a mark, and the caller has to see to that
    // first.
    void daubColumn(int card, int column) {
        for (int row = 0; row < 5; ++row)
            if (const int number = this->card(static_cast<size_t>(card)).numbers[static_cast<size_t>(column * 5 + row)])
                daub({.card = card, .number = number});
    }
};
} // namespace

TEST(Rounds, deal_cards_that_a_player_can_trust) {
    Random random{1};
    for (int i = 0; i < 200; ++i) {
        const auto card = Round::deal(random);
        std::set<int> different;
        for (int cell = 0; cell < cells; ++cell) {
            // Cell 7 is in column 1, so its number must be from 16 to 30.
            const int number = card.numbers[static_cast<size_t>(cell)], column = cell / 5;
            EXPECT_GE(number, column * 15 + 1);
            EXPECT_LE(number, column * 15 + 15);
            different.insert(number);
        }
        EXPECT_EQ(different.size(), 25u);
        EXPECT_EQ(card.cash.size() + card.chests.size(), 4u);
    }
    // Each row is the number of cards, the tier and the shadow cards that are due. Four cards have
    // one at tier 1 and three at tier 3; eight cards have twice as many, two and six. A single
    // card has none at tier 2 and one at tier 3.
    for (auto [count, tier, shadows] : {std::tuple{1, 2, 0}, {1, 3, 1}, {2, 3, 2}, {4, 1, 1}, {4, 3, 3}, {8, 1, 2}, {8, 3, 6}}) {
        const auto dealt = Round::dealCards(count, tier, false, random);
        EXPECT_EQ(std::count_if(dealt.begin(), dealt.end(), [](auto& c) { return c.shadow; }), shadows);
    }
}

TEST(Rounds, accept_only_what_was_called_or_paid_for) {
    Table table;
    const int early = table.uncalled();
    // No ball has been called yet, so the number is refused though it is on the card. A card that
    // the seat doesn't have and the number of the free cell have to be refused too.
    EXPECT_FALSE(table.daub({.number = early}));
    EXPECT_FALSE(table.daub({.card = 5, .number = early}));
    EXPECT_FALSE(table.daub({.number = table.card().numbers[freeCell]}));

    const auto& numbers = table.card().numbers;
    // Kind 4 pays for the two numbers named here, kind 9 for one number that is chosen while
    // daubing. The free choice goes to cell 5, which isn't named; cell 24 still counts after that
    // because it is, and cell 6 finds nothing left.
    table.round.usePowerUp(*table.seat, 4, {{early, numbers[24]}});
    table.round.usePowerUp(*table.seat, 9); // one of the player's choice
    EXPECT_TRUE(table.daub({.number = early}));
    EXPECT_FALSE(table.daub({.number = early})); // once
    EXPECT_TRUE(table.daub({.number = numbers[5]}));
    EXPECT_TRUE(table.daub({.number = numbers[24]}));
    EXPECT_FALSE(table.daub({.number = numbers[6]}));
}

TEST(Rounds, choose_the_cells_of_power_ups_among_those_that_are_still_to_come) {
    Table table(2);
    const auto& numbers = table.card().numbers;
    std::vector<int> open(numbers.begin(), numbers.end());
    open.erase(open.begin() + freeCell);
    const int last = open.back(), piece = open[0];
    open.pop_back();
    // The 23 numbers left in the list are called first. After that only the last cell of the first
    // card is still to come, which makes the choices below predictable.
    table.round.callNext(open);
    while (!table.round.called(open.back())) table.round.callBall();
    table.card(1).claimed = true;
    const auto chosen = [&](int kind) { return table.round.cellsFor(*table.seat, kind, {piece}, table.random); };

    EXPECT_EQ(chosen(7), (CellsByCard{{last}, {}}));
    table.round.usePowerUp(*table.seat, 7, chosen(7));
    EXPECT_NE(chosen(7)[0], std::vector{last}) << "it has its star";
    // Leaves three cells without a daub: the last, the piece and cell 1. Kind 10 then takes the
    // last and cell 1, and leaves out the piece, which is passed as a number to keep clear of.
    for (const int number : open)
        if (number != piece && number != open[1]) table.daub({.number = number});
    EXPECT_EQ(chosen(10), (CellsByCard{{last, open[1]}, {}}));
    EXPECT_EQ(chosen(5), CellsByCard());
}

TEST(Rounds, are_won_at_once_with_the_star_when_its_number_is_called) {
    // Tried twice: with the star's number daubed only after its ball, and with it daubed before by
    // kind 9. In the first case the daub makes the bingo, in the second the ball does, as the daub
    // is there already.
    for (const bool wild : {false, true}) { // daubed ahead
        Table table;
        const auto& numbers = table.card().numbers;
        const auto call = [&](size_t cell) { table.round.callNext({numbers[cell]}), table.round.callBall(); };
        const auto daub = [&](size_t cell) { return table.round.daub(*table.seat, {.number = numbers[cell]}, ""); };
        table.round.usePowerUp(*table.seat, 7, {{numbers[0]}});
        if (wild) table.round.usePowerUp(*table.seat, 9);
        EXPECT_EQ(daub(0).good, wild);
        for (const size_t cell : {6, 7}) {
            call(cell);
            EXPECT_FALSE(daub(cell).bingo);
        }
        call(0);
        if (!wild) EXPECT_TRUE(daub(0).bingo);
        EXPECT_TRUE(table.round.claim(*table.seat, 0));
        EXPECT_FALSE(table.round.claim(*table.seat, 0)); // one claim a card
    }
}

TEST(Rounds, end_a_card_with_a_bad_call) {
    Table table(2);
    table.callAll();
    // All balls are called but nothing is daubed, so this claim is a bad one. The column that
    // would have won is refused afterwards.
    EXPECT_FALSE(table.round.claim(*table.seat, 0));
    table.daubColumn(0, 0);
    EXPECT_FALSE(table.card(0).marked[0]);
    EXPECT_FALSE(table.round.claim(*table.seat, 1) || table.round.claim(*table.seat, -1));

    Table starred;
    const int star = starred.uncalled();
    starred.round.usePowerUp(*starred.seat, 7, {{star}});
    starred.round.usePowerUp(*starred.seat, 9);
    EXPECT_TRUE(starred.daub({.number = star}));
    // The star is daubed but its ball is still to come, so the claim is bad. Calling the ball
    // later must not revive the card.
    EXPECT_FALSE(starred.round.claim(*starred.seat, 0));
    starred.callAll();
    EXPECT_FALSE(starred.card().hasBingo()) << "its ball comes too late";
}

TEST(Rounds, give_every_player_an_item_first_and_more_for_the_first_bingos) {
    Table table(8, 3);
    table.callAll();
    // The rival opens a chest before the player does, and the player's first one still holds an
    // item: the rule goes by player, not by round.
    auto& rival = table.round.join({.uid = "rival", .cards = Round::dealCards(1, 1, false, table.random)});
    table.round.daub(rival, {.number = *rival.cards[0].chests.begin()}, "");
    table.daub({.number = *table.card().chests.begin()});
    EXPECT_EQ(table.seat->chests, std::vector<std::string>{"item"});

    for (int card = 0; card < 5; ++card) {
        table.daubColumn(card, 0);
        table.round.claim(*table.seat, card);
    }
    // The places from 1 to 5 pay 9, 7, 5, 4 and 4 here, 29 in all. The rival claims nothing, so
    // the five cards take these places in order.
    EXPECT_EQ(table.seat->bingoTokens, 9 + 7 + 5 + 4 + 4);
}

TEST(Rounds, pay_the_winner_as_much_when_others_have_bad_luck_or_leave) {
    Table table;
    for (int bot = 1; bot < 10; ++bot)
        table.round.join({.uid = fmt::format("{}", bot), .bot = bot, .cards = Round::dealCards(1, 1, false, table.random)});
    for (int ball = 0; ball < 5; ++ball) table.round.callBall();
    table.round.leave("1");
    table.callAll();
    table.daubColumn(0, 0);
    table.round.claim(*table.seat, 0);
    // Counts ten players, the nine bots and the winner, although one bot has left by now.
    EXPECT_EQ(table.seat->bingoTokens, worth::bingoTokens(3, 1, 1, 10));
}

TEST(Rounds, have_ten_bingos_and_more_when_people_bring_many_cards) {
    for (const auto& [people, bingos] : {std::pair{1, 10}, {2, 10}, {5, 17}, {10, 30}, {30, 90}}) {
        Random random{1};
        Round round("r1", 1, false, random);
        for (int i = 0; i < std::max(people, 10); ++i)
            round.join({.uid = fmt::format("{}", i), .bot = i < people ? 0 : i, .cards = Round::dealCards(4, 1, false, random)});
        EXPECT_EQ(round.left(), 10) << "nobody plays yet";
        while (round.callBall()) continue;
        // The count follows the people who have daubed something. The bots daub here too and add
        // nothing: with one person and nine bots it stays at 10, while ten people with four cards
        // each bring it to 30.
        for (auto& [uid, seat] : round.seats) round.daub(seat, {.number = seat.cards[0].numbers[0]}, "");
        EXPECT_EQ(round.left(), bingos) << people << " people";
    }
    Table table(60);
    table.callAll();
    table.daubColumn(0, 0);
    // Read after the first daub, since a player who hasn't begun isn't counted. The claims then
    // succeed for exactly that many cards and fail for the rest, though each has a full column.
    const int bingos = table.round.left();
    for (int card = 0; card < 60; ++card) {
        table.daubColumn(card, 0);
        EXPECT_EQ(table.round.claim(*table.seat, card), card < bingos);
    }
}

TEST(Rounds, hold_puzzle_pieces_except_in_the_tournament) {
    for (const bool tournament : {false, true}) {
        Random random{7};
        Round round("r1", 1, tournament, random);
        auto& seat = round.join({.uid = "me", .cards = Round::dealCards(1, 1, tournament, random)});
        while (round.callBall()) continue;
        round.daub(seat, {.number = seat.cards[0].numbers[0], .puzzle = true}, "");
        EXPECT_EQ(seat.puzzlePieces, tournament ? 0 : 1);
    }
}

TEST(Rounds, pay_what_they_tell) {
    TemporaryFolder folder;
    Random random{3};
    Accounts accounts(folder.path / "accounts.db", random);
    const auto account = accounts.create("phone", "2026-03-02");
    const Calendar now{QuietEngine::morning};
    const Record& kinds = account->profile()["power_ups"];

    constexpr int city = 4;
    Table table(4, 1, city);
    table.seat->lacksPowerUps = true;
    for (int ball = 0; ball < 60; ++ball) table.round.callBall();
    for (int card = 0; card < 4; ++card) {
        for (int column = 0; column < 5; ++column) table.daubColumn(card, column);
        table.round.claim(*table.seat, card);
    }
    table.round.usePowerUp(*table.seat, 6);
    const auto powerUps = [&] {
        return std::accumulate(kinds.begin(), kinds.end(), 0, [](int all, const Record& count) { return all + asWhole(count); });
    };
    const int collected = rules::cities[city - 1].collection; // pays as well, once
    // With the collection complete, its items have no more use and are paid in cash, and the
    // collection adds its own reward.
    account->profile()["collections"][city - 1] = collected;
    const int tokens = account->tokens(), cash = account->cash(), held = powerUps();
    const auto reward = settle(*account, table.round, *table.seat, now, random);

    // What the reward screen adds up is what the account has got.
    const auto& chests = reward["chests"];
    // The token sum and the three cash sums count twice, while the chests and the entries of lr
    // and cr count once.
    int shownTokens = whole(reward, "bingoCoins") * 2, shownCash = 0;
    for (const char* cash : {"coins", "bingoCash", "shadowCash"}) shownCash += whole(reward, cash) * 2;
    int items = whole(reward, "shadow"), shownPowerUps = 0;
    // The two lists go side by side: the value at i belongs to the reward at i.
    for (size_t i = 0; i < chests["rewards"].size(); ++i) {
        const auto kind = asText(chests["rewards"][i]);
        if (kind == "token") shownTokens += asWhole(chests["value"][i]);
        if (kind == "cash") shownCash += asWhole(chests["value"][i]);
        if (kind == "item") ++items;
        if (kind == "powerup") shownPowerUps += asWhole(chests["value"][i]);
    }
    EXPECT_GT(shownPowerUps, 0);
    EXPECT_GT(whole(reward, "shadowCash"), 0) << "nobody needs its item any more";
    EXPECT_EQ(powerUps(), held + shownPowerUps);
    for (const auto& entry : field(reward, "lr")) shownTokens += whole(entry, "credits"), shownCash += whole(entry, "coins");
    shownTokens += whole(reward["cr"], "token");
    EXPECT_EQ(account->stats()["daily_credits"], rules::dailyTokens + rules::collectionReward(city).dailyTokens);
    EXPECT_GT(shownTokens, 0);
    EXPECT_EQ(account->tokens(), tokens + shownTokens);
    EXPECT_EQ(account->cash(), cash + shownCash);
    EXPECT_EQ(reward["present"]["tokens"], account->tokens());
    EXPECT_EQ(reward["present"]["coins"], account->cash());
    EXPECT_EQ(reward["present"]["exp"], whole(reward, "xp") + whole(reward, "bingoXp"));
    EXPECT_EQ(reward["present"]["col"], collected + items);
    const int level = whole(reward["present"], "level");
    // Levels start at 1 and the table at 0, so level 1 looks at entry 0. The experience must have
    // reached the bound of its level and still be under max.
    EXPECT_GE(whole(reward["present"], "exp"), rules::experience[static_cast<size_t>(level - 1)]);
    EXPECT_LT(whole(reward["present"], "exp"), whole(reward, "max"));
}

TEST(Rounds, cost_more_in_later_cities_and_bring_a_part_of_it_back) {
    for (int city = 2; city <= rules::cityCount; ++city) {
        EXPECT_GE(worth::card(city), worth::card(city - 1));
        EXPECT_GE(worth::bingoTokens(city, 1, 4, 10), worth::bingoTokens(city - 1, 1, 4, 10));
        EXPECT_LT(worth::bingoTokens(city, 1, 4, 10), worth::card(city));
        EXPECT_GT(worth::bingoTokens(city, 1, 3, 10), worth::bingoTokens(city, 1, 4, 10));
    }
    const auto gain = [](int city, int tier) { // of four cards that win the first four bingos
        int tokens = -rules::priceOfCards(worth::card(city), tier, 4);
        for (int place = 1; place <= 4; ++place) tokens += worth::bingoTokens(city, tier, place, 10);
        return tokens;
    };
    for (int city = 1; city <= rules::cityCount; ++city)
        for (int tier = 2; tier <= 3; ++tier)
            EXPECT_LT(gain(city, tier), gain(city, tier - 1)) << "a higher stake is no way to endless tokens: city " << city;
    LoneServer lone;
    BareClient anna(lone, "phone");
    anna.account().profile()["cities"] = 9;
    for (const int city : {1, 3, 9}) {
        anna.ask("leaveRoom");
        // Cards left from the city before would blur the sum. They are dropped after leaving and
        // before the balance is set to 1000, so only the new purchase is missing from it.
        anna.account().own().erase("unplayed");
        anna.account().profile()["credits"] = 1000;
        EXPECT_EQ(anna.ask("joinRoom", {{"cityId", city}})["cost"], worth::card(city));
        anna.ask("getCard", {{"cityId", city}, {"noOfCards", 2}, {"active", 2}});
        EXPECT_EQ(1000 - anna.account().tokens(), worth::card(city) * 2 * 2);
    }
}

TEST(Worth, never_falls_from_one_city_to_the_next) {
    const auto amounts = [](int city) {
        // The order is the same for each city, so a place in the list stands for one kind of
        // amount. A failure tells only this index: 0 is cashCell, 11 and 12 are the tiles, 13 to
        // 17 the five event levels.
        std::vector<int> all{worth::cashCell(city),
                             worth::bingoCash(city),
                             worth::chestCash(city),
                             worth::level(city).cash,
                             worth::daubXp(city),
                             worth::bingoXp(city),
                             worth::dailyCash(city),
                             rules::rollCost(city, false),
                             worth::smallestSpin(city),
                             worth::tournament(4, city).cash,
                             worth::tournament(11, city).cash};
        for (const auto* tile : {"token", "gift"}) all.push_back(worth::tile(tile, city, 0, 0).tokens);
        for (int level = 1; level <= 5; ++level) all.push_back(worth::eventLevel(level, city).cash);
        return all;
    };
    for (int city = 2; city <= rules::cityCount; ++city) {
        const auto before = amounts(city - 1), now = amounts(city);
        for (size_t i = 0; i < now.size(); ++i) EXPECT_GE(now[i], before[i]) << "amount " << i << " in city " << city;
    }

    LoneServer server;
    BareClient anna(server, "phone");
    anna.account().profile()["cities"] = rules::cityCount;
    Record before{{"cash", 0}, {"token", 0}, {"powerUps", 0}};
    for (int city = 1; city <= rules::cityCount; ++city) {
        anna.account().extended()["city_building"][city - 1] = 12345; // all stand
        const Record treasure = anna.ask("cityCompTreasure", {{"cityId", city}})["rewards"];
        for (const auto& [kind, amount] : before.items()) EXPECT_GE(treasure[kind], amount) << kind << " of city " << city;
        // May be off by a twentieth of the treasure, rounded down: 1050 allows 52.
        EXPECT_NEAR(treasure["cash"], 2 * rules::cities[static_cast<size_t>(city - 1)].cash, treasure["cash"].get<int>() / 20);
        before = {{"cash", treasure["cash"]}, {"token", treasure["token"]}, {"powerUps", treasure["powerUps"]}};
    }
}

TEST(Rounds, bring_fewer_tokens_to_who_has_earned_many) {
    for (int held = 0; held < 2000; ++held) {
        EXPECT_LE(worth::tokenChests(held + 1), worth::tokenChests(held));
        EXPECT_NEAR(worth::tokenChests(held + 1), worth::tokenChests(held), 0.01) << "there is no step at " << held;
    }
    // The prize of 8 is still whole with 100 tokens held, half with 1000, and with 5000 there is 1
    // left, not nothing.
    for (const auto& [held, tokens] : {std::pair{0, 8}, {100, 8}, {1000, 4}, {5000, 1}})
        EXPECT_EQ(worth::tournamentTokens(8, held, 0.5), tokens) << held;
    const auto chest = worth::weekChests.back(), rich = worth::taskPrize(chest, 1000);
    EXPECT_EQ(worth::taskPrize(chest, 100).tokens, chest.tokens);
    EXPECT_LT(rich.tokens, chest.tokens / 10);
    // Weighs a power-up as ten tokens and asks that the prize as a whole doesn't shrink.
    EXPECT_GE(10 * rich.powerUps + rich.tokens, 10 * chest.powerUps + chest.tokens) << "power-ups stand in for them";

    LoneServer server;
    BareClient anna(server, "phone");
    constexpr int city = 25, cards = 4;
    anna.account().profile()["cities"] = city;
    anna.account().addTokens(300 - anna.account().tokens());
    const auto choose = [&](int tier) {
        anna.ask("leaveRoom");
        anna.ask("joinRoom", {{"cityId", city}});
        anna.ask("getCard", {{"noOfCards", cards}, {"cityId", city}, {"active", tier}});
    };
    // Reads the share while she has her seat, then puts things back. The cards of the abandoned
    // round are spent, so their price is added again, and the next measurement starts from the
    // same balance.
    const auto tokenChests = [&] { // in the round that she plays now
        choose(1);
        auto& room = server->cityRoom(city);
        room.startNow();
        server.pass(1);
        const double share = room.seatOf(anna.uid)->tokenChests;
        anna.ask("leaveRoom");
        server.pass(1); // an abandoned round ends
        anna.account().addTokens(rules::priceOfCards(worth::card(city), 1, cards));
        return share;
    };
    const double usual = tokenChests();
    choose(3);
    EXPECT_EQ(tokenChests(), usual) << "the dear cards that she gave back are hers too";
    anna.buyFor(anna.uid, "tokens7");
    EXPECT_EQ(tokenChests(), usual) << "what she has paid for takes nothing from her";
    anna.account().addTokens(100);
    EXPECT_LT(tokenChests(), usual);
}

TEST(Rounds, can_always_be_paid_for_by_who_plays_two_cards) {
    LoneServer server;
    Regular anna(server);
    // Entry 59 is where level 60 begins, so no reward for a new level helps to pay for the rounds.
    anna.account().profile().update({{"cities", 6}, {"level", 60}, {"experience", rules::experience[59]}}); // the next is far
    constexpr int few = 40;
    anna.account().addTokens(few - anna.account().tokens());
    // One purse for all twenty: a round is paid from what the earlier ones have left, so a steady
    // loss would show as a failed round or as less than 40 at the end.
    for (int round = 1; round <= 20; ++round) EXPECT_TRUE(anna.playRound(6, 2, 1)) << "round " << round;
    EXPECT_GE(anna.account().tokens(), few) << "bingos and chests bring back what the cards cost";
}

TEST(Rounds, pay_what_their_city_costs) {
    Random random{1};
    for (const auto& [city, cash, xp] :
         {std::tuple{1, 50, 5}, {2, 65, 5}, {12, 180, 5}, {13, 280, 10}, {22, 1050, 100}, {35, 7500, 100}}) {
        SCOPED_TRACE(city);
        Round round("r1", city, false, random);
        auto& seat = round.join({.uid = "me", .tier = 2, .cards = Round::dealCards(1, 2, false, random)});
        while (round.callBall()) continue;
        const auto answer = round.daub(seat, {.number = *seat.cards[0].cash.begin()}, "");
        // The cash goes with the tier, the experience doesn't: in city 12 a cell of 180 brings 360
        // at tier 2, with 5 xp.
        EXPECT_EQ(answer.coin, cash * 2);
        EXPECT_EQ(answer.xp, xp);
    }
}
