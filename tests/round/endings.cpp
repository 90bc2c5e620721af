// How a round can end. Whatever comes first, it ends once, and the lobby hears of it once.
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/kit/animation.h"
#include "game/kit/texture_manager.h"
#include "game/round/eight_cards.h"
#include "game/round/game_play_v2.h"
#include "server/results.h"
#include "server/worth.h"
#include "tests/round/seat.h"
#include "tests/round/tournament_cards.h"

#include <gtest/gtest.h>

namespace {
// Waits for the lobby and then ten seconds longer, so that a second ending or a late screen change
// has time to show itself. After that the lobby must still stand, with neither the round's bar nor
// the choice of cards on it.
void expectLobby(Seat& player) {
    player.until([&] { return player.inLobby(); });
    player.wait(10s);
    EXPECT_TRUE(player.inLobby());
    EXPECT_FALSE(player.sees("Bingos!") || player.choosing());
}
} // namespace

TEST(Endings, all_bingos_are_won) {
    Seat player;
    // One number is called and daubed, and the rest of the round runs without the player. That
    // keeps the sums below simple: one daub and one card.
    const int number = player.column(0)[0];
    player.call({number});
    player.daub(number);
    // It belongs to no part of the round, so the round's own clean-up of its children would not
    // reach it. It must have lost its group by the time the reward screen offers "Continue".
    const auto left = Animation::create({.skeleton = "progresscirlce"}); // by whoever, over everything
    player.until("Continue", 300s);
    EXPECT_FALSE(left->getGroup());
    EXPECT_FALSE(player.sees("Bingos!"));
    EXPECT_FALSE(player.inLobby());
    // The equality holds for an account that began without experience: one daub gives daubXp(1),
    // and nothing else may be added, even if the end were told twice.
    EXPECT_EQ(whole(::player().getProfileData(), "experience"), server::worth::daubXp(1));
    EXPECT_EQ(whole(::player().getStatsData(), "cards_played"), 1);
    EXPECT_EQ(player.heldDifferences(), "");
}

TEST(Endings, the_answer_to_a_claim_says_that_it_was_the_last) {
    Seat player;
    player.call({player.column(0)[0]});
    // The answer carries the bingo, the end and the reward together. The round is still running on
    // the server, so the client has to take the end from this answer.
    player.server().mishap("checkBingo",
                           {server::Mishap::refuse, {{"bingo", true}, {"isEnd", true}, {"reward", {{"coins", 50}}}}});
    player.tap(art::game["Bingo_on"]);
    player.until("Round Over", 10s);
    player.until("CONGRATULATIONS!");
    // The reward of 50 coins becomes one game result, although the end can reach the client in
    // more than one way.
    ASSERT_EQ(::player().getGameResults().size(), 1u);
    EXPECT_EQ(whole(::player().getGameResults()[0], "coins"), 50);
}

TEST(Endings, the_connection_is_lost) {
    Seat player;
    player.wait(10s);
    player.server().disconnectEverybody();
    player.until("Connection Interrupted");
    expectLobby(player);
}

TEST(Endings, the_connection_is_lost_after_a_break) {
    Seat player;
    // The break makes the difference to the test before: the same loss of connection now asks "Are
    // you still there?" instead of saying that the connection was interrupted.
    player.engine->suspend();
    player.engine->resume(5s);
    player.wait(1s);
    player.server().disconnectEverybody();
    player.until("Are you still there?");
    expectLobby(player);
}

TEST(Endings, a_lost_round_of_eight_cards_is_made_good) {
    // Brings the account to exactly eight tokens: with 3 in hand it gets 5 more. The first round
    // uses them up, so the second entry shows that the lost round was made good.
    Seat player(SeatOptions{.cards = 8, .prepare = [](auto& account) { account.addTokens(8 - account.tokens()); }});
    player.untilFirstBall();
    player.server().disconnectEverybody();
    player.until("You Missed the Game!");
    expectLobby(player);
    player.tap("Continue");
    player.enter();
    // The tap lands 150 below the middle of the words, on what belongs to the eight cards there.
    player.tap(player.where("8 cards").middle() + Point{0, 150});
    // The server must hold the cards before the round is started, or it would begin without this
    // player.
    player.until([&] { return player.room().hasCards(player.uid()); }); // without a token
    player.wait(1s);
    player.room().startNow();
    player.until("Ready!");
    player.untilFirstBall();
    player.server().disconnectEverybody(); // once a day
    player.until("Connection Interrupted");
    expectLobby(player);
    // The second loss on the same day gets the ordinary message and no compensation.
    EXPECT_FALSE(player.sees("You Missed the Game!"));
}

