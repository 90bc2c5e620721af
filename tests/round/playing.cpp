// A round as the player plays it, with taps only.
#include "game/kit/texture_manager.h"
#include "tests/round/seat.h"

#include <gtest/gtest.h>

TEST(Playing, one_card_by_hand_to_a_bingo) {
    Seat player;
    ::player().setAutoPowerUp(false); // power-ups would cover numbers too
    const auto numbers = player.column(0);
    for (const int number : numbers) {
        player.call({number});
        EXPECT_FALSE(player.covered(number));
        player.daub(number);
        EXPECT_TRUE(player.covered(number)); // before the server has answered
    }
    player.until([&] { return player.card().hasBingo(); });
    player.tap(art::game["Bingo_on"]);
    player.until([&] { return player.seat().places.size() == 1; });
    player.until([&] { return !player.sees(art::game["Bingo_on"]); });
    player.until(::player().getLocalID()); // among the winners
}
