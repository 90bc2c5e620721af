// A line that falls silent or is cut, on the way into a round and in it.
#include "game/connection/connection.h"
#include "server/worth.h"
#include "tests/round/seat.h"

#include <gtest/gtest.h>

namespace {
// How a lost line should end: the player is back in the lobby, is still there ten seconds later
// when late answers have had time to arrive, and holds the same as the server.
void expectLobby(AtTheRoom& player) {
    player.until([&] { return player.inLobby(); });
    player.wait(10s);
    EXPECT_TRUE(player.inLobby());
    EXPECT_TRUE(player.agreesWithServer());
}
} // namespace

TEST(WeakLine, a_short_stall_in_a_round_passes) {
    Seat player(SeatOptions{.player = {.weakLine = true}});
    player.call({player.column(0)[0]});
    player.stall(true);
    // Just short of the limit. The next test still sees no message after 12 seconds but expects
    // one within 5 more, so the game gives up somewhere between 12 and 17.
    player.wait(11s);
    player.stall(false);
    // Long enough for a late reaction to the stall to show itself, which would have taken the
    // round's screen away.
    player.wait(20s);
    EXPECT_TRUE(player.sees("Bingos!"));
}

TEST(WeakLine, silence_in_a_round_is_a_lost_line) {
    Seat player(SeatOptions{.player = {.weakLine = true}});
    player.call({player.column(0)[0]});
    player.stall(true);
    player.wait(12s);
    EXPECT_FALSE(player.sees("Connection Interrupted") || player.sees("Round Over"));
    player.until("Connection Interrupted", 5s);
    player.stall(false);
    expectLobby(player);
    // The server has given up the seat as well, so the player isn't bound to a round he can't see.
    EXPECT_EQ(player.room().seatOf(player.uid()), nullptr);
}

TEST(WeakLine, a_round_of_eight_cards_that_fell_silent_is_made_good) {
    Seat player(SeatOptions{.cards = 8, .player = {.weakLine = true}, .prepare = [](auto& account) { account.addTokens(8); }});
    player.wait(5s);
    player.stall(true);
    player.until("Connection Interrupted", 20s);
    EXPECT_FALSE(player.sees("You Missed the Game!")) << "only the server can promise the next one";
    player.stall(false);
    player.until("You Missed the Game!", 10s);
    expectLobby(player);
    EXPECT_EQ(whole(::player().getSpecials(), "card"), 1);
    // The promise must be in both records, not only in the message on the screen.
    EXPECT_EQ(::player().getSpecials(), player.account().data["specials"]);
}

TEST(WeakLine, who_starts_the_game_again_after_a_lost_round_of_eight_cards_reads_of_the_free_one) {
    Seat player(SeatOptions{.cards = 8, .prepare = [](auto& account) { account.addTokens(8); }});
    // The first ball decides how a loss is made good: before it the tokens come back, after it a
    // lost round of eight cards earns a free one.
    player.untilFirstBall();
    player.wait(2s);
    player.server().disconnectEverybody();
    player.restart(); // before the line is back
    player.toLobby();
    player.until("You Missed the Game!", 10s);
    player.wait(300ms);
    player.tap("Continue");
    player.wait(5s);
    // Continue closes the one message there is. None about tokens may follow, as the free round
    // stands in for them.
    EXPECT_FALSE(player.sees("Your Lost Tokens") || player.sees("You Missed the Game!"));
    EXPECT_EQ(whole(::player().getSpecials(), "card"), 1);
    // A second start shows whether the message was settled for good or comes back each time.
    player.restart();
    player.toLobby();
    player.wait(5s);
    EXPECT_FALSE(player.sees("You Missed the Game!")) << "once";
}

TEST(WeakLine, who_has_played_the_free_eight_cards_at_once_is_promised_no_others) {
    Seat player(SeatOptions{.cards = 8, .prepare = [](auto& account) { account.addTokens(8); }});
    player.untilFirstBall();
    player.wait(2s);
    player.server().disconnectEverybody();
    player.until([&] { return player.inLobby(); });
    // Goes straight back in from the lobby, without waiting for the message about the lost round.
    player.enter();
    player.tap(player.where("8 cards").middle() + Point{0, 150});
    player.until([&] { return player.room().hasCards(player.uid()); });
    // The promised cards cost nothing; had they been charged, there would be eight tokens fewer.
    EXPECT_EQ(player.account().tokens(), 50);
    player.wait(1s);
    player.room().startNow();
    player.until("Go!");
    player.untilFirstBall();
    player.wait(3s);
    // Leaves the second round of his own accord. The promise was spent on it, so no new one may
    // appear.
    player.tap("MENU");
    player.wait(1s);
    player.tap("Return to cities");
    player.until([&] { return player.inLobby(); });
    player.wait(5s);
    EXPECT_FALSE(player.sees("You Missed the Game!"));
}

