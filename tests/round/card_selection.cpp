// The way into a round, as a player takes it.
#include "game/kit/texture_manager.h"
#include "tests/round/at_the_room.h"

#include <gtest/gtest.h>

TEST(CardSelection, a_card_costs_its_price_and_waits_for_the_round) {
    AtTheRoom player;
    player.enter();
    ASSERT_TRUE(*player.seated);
    player.tap(art::cardSelection["1card"]);
    player.until([&] { return ::player().getCredits() == 49; });
    EXPECT_EQ(player.account().tokens(), 49);
    player.wait(4s);
    EXPECT_TRUE(player.sees("Round will start after"));
    EXPECT_FALSE(player.sees("Boost your cards"));
    player.until("Starting");
    player.until([&] { return player.closed == std::vector{true}; });
    player.until("Go!");
}
