// Every power-up, from the daubs that fill the meter to what it does for the player.
#include "game/connection/connection.h"
#include "game/kit/texture_manager.h"
#include "server/results.h"
#include "server/worth.h"
#include "tests/round/seat.h"

#include <gtest/gtest.h>
#include <numeric>

namespace {
// Seat's constructor stocks nine of the wanted kind and none of the others, so a test knows which
// power-up a full meter yields and counts down from nine.
struct MeterSeat : Seat {
    using Seat::Seat;
    explicit MeterSeat(int kind, const std::string& language = "en", int cards = 1)
        : Seat(SeatOptions{.cards = cards, .powerUp = kind, .player = {.language = language}}) {}
    // Three steps fill the meter, or two once a supercharger works. It returns after the last tap
    // and waits for no mark, hence untilUsed.
    void fill(int daubs = 3) {
        for (; daubs > 0; --daubs) daubNext();
    }
    void daubNext() { // a number of the card that hasn't been called yet
        // Goes through the first card in storage order, column by column from the top, so on a
        // fresh card three daubs land in the first column. The free cell has no place, a covered
        // number may be one that the server hasn't accepted, and a star would win the card too
        // early.
        for (const int number : card().numbers)
            if (card().place(number) >= 0 && !round()->called(number) && !covered(number) && !stars().contains(number)) {
                call({number});
                return daub(number);
            }
        throw Lost("the card is full");
    }
    // The count is the round's total and must match exactly: the second use is awaited with 2, not
    // with another 1. It is the server's count, so the effect on the card can still be on its way.
    void untilUsed(int times = 1) {
        until([&] { return seat().powerUpsUsed == times; });
        wait(500ms);
    }
    const std::set<int>& stars(size_t card = 0) { return seat().allowed[card].stars; }
    // The free cell is marked from the start and is taken off again: three daubs give 3, not 4.
    int marks() { return static_cast<int>(std::count(card().marked.begin(), card().marked.end(), true)) - 1; }
};

void receive(Player& player, int kind) { // one from somewhere
    // The server's account comes first and the game then gets a copy of its counts, so that both
    // sides hold the same stock.
    player.account().addPowerUps(kind, 1);
    ::player().setPowerUps(player.account().profile()["power_ups"]);
}
void buy() { connection().requestGoods("connector.entryHandler.freePurchase", {{"purchaseName", "powerup"}}); }
} // namespace

TEST(PowerUps, daub_numbers_by_themselves) {
    // Pairs of a kind and the numbers it daubs. Kind 4, for instance, goes from the 3 marks of the
    // fill to 3 + 2 = 5, and takes the stock from 9 to 8.
    for (const auto& [kind, daubs] : {std::pair{1, 1}, {4, 2}, {10, 3}}) {
        MeterSeat player(kind);
        player.fill();
        EXPECT_EQ(player.marks(), 3);
        player.untilUsed();
        EXPECT_EQ(player.marks(), 3 + daubs);
        EXPECT_EQ(player.account().powerUps(kind), 8);
    }
}

TEST(PowerUps, lay_chests_and_cash_on_the_card) {
    for (const int kind : {2, 3}) {
        MeterSeat player(kind);
        player.fill();
        player.untilUsed();
        // A reference to the server's own collection, so that the loop below notices when a daub
        // changes its size.
        const auto& rewards = kind == 2 ? player.card().chests : player.card().cash;
        ASSERT_EQ(rewards.size(), 2u);
        while (rewards.size() == 2) player.daubNext(), player.wait(100ms);
        EXPECT_TRUE(player.marked(*rewards.begin()) || player.marked(*rewards.rbegin()));
    }
}

TEST(PowerUps, double_what_the_round_is_worth) {
    for (const int kind : {5, 6}) {
        MeterSeat player(kind);
        player.fill();
        player.untilUsed();
        player.server().pace = 20;
        player.until("Round Over");
        ASSERT_EQ(::player().getGameResults().size(), 1u);
        const Record reward = ::player().getGameResults().front();
        // Nobody daubs after the fill, so three daubs are all that is paid: kind 5 doubles their
        // experience, while kind 6 leaves it alone and sets the record's flag instead.
        EXPECT_EQ(whole(reward, "xp"), 3 * server::worth::daubXp(1) * (kind == 5 ? 2 : 1));
        EXPECT_EQ(flag(reward, "double"), kind == 6);
        EXPECT_EQ(player.heldDifferences(), "");
    }
}