TEST(WeakLine, who_has_lost_no_round_is_told_of_no_loss) {
    // Leaves the purchased cards in two ways, through the menu or by starting the game again. In
    // both the tokens return, and no message speaks of a loss.
    for (const bool goesBack : {true, false}) {
        AtTheRoom player;
        const int tokens = player.account().tokens();
        player.enter();
        player.tap(art::cardSelection["4card"]);
        // Waits until the server has taken the tokens; otherwise there would be nothing to give
        // back.
        player.until([&] { return player.account().tokens() < tokens; });
        player.wait(3s);
        if (goesBack) {
            player.tap("MENU");
            player.wait(1s);
            player.tap("Return to cities");
            player.until([&] { return player.inLobby(); });
        }
        player.restart();
        player.toLobby();
        player.wait(5s);
        EXPECT_FALSE(player.sees("Your Lost Tokens")) << goesBack;
        EXPECT_EQ(player.account().tokens(), tokens);
        EXPECT_TRUE(player.agreesWithServer());
    }
}

TEST(WeakLine, a_round_of_eight_cards_that_was_paid_during_a_stall_is_not_made_good) {
    Seat player(SeatOptions{.cards = 8, .player = {.weakLine = true}});
    // The round is over for this seat, and paid, before the stall begins. What the game misses is
    // only the news of it, so there is no loss to make good.
    player.until([&] { return player.round()->over(player.seat()); }, 300s);
    player.stall(true);
    player.until("Connection Interrupted", 20s);
    player.stall(false);
    expectLobby(player);
    EXPECT_FALSE(player.sees("You Missed the Game!"));
    EXPECT_EQ(whole(::player().getSpecials(), "card"), 0);
    // The eight cards count as played in the game's own figures too, although the line was silent
    // when the round ended.
    EXPECT_EQ(whole(::player().getStatsData(), "cards_played"), 8);
}

TEST(WeakLine, cards_that_are_dealt_into_a_stall_come_back) {
    AtTheRoom player({.weakLine = true});
    const int tokens = player.account().tokens();
    player.enter();
    player.tap(art::cardSelection["2card"]);
    player.until([&] { return player.account().tokens() < tokens; });
    // The stall sets in as soon as the tokens are gone, while the cards are on their way. The
    // player never gets to play them, so the full price returns.
    player.stall(true);
    player.until("Connection Interrupted", 20s);
    player.stall(false);
    expectLobby(player);
    EXPECT_EQ(player.account().tokens(), tokens);
}

TEST(WeakLine, cards_that_are_lost_before_the_first_ball_come_back) {
    Seat player;
    // Read after Seat has bought its one card, which is why one more is expected at the end.
    const int tokens = player.account().tokens();
    player.server().disconnectEverybody();
    player.until("Connection Interrupted", 5s);
    player.wait(5s);
    // The first message has to be closed before the one about the tokens appears.
    player.tap("Continue");
    player.until("Your Lost Tokens", 10s);
    EXPECT_EQ(player.account().tokens(), tokens + 1);
}

TEST(WeakLine, no_second_round_is_promised_to_who_has_lost_the_first_on_another_device) {
    // The offer of eight cards needs a high enough level, and here no Seat sets it.
    AtTheRoom player({}, [](server::Account& account) { account.profile()["level"] = 10; });
    // Notes on the account that a loss was already made good today, as if it had happened on
    // another device. The round lost below must then bring no second promise.
    player.account().own()["madeUpOn"] = player.server().now().day();
    connection().enterAgain();
    player.enter();
    player.tap(player.where("8 cards").middle() + Point{0, 150});
    player.until("Ready!");
    player.server().disconnectEverybody();
    player.until("Connection Interrupted", 5s);
    expectLobby(player);
    EXPECT_FALSE(player.sees("You Missed the Game!"));
}

TEST(WeakLine, eight_cards_that_a_stopped_server_gives_back_are_not_promised_for_free) {
    Seat player(SeatOptions{.cards = 8});
    // The eight cards are paid for already. They come back as tokens, tokens + 8 at the end, and
    // therefore not as a free round too.
    const int tokens = player.account().tokens();
    player.unplug();
    player.until("Connection Interrupted", 5s);
    player.plug();
    player.wait(10s);
    EXPECT_FALSE(player.sees("You Missed the Game!"));
    player.tap("Continue");
    player.until("Your Lost Tokens", 10s);
    EXPECT_EQ(player.account().tokens(), tokens + 8);
}