TEST(Endings, the_server_falls_silent) {
    Seat player;
    player.call({player.column(0)[0]});
    // No more balls come, but the connection stays open, so silence is all the client has to go
    // by.
    player.server().pace = 0;
    // Fixes the limit from both sides: after 14 seconds nothing is said yet, and within the next
    // 3, so by about 17, the message must be there.
    player.wait(14s);
    EXPECT_FALSE(player.sees("Connection Interrupted"));
    player.until("Connection Interrupted", 3s);
    EXPECT_FALSE(player.sees("Round Over")) << "the others play on";
    expectLobby(player);
}

TEST(Endings, the_server_speaks_of_another_game) {
    Seat player;
    // The game id differs from that of the round being played, and the client must leave instead
    // of playing on.
    player.server().push(player.uid(), {{"gid", "another"}, {"errorMessage", "lost"}});
    player.until("Connection Interrupted");
    expectLobby(player);
}

TEST(Endings, the_round_breaks_down_on_the_server) {
    Seat player;
    player.server().crashRound(player.uid());
    player.until("Connection Interrupted");
    expectLobby(player);
}

TEST(Endings, rewards_that_were_told_come_in_any_case) {
    Seat player;
    player.wait(5s);
    // The same reward is told twice, and then the round crashes and the connection goes. The
    // player must still see it, and the results must hold one entry, not two.
    player.server().push(player.uid(), {{"start", true}, {"reward", {{"coins", 50}}}});
    player.server().push(player.uid(), {{"start", true}, {"reward", {{"coins", 50}}}});
    player.server().push(player.uid(), {{"gameCrash", true}});
    player.wait(1s);
    player.server().disconnectEverybody();
    player.until("CONGRATULATIONS!");
    // The reward screen comes first; the lobby has to wait until the player has seen it.
    EXPECT_FALSE(player.inLobby());
    EXPECT_EQ(::player().getGameResults().size(), 1u);
}

TEST(Endings, the_player_returns_to_the_cities) {
    Seat player(
        SeatOptions{.prepare = [](server::Account& account) { account.data["specials"] = {{"card", 1}, {"newCard", true}}; }});
    player.wait(5s);
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    player.until(
        [&] {
            // Looked at on each poll, so the words would be caught even if they stood there for a
            // moment on the way to the lobby.
            EXPECT_FALSE(player.sees("Round Over")) << "the others play on";
            return player.inLobby();
        },
        1s);
    expectLobby(player);
    // One departure asks for one offer, even after the ten further seconds in expectLobby.
    EXPECT_EQ(player.offersAsked("return_to_mainMenu"), 1);
    EXPECT_EQ(player.room().seatOf(player.uid()), nullptr); // else it would be paid at the round's end
    // The client must not use up the special on its own: what it holds is compared with the
    // server's account, and the card is still 1 there.
    EXPECT_EQ(::player().getSpecials(), player.account().data["specials"]);
    EXPECT_EQ(whole(::player().getSpecials(), "card"), 1); // a round with one card doesn't use up the bought eight
}

TEST(Endings, who_returns_to_the_cities_after_his_last_card_is_paid) {
    Seat player;
    player.daubColumn();
    player.tap(art::game["Bingo_on"]);
    // The server has to know the claim before the player leaves. Only then is this a departure
    // after the last card, which is paid, and not one from a card still in play.
    player.until([&] { return player.card().claimed; });
    // Read before leaving, so that the later comparison shows what the departure itself brought.
    const int tokens = player.account().tokens();
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    player.until("You have unlocked a new city!", 5s);
    EXPECT_TRUE(player.inLobby());
    expectLobby(player);
    EXPECT_EQ(::player().getActiveCity(), 2);
    // The message was up when the lobby came and must be gone after the wait in expectLobby, so it
    // does not stay or return.
    EXPECT_FALSE(player.sees("You have unlocked a new city!"));
    EXPECT_GT(player.account().tokens(), tokens);
    EXPECT_EQ(whole(player.account().stats(), "total_bingos"), 1);
    EXPECT_TRUE(player.agreesWithServer());
    EXPECT_EQ(::player().getGamesPlayed(), 1) << "it counts for the day's tasks too";
    EXPECT_TRUE(player.sees(fmt::format("#{}", whole(player.account().own()["week"], "rank")))) << "on the top bar";
}

TEST(Endings, the_player_returns_to_the_cities_also_when_the_round_begins_during_the_ad) {
    AtTheRoom player;
    auto& room = player.server().cityRoom(1);
    player.enter();
    player.tap(art::cardSelection["1card"]);
    player.until([&] { return room.hasCards(player.account().uid()); });
    player.wait(4s);
    player.loadAds();
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    player.until("Advertisement");
    // The round starts while the ad still covers the game. The wish to leave was given before the
    // round's screen existed and has to survive the change of screens.
    room.startNow();
    // Proves that the round's screen really came up, so that the lobby seen afterwards was reached
    // from there.
    player.until("Bingos!");
    local<LocalAds>(player.engine->phone->ads).fills = false; // one is enough
    player.until([&] { return player.inLobby(); });
    player.wait(5s);
    EXPECT_TRUE(player.inLobby());
    EXPECT_EQ(room.seatOf(player.account().uid()), nullptr);
}