TEST(PowerUps, come_back_when_the_round_breaks_off) {
    MeterSeat player(6);
    // Read before the fill, as the use takes one away: 9 here, 8 after the use, and 9 again once
    // the crashed round has been undone.
    const int held = player.account().powerUps(6);
    player.fill();
    player.untilUsed();
    EXPECT_EQ(player.account().powerUps(6), held - 1);
    player.server().crashRound(player.uid());
    player.until([&] { return player.inLobby(); });
    player.wait(10s);
    EXPECT_EQ(player.account().powerUps(6), held);
    EXPECT_EQ(player.heldDifferences(), "");
}

TEST(PowerUps, win_every_card_at_once_with_its_star) {
    MeterSeat player(7, "en", 4);
    player.fill();
    player.untilUsed();
    player.wait(2s); // until the stars have fallen
    for (int card = 0; card < 4; ++card) {
        ASSERT_EQ(player.stars(static_cast<size_t>(card)).size(), 1u);
        const int star = *player.stars(static_cast<size_t>(card)).begin();
        EXPECT_EQ(player.cell(star, card)->style().color, white) << "the digits on a star";
        // One tap at the third card is enough, as the fourth is on the same page.
        if (card == 2) player.tap(art::game["card_arrow"]), player.wait(1s); // the second page
        // The number may have been called before, for the fill or for another card, and then the
        // daub alone is needed.
        if (!player.round()->called(star)) player.call({star});
        player.daub(star, card);
        player.until([&] { return player.card(card).claimed; }); // nobody has pressed BINGO
    }
    EXPECT_EQ(player.seat().places.size(), 4u);
}

TEST(PowerUps, a_star_that_was_daubed_ahead_wins_with_its_ball) {
    MeterSeat player(7);
    // Leaves one of kind 7 and one of kind 9. The first fill spends the only star, so the second
    // one must bring the free daub that can mark the star ahead of its ball.
    player.account().addPowerUps(7, -8);
    player.account().addPowerUps(9, 1);
    player.fill();
    player.untilUsed();
    const int star = *player.stars().begin();
    // Every ball but the star's is put in line, or a random draw could call the star before the
    // test does.
    std::vector<int> others(server::balls);
    std::iota(others.begin(), others.end(), 1);
    std::erase(others, star);
    player.round()->callNext(others); // the star's comes last
    others = player.column(4);        // away from the first three: no bingo
    std::erase(others, star);
    // The last column has five numbers, or four without the star, so three can always be taken
    // without completing it. They fill the meter for the second power-up.
    for (size_t i = 0; i < 3; ++i) player.call({others[i]}), player.daub(others[i]);
    player.untilUsed(2);
    player.daub(star);
    player.wait(2s);
    EXPECT_TRUE(player.marked(star));
    // The mark alone wins nothing. The card gets its place when the star's ball is called, without
    // another daub.
    EXPECT_FALSE(player.card().claimed);
    player.call({star});
    player.until([&] { return !player.seat().places.empty(); });
}

TEST(PowerUps, charge_the_meter_faster) {
    MeterSeat player(8);
    player.fill(3);
    player.untilUsed(1);
    // A second supercharger would be kept as useless, so the shortened meter needs a kind that
    // still does something before two daubs can show an effect.
    receive(player, 1);
    player.fill(2);
    player.untilUsed(2);
}

TEST(PowerUps, a_daub_at_the_moment_of_the_supercharger_is_no_step) {
    MeterSeat player(8);
    // Taken from the far end of the card, since fill daubs from the first column and passes over
    // numbers that were called already.
    const int number = player.column(4)[4];
    player.call({number});
    player.fill(3);
    // The finger goes down on the number before the supercharger takes hold and is lifted only
    // when the new meter shows, so the daub falls exactly between the two.
    player.engine->press(player.cell(number)->bounds().middle());
    player.until([&] { return player.sees(art::game["powerupbase2"]); });
    player.engine->lift();
    player.wait(1ms); // the meter still holds three steps, of two
    player.until([&] { return player.marked(number); });
    // The new meter needs two steps. This is the first and the daub after receive is the second;
    // the one made with the held finger must not count as either.
    player.fill(1);
    player.wait(4s);
    EXPECT_EQ(player.asked("activatePowerUp"), 1);
    receive(player, 1);
    player.fill(1);
    player.untilUsed(2);
}

TEST(PowerUps, let_the_player_daub_any_number) {
    MeterSeat player(9);
    player.fill();
    player.untilUsed();
    player.fill(1); // a called one needs no help
    const auto free = player.column(4);
    // No ball is called for this number, so only the power-up can make the server accept it. The
    // next tap finds the power-up spent and leaves no mark on the server's card.
    player.daub(free[0]);
    player.until([&] { return player.marked(free[0]); });
    player.daub(free[1]); // only one
    player.wait(1s);
    EXPECT_FALSE(player.marked(free[1]));
}