TEST(WeakLine, a_cut_during_the_last_applause_takes_nothing) {
    Seat player;
    const int number = player.column(0)[0];
    player.call({number});
    player.daub(number);
    player.wait(1s);
    player.until([&] { return player.round()->over(player.seat()); }, 300s);
    // Cut at the moment the round is over for the seat, while the screen still celebrates. The
    // server has already booked the single daub, and the game must show the same sum once it is
    // back.
    player.server().disconnectEverybody();
    EXPECT_EQ(whole(player.account().profile(), "experience"), server::worth::daubXp(1));
    player.until("Connection Interrupted");
    expectLobby(player);
    EXPECT_EQ(whole(::player().getProfileData(), "experience"), server::worth::daubXp(1));
}

TEST(WeakLine, a_cut_after_the_last_own_card_takes_nothing) {
    Seat player;
    player.daubColumn();
    player.tap(art::game["Bingo_on"]);
    player.until([&] { return !player.seat().places.empty(); }, 5s);
    // The round has to go on for the others, or this would be the same case as the test before.
    ASSERT_GT(player.round()->left(), 0);
    // Worked out while the seat is still there, since the cut can take it away. It is made of the
    // daubs of the first column and one bingo.
    const int experience = player.seat().daubs * server::worth::daubXp(1) + server::worth::bingoXp(1);
    player.server().disconnectEverybody();
    EXPECT_EQ(whole(player.account().profile(), "experience"), experience);
    EXPECT_EQ(whole(player.account().stats(), "total_bingos"), 1);
    player.until("Connection Interrupted");
    expectLobby(player);
    EXPECT_EQ(whole(::player().getProfileData(), "experience"), experience);
}

TEST(WeakLine, silence_at_the_card_selection_is_a_lost_line) {
    // No cards yet, two cards, and eight: the three states in which silence can catch a player at
    // the selection.
    for (const int cards : {0, 2, 8}) {
        AtTheRoom player({.weakLine = true}, [](server::Account& account) { account.profile()["level"] = 10; });
        const int tokens = player.account().tokens();
        player.enter();
        if (cards == 2) player.tap(art::cardSelection["2card"]);
        if (cards == 8) player.tap(player.where("8 cards").middle() + Point{0, 150});
        // Goes on only when the server has taken the tokens, so that the stall hits a player who
        // owns cards and not one whose purchase is under way.
        if (cards) player.until([&] { return player.account().tokens() < tokens; }), player.wait(6s);
        player.stall(true); // where there are cards, their round begins without the player
        player.until("Connection Interrupted", 17s);
        player.stall(false);
        expectLobby(player);
        EXPECT_EQ(player.sees("You Missed the Game!"), cards == 8);
        // The round has begun without the player, so the tokens stay spent: two for two cards,
        // eight for eight. Only the eight are made good, by a free round, which is why the special
        // is 1 there and otherwise 0.
        EXPECT_EQ(player.account().tokens(), tokens - cards);
        EXPECT_EQ(whole(::player().getSpecials(), "card"), cards == 8);
        player.tap("Continue");
        player.enter();
    }
}

TEST(WeakLine, who_presses_play_on_a_dead_line_reads_why_nothing_comes) {
    AtTheRoom player({.weakLine = true});
    player.until([&] { return player.inLobby(); });
    player.stall(true);
    player.tap(art::mainmenu["playup"]);
    player.until("Connection Interrupted", 17s);
    player.stall(false);
    expectLobby(player);
    player.tap("Continue");
    player.enter();
}

TEST(WeakLine, who_gets_no_seat_reads_why) {
    using server::Mishap;
    // A request without any answer looks like a dead line, while a refused one shows that the line
    // works. The player must read different words for the two.
    const std::pair<Mishap, const char*> cases[]{{{Mishap::drop}, "Connection Interrupted"},
                                                 {{Mishap::refuse, {{"success", false}}}, "Something went wrong"}};
    for (const auto& [mishap, words] : cases) {
        AtTheRoom player;
        player.until([&] { return player.inLobby(); });
        player.server().mishap("joinRoom", mishap);
        player.tap(art::mainmenu["playup"]);
        player.until(words, 17s);
        expectLobby(player);
        // The mishap has been used up by the first try, so the second must lead into the room.
        player.enter();
    }
}

// ---- four seconds each way

