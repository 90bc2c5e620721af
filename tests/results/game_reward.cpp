// What the player holds after a round is what the server holds.
#include "game/state/player.h"
#include "tests/results/ended_round.h"

#include <gtest/gtest.h>

namespace {
void expectTheServersWord(Player& player) {
    auto& account = player.account();
    const auto& held = ::player().getProfileData();
    for (const char* field : {"credits", "coins", "power_ups", "level", "experience", "minXp", "maxXp", "collections"})
        EXPECT_EQ(held[field], account.profile()[field]) << field;
}
} // namespace

TEST(GameReward, leaves_the_player_with_what_the_server_holds) {
    Player player;
    player.toLobby();
    for (const EndedRound& round : std::initializer_list<EndedRound>{
             {.daubs = 0},
             {.cards = 2, .places = {1, 4}, .chests = {"token", "cash", "item", "powerup"}, .cash = 150},
             {.cards = 8, .daubs = 60, .places = {2, 3, 5}, .chests = {"item", "item"}, .cash = 50, .items = 2, .doubled = true}}) {
        const auto next = endRound(player, round);
        player.until("Continue");
        player.tap("Continue");
        player.until([&] { return next->has_value(); });
        expectTheServersWord(player);
    }
}