TEST(PowerUps, daub_also_what_the_player_has_marked_himself) {
    for (const int kind : {1, 9}) {
        MeterSeat player(kind);
        player.call({player.column(0)[0]});
        // Daubs on numbers that weren't called cover the cells on the screen, but the server takes
        // none of them. Two cells of the first column follow, which leaves just the called number
        // and two others bare.
        for (const int letter : {1, 2, 3, 4})
            for (const int number : player.column(letter))
                if (!player.round()->called(number)) player.daub(number);
        for (const int row : {1, 2}) player.daub(player.column(0)[static_cast<size_t>(row)]);
        player.daub(player.column(0)[0]);
        player.fill(2); // there is no other number without a mark
        player.untilUsed();
        // Three called numbers have been daubed. Kind 1 adds its own at once although the cells
        // left are all covered; kind 9 waits until the player taps one, here a cell he has covered
        // before.
        EXPECT_EQ(player.marks(), kind == 1 ? 4 : 3);
        const int marked = player.column(4)[1];
        if (kind == 9) player.daub(marked);
        player.wait(500ms);
        EXPECT_EQ(player.marks(), 4);
    }
}

TEST(PowerUps, are_called_by_their_names_in_every_language) {
    for (const auto& [language, name] : {std::pair{"de", "Joker"}, {"en", "Wild Daub"}}) {
        MeterSeat player(9, language);
        player.fill();
        player.untilUsed();
        // The last column lies at the card's right edge, where the name has the least room.
        player.daub(player.column(4)[0]);
        player.until(name, 3s);
        EXPECT_LT(player.where(name).right, player.where(art::game["card"]).right) << "whole, also at the card's edge";
    }
}

TEST(PowerUps, wait_for_a_tap_while_auto_is_off) {
    MeterSeat player(1);
    player.call({player.column(0)[0]});
    player.tap("ON");
    player.until("OFF");
    player.fill();
    player.until([&] { return player.sees(art::game["Singledaub"]); });
    player.wait(5s);
    EXPECT_EQ(player.seat().powerUpsUsed, 0);
    // With auto off a full meter only offers its power-up, and the five seconds before have shown
    // that it doesn't go off by itself. The tap is what uses it.
    player.tap(player.where(art::game["powerupbase"]).middle() + Point{72, 0}); // anywhere on the panel
    player.untilUsed();
    player.fill();
    player.until([&] { return player.sees(art::game["Singledaub"]); });
    player.tap("Auto"); // uses what waits
    player.untilUsed(2);
}

TEST(PowerUps, work_when_the_server_confirms_them_late) {
    MeterSeat player(1);
    player.server().mishap("activatePowerUp", {.kind = server::Mishap::delay, .seconds = 12});
    player.fill();
    player.untilUsed();
    // The server has counted the use but holds back its answer for 12 seconds. The daub comes only
    // after that answer, so there are still three marks, and the 14 seconds below leave two to
    // spare.
    EXPECT_EQ(player.marks(), 3);
    player.until([&] { return player.marks() == 4; }, 14s);
    player.wait(500ms);
    player.fill(); // and the meter goes on
    player.untilUsed(2);
}

TEST(PowerUps, a_refused_one_rests_the_meter) {
    MeterSeat player(1);
    player.server().mishap("activatePowerUp", {.kind = server::Mishap::refuse, .refusal = {{"success", false}}});
    player.fill();
    // Nine were in stock at the start, so the offer to buy comes from the refusal and not from an
    // empty stock.
    player.until("Buy!");
    EXPECT_TRUE(player.sees("Something went wrong")) << "there are others";
    EXPECT_FALSE(player.sees("Auto"));
}

TEST(PowerUps, stay_with_the_player_when_the_round_ends_while_they_are_on_their_way) {
    MeterSeat player(1);
    player.fill();
    // Set on the server's card alone. The game still takes the card for open and sends its
    // request, which must cost nothing and show no error: the stock stays at 9.
    player.card().claimed = true; // the game doesn't know yet
    player.until([&] { return player.asked("activatePowerUp") == 1; });
    player.wait(1s);
    EXPECT_FALSE(player.sees("Something went wrong"));
    EXPECT_EQ(player.account().powerUps(1), 9);
}