TEST(SlowLine, opens_the_cards_the_wheel_and_the_tournament) {
    AtTheRoom player({.weakLine = true}, [](server::Account& account) {
        account.profile().update({{"level", 3}, {"cities", 2}, {"experience", 200}, {"minXp", 200}, {"maxXp", 350}});
    });
    player.restart();
    player.toLobby();
    player.wait(3s);
    // The delay begins in the lobby, so the start of the game isn't slowed down. An answer takes
    // eight seconds from here on, four for each way.
    player.delay(4s);
    player.wait(10s);
    player.enter();
    player.tap(art::cardSelection["Close_up"]);
    player.until([&] { return player.inLobby(); });
    player.wait(1s);
    player.tap(player.where(translated("FREE_Daily Spin") + "\n").middle());
    // Two seconds are less than one trip to the server and back, so the wheel has to open without
    // waiting for an answer.
    player.until("COLLECT", 2s);
    player.wait(1s);
    player.tap(art::dailySpin["Close_up"]);
    player.wait(1s);
    player.tap(translated("Daily Tournament_1") + "\n" + translated("Daily Tournament_2"));
    player.wait(1s);
    player.tap("Play Game");
    player.until([&] { return player.sees(art::dailyTour["dt_1card"]) && player.sees(counted("Seconds", 9)); }, 30s);
}

TEST(SlowLine, cards_that_play_by_themselves_claim_right_behind_the_daub) {
    Seat player(SeatOptions{.cards = 8, .player = {.weakLine = true}, .prepare = [](auto& account) { account.addTokens(8); }});
    player.delay(4s);
    int bingos = 0, frames = 0, longest = 0; // that a complete card waits for its claim
    player.until(
        [&, uid = player.uid()] {
            const auto* seat = player.round() ? player.round()->seat(uid) : nullptr;
            // The seat is gone when the round ends, and that ends the wait.
            if (!seat) return true;
            bingos = static_cast<int>(seat->places.size());
            const bool waits = std::ranges::any_of(seat->cards, [](auto& card) { return card.hasBingo() && !card.claimed; });
            // Counts the looks in a row that find a complete card without its claim, and starts
            // again at 0 when none is waiting.
            frames = waits ? frames + 1 : 0;
            longest = std::max(longest, frames);
            return false;
        },
        300s);
    // Without a bingo the longest wait would be 0 and the check below would prove nothing.
    EXPECT_GT(bingos, 0);
    // Three frames are far less than the eight seconds of an answer, so the claim must leave right
    // after the daub and not wait for the server to confirm it.
    EXPECT_LE(longest, 3);
}

TEST(SlowLine, bingo_looks_touched_at_once_and_a_right_call_is_never_called_bad) {
    Seat player(SeatOptions{.player = {.weakLine = true}});
    ::player().setAutoPowerUp(false);
    // The balls are called before the delay sets in, so all five are on the screen when the player
    // daubs.
    player.call(player.column(0));
    player.delay(4s);
    for (const int number : player.column(0)) player.daub(number);
    // One refusal for each of the five daubs, and below one for the claim. They reach a player who
    // was right, so he must not be blamed for them.
    for (int i = 0; i < 5; ++i) // the round ends meanwhile
        player.server().mishap("activate", {.kind = server::Mishap::refuse, .refusal = {{"pickSuccess", false}}});
    player.server().mishap("checkBingo", {.kind = server::Mishap::refuse, .refusal = {{"bingo", false}}});
    player.tap(art::game["Bingo_on"]);
    EXPECT_TRUE(player.sees(art::game["Bingo_off"]));
    player.wait(7s);
    // The answer needs eight seconds: after 7 the button still looks touched, and within 2 more it
    // is released.
    EXPECT_TRUE(player.sees(art::game["Bingo_off"]));
    player.until([&] { return !player.sees(art::game["Bingo_off"]); }, 2s);
    player.wait(500ms);
    EXPECT_FALSE(player.sees("Bad call!"));
}

TEST(SlowLine, who_has_nothing_to_daub_keeps_his_seat) {
    Seat player(SeatOptions{.player = {.weakLine = true}});
    player.delay(4s);
    std::vector<int> others;
    for (int number = 1; number <= rules::balls; ++number)
        if (std::ranges::count(player.card().numbers, number) == 0) others.push_back(number);
    // Sixteen balls, none of them on the card, so the player has no reason to send a daub while
    // they are called.
    others.resize(16);
    player.round()->callNext(others);
    player.until([&, uid = player.uid()] {
        // Looked at over and over until the last of the sixteen balls, so a seat that is lost in
        // between is noticed as well.
        EXPECT_TRUE(player.round() && player.round()->seat(uid));
        return !player.round() || player.round()->soFar().size() == others.size();
    });
}