TEST(Endings, the_player_returns_to_the_cities_also_when_the_ad_ends_before_the_round_stands) {
    AtTheRoom player({}, [](server::Account& account) {
        account.profile()["level"] = 10;
        account.data["specials"] = {{"card", 1}};
    });
    auto& room = player.server().cityRoom(1);
    player.enter();
    player.tap(player.where("8 cards").middle() + Point{0, 150});
    player.until([&] { return room.hasCards(player.account().uid()); });
    player.wait(4s);
    // The test keeps one end and the ad waits on the other, so the test decides at which moment of
    // the change of screens the ad is over.
    const Later<> adEnds;
    config.ui.ad = [adEnds] { return adEnds; };
    player.tap("MENU");
    player.wait(500ms);
    player.tap("Return to cities");
    room.startNow();
    // The choice of cards is already gone here, but the round may not stand yet. This gap is where
    // the ad is made to end.
    player.until([] { return ::player().getScreen() != "card_selection"; });
    adEnds.set();
    // Later ads end at once, so nothing that follows depends on the one already set.
    config.ui.ad = [] { return atOnce(); };
    player.wait(5s);
    EXPECT_TRUE(player.inLobby());
    EXPECT_EQ(room.seatOf(player.account().uid()), nullptr);
    // Compared with the account, not with a fixed number, because the server decides whether the
    // begun game used up the special.
    EXPECT_EQ(::player().getSpecials(), player.account().data["specials"]) << "their game has begun";
    EXPECT_TRUE(player.agreesWithServer());
    player.enter();
}

TEST(Endings, a_round_of_the_tournament_counts_for_today) {
    TournamentCards player([](server::Account& account) {
        // Six results are there already. The first five make up one score, so the second group
        // starts with the 50.
        account.tournament()["coins"] = {100, 200, 300, 400, 500, 50};
        account.tournament()["gameMode"] = {1, 1};
        account.tournament()["userGamePlayed"] = 6;
    });
    player.tap(art::dailyTour["dt_1card"]);
    player.until("Ready!");
    player.wait(5s);
    // Reports the seventh game with 60. The current score then becomes 50 + 60 = 110, without the
    // 1500 of the first five.
    player.server().push(::player().getLocalID(),
                         {{"start", true}, {"reward", {{"tour", true}, {"tourGames", 7}, {"totalTourCash", 60}}}});
    player.until("Round Over");
    player.wait(3s);
    EXPECT_EQ(::player().getDTCurrentScore(), 110); // five rounds make a score, and these are the second five
    EXPECT_EQ(::player().getDailyTourData()["userGamePlayed"], 7);
    // The new result is appended once: six entries before, seven after.
    EXPECT_EQ(::player().getDailyTourData()["coins"].size(), 7u);
}

TEST(Endings, after_a_lost_connection_the_next_round_is_a_tap_away) {
    Seat player;
    player.untilFirstBall();
    player.server().disconnectEverybody();
    player.until("Connection Interrupted");
    player.tap("Continue");
    // Leaves the lobby time to settle before it is entered again; from there the way is the usual
    // one of choosing a card, waiting for the server to deal it and starting.
    player.wait(3s);
    player.enter();
    player.tap(art::cardSelection["1card"]);
    player.until([&] { return player.room().hasCards(player.uid()); });
    player.wait(1s);
    player.room().startNow();
    player.until("Ready!");
}

TEST(Endings, a_round_that_could_not_open_leaves_no_pushes_behind) {
    AtTheRoom player;
    // The crash is pushed while there is no round screen to take it. The screen made next gets
    // empty details and cannot open, and entering afterwards works only if the old push does not
    // disturb it.
    connection().handOver();
    player.server().push(player.account().uid(), {{"gameCrash", true}});
    player.wait(200ms);
    GamePlayV2::create({.gameDetails = std::make_shared<GameDetails>()}); // the lobby has not made room
    player.enter();
}

TEST(Endings, a_free_game_of_eight_is_used_up_by_its_end) {
    Seat player(SeatOptions{.cards = 8, .prepare = [](auto& account) { account.data["specials"]["card"] = 1; }});
    // The free game still counts as available while its round is running. It goes with the round's
    // end, so both states are looked at, before and after.
    EXPECT_TRUE(EightCards::today().freeGame);
    player.until("Continue", 300s);
    EXPECT_FALSE(EightCards::today().freeGame);
}