TEST(PowerUps, run_out_with_the_last_one) {
    MeterSeat player(5);
    player.account().addPowerUps(5, -8);
    player.fill();
    player.untilUsed();
    // The stock was cut to one, and the first fill has used it. The second finds nothing to send,
    // so the server has been asked once.
    player.fill();
    player.until("Out of powerups!");
    EXPECT_FALSE(player.sees("Auto"));
    EXPECT_EQ(player.asked("activatePowerUp"), 1);
}

TEST(PowerUps, work_in_the_round_for_which_they_were_bought) {
    for (const bool late : {false, true}) { // behind the till when it began
        // Either the purchase is made while the round's screen is still being built, or nothing
        // happens here and it follows once the meter has reported an empty stock.
        const auto inTime = [&](Seat&) { late ? void() : buy(); };
        MeterSeat player({.powerUp = 1, .prepare = [](auto& account) { account.addPowerUps(1, -9); }, .begun = inTime});
        player.fill();
        // There is no second fill: the full meter must use what has just been bought.
        if (late) player.until("Out of powerups!"), buy();
        player.untilUsed();
        EXPECT_TRUE(player.sees("Auto"));
        EXPECT_FALSE(player.sees("Out of powerups!"));
        EXPECT_EQ(player.heldDifferences(), "");
    }
}

TEST(PowerUps, that_would_change_nothing_are_kept) {
    const auto isVip = [](auto& account) {
        account.own()["vipUntil"] = 1e15;
        ::player().setVIP(true);
    };
    const auto hasBoost = [](auto& account) {
        // Written to the server's record and to the game's, as both have to know of the boost.
        for (Record* times : {&account.extra(), &::player().getActiveBoostTime()}) (*times)["double_xp"] = 1e15;
    };
    const auto isAtTheTop = [](auto& account) { account.profile()["level"] = rules::levelCount; };
    const struct {
        const char* why;
        rules::PowerUp kind;
        // How many are used before the next one would change nothing: 1 where the first still
        // works, 0 where even the first is useless.
        int work;
        std::function<void(server::Account&)> prepare = {};
    } cases[]{{"one works", rules::superCharger, 1},          {"one works", rules::doublePayOut, 1},
              {"one works", rules::doubleRoundXp, 1},         {"a VIP", rules::doubleRoundXp, 0, isVip},
              {"a boost", rules::doubleRoundXp, 0, hasBoost}, {"the last level", rules::doubleRoundXp, 0, isAtTheTop}};
    for (const auto& [why, kind, work, prepare] : cases) {
        SCOPED_TRACE(fmt::format("{}, power-up {}", why, int(kind)));
        MeterSeat player({.powerUp = kind, .prepare = prepare});
        if (work) player.fill(), player.untilUsed();
        // With work at 1 this is the second fill and the stock ends at 9 - 1 = 8; with 0 it is the
        // first and all 9 remain.
        player.fill();
        player.until("Saved for later!");
        player.wait(2s);
        EXPECT_EQ(player.account().powerUps(kind), 9 - work);
        EXPECT_FALSE(player.sees("Buy!") || player.sees("Auto"));
        // Another kind that does have an effect sets the waiting meter going at once, without a
        // new daub.
        receive(player, 1);
        player.untilUsed(work + 1);
        EXPECT_TRUE(player.sees("Auto"));
    }
}

TEST(PowerUps, of_the_first_day_go_on_though_one_changes_nothing) { // since a boost was bought behind the waiting room
    MeterSeat player({.prepare = [](auto& account) { account.own()["freePowerUp"] = int(rules::doubleRoundXp); },
                      .begun =
                          [](Seat& seat) {
                              // The boost arrives after the day's free kind has been chosen, so
                              // the first power-up is already useless when the meter fills. It is
                              // used all the same and the second follows, unlike those that are
                              // kept above.
                              for (Record* times : {&seat.account().extra(), &::player().getActiveBoostTime()})
                                  (*times)["double_xp"] = 1e15;
                          }});
    for (const int times : {1, 2}) player.fill(), player.untilUsed(times);
}

TEST(PowerUps, are_kept_when_the_last_card_has_had_its_claim) {
    MeterSeat player(rules::treasure);
    for (const int number : player.column(0)) {
        player.call({number});
        player.daub(number);
        // The third daub fills the meter, and its use has to be through before the next steps
        // count. The fourth, the fifth and the daub after the loop then fill it a second time.
        if (number == player.column(0)[2]) player.untilUsed();
    }
    player.daubNext(); // the meter is full with the bingo
    player.tap(art::game["Bingo_on"]);
    player.wait(4s);
    EXPECT_EQ(player.seat().powerUpsUsed, 1);
}
