// What the player holds after a round is what the server holds.
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "tests/results/ended_round.h"

#include <gtest/gtest.h>

namespace {
void expectTheServersWord(Player& player) {
    auto& account = player.account();
    const auto& held = ::player().getProfileData();
    for (const char* field : {"credits", "coins", "power_ups", "level", "experience", "minXp", "maxXp", "collections", "frames", "daubers"})
        EXPECT_EQ(held[field], account.profile()[field]) << field;
    EXPECT_EQ(::player().getUnLockedCities(), account.cities());
    for (const char* field : {"total_bingos", "cards_played", "daily_credits"})
        EXPECT_EQ(::player().getStatsData()[field], account.stats()[field]) << field;
}

// Taps whatever leads on.
void goOn(Player& player, const std::shared_ptr<std::optional<AfterRound>>& next) {
    player.until([&] {
        for (const char* way : {"CLOSE", "Stay & Complete", "LATER", "NO", "Continue"})
            if (player.sees(way)) {
                player.tap(way);
                break;
            }
        if (player.sees(art::game["fastforword_off"])) player.tap(art::game["fastforword_off"]);
        return next->has_value();
    }, 300s);
}
} // namespace

TEST(GameReward, leaves_the_player_with_what_the_server_holds) {
    Player player;
    player.toLobby();
    for (const EndedRound& round : std::initializer_list<EndedRound>{
             {.daubs = 0},
             {.cards = 2, .places = {1, 4}, .chests = {"token", "cash", "item", "powerup"}, .cash = 150},
             {.cards = 8, .daubs = 60, .places = {2, 3, 5}, .chests = {"item", "item"}, .cash = 50, .items = 2, .doubled = true},
             {.places = {1}, .chests = {"item"}},
             {.cards = 4, .daubs = 200, .places = {1, 2, 3, 4}, .tier = 2, .tournament = true}}) {
        const auto next = endRound(player, round);
        goOn(player, next);
        expectTheServersWord(player);
    }
}
