// Two at one table: the player, and a friend on another phone.
#include "tests/round/seat.h"
#include "tests/server/gambler.h"

#include <gtest/gtest.h>

// The friend joins while the countdown for the player's round is still running, so both sit in the
// same room. The player then wins, leaves and asks for new cards while the friend's round goes on.
TEST(Company, meets_at_the_table_and_nobody_watches_the_other_play_on) {
    AtTheRoom player;
    LoneServer server(player.server());
    Gambler ben(server, "another phone");
    const auto uid = player.account().uid();
    auto& room = player.server().cityRoom(1);
    const auto seconds = [&](int count) { return fmt::format("{} {}", count, counted("Seconds", count)); };

    player.enter();
    player.tap(art::cardSelection["1card"]);
    player.until(seconds(2));
    ben.ask("joinRoom", {{"cityId", 1}});
    player.until(seconds(15), 2s); // for him to choose
    player.tap("MENU");            // the screen can be touched again
    player.until("Return to cities");
    ben.dealt = ben.ask("getCard", {{"cityId", 1}, {"noOfCards", 4}});
    player.until(seconds(10), 2s);
    player.until("Ready!");
    ASSERT_EQ(player.server().roomOf(ben.uid), &room);

    // More than three balls must be out before the claim is made; the button alone is not enough
    // to wait for.
    player.until([&] { return player.sees(art::game["Bingo_on"]) && room.running()->soFar().size() > 3; });
    // Set straight on the server's card, so the claim needs no called column and no daubs.
    room.seatOf(uid)->cards[0].starCalled = true;
    player.tap(art::game["Bingo_on"]);
    player.until("Round Over", 12s);
    ben.daubNumber(1); // he plays on
    player.until("Continue", 50s);
    ben.beat();
    player.tap("Continue");
    player.until([&] { return player.choosing() && player.server().roomOf(uid); }, 50s);
    // The friend's round still occupies the first room, so the player's new cards have to be dealt
    // in a different one.
    EXPECT_EQ(player.server().roomOf(ben.uid), &room);
    EXPECT_NE(player.server().roomOf(uid), &room) << "he would wait for the friend's last card";
}

TEST(Company, brings_its_bingos_as_soon_as_it_plays) {
    Seat player(SeatOptions{.cards = 8, .begun = [](Seat& player) {
                                auto cards = server::Round::dealCards(8, 1, false, player.server().random);
                                player.round()->join({.uid = "friend", .cards = std::move(cards)});
                            }});
    auto& round = *player.round();
    const auto shown = [&] { // on the bar, over the word
        const auto all = player.texts();
        const auto word = std::ranges::find(all, "Bingos!");
        // The count is the text just before the word. If the word is absent or comes first, there
        // is nothing to read and the result is -1.
        return word > all.begin() && word < all.end() ? std::atoi(std::prev(word)->c_str()) : -1;
    };
    player.until([&] { return round.soFar().size() == 13; });
    // The bar may trail the server, so both must agree before the starting count is taken.
    player.until([&] { return shown() == round.left(); }, 5s);
    const int before = round.left();
    for (const int ball : round.soFar()) round.daub(*round.seat("friend"), {.number = ball}, "");
    // The friend's eight cards were in the round already, yet the count grows by 6 only once he
    // daubs.
    EXPECT_EQ(round.left(), before + 6);
    player.until([&] { return shown() > before; }, 5s);
}
