// Tapping at random over a bad network. TAPPER_SEEDS="3 4 5" plays other seeds, for ten minutes each.
#include "tests/round/seat.h"
#include "tests/support/tapper.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <sstream>

TEST(Tapping, ends_in_a_lobby_that_agrees_with_the_server) {
    const char* wanted = std::getenv("TAPPER_SEEDS");
    std::istringstream seeds(wanted ? wanted : "1 2");
    for (uint64_t seed; seeds >> seed;) {
        Seat player(SeatOptions{.cards = 2, .prepare = [seed](server::Account& account) { // it begins in a round
                                    account.profile()["level"] = 1;
                                    if (seed % 2) account.own()["created"] = 0; // past the first day: power-ups are used up
                                }});
        player.server().pace = 5;
        Tapper(player, seed).play(wanted ? 10min : 3min);
        const auto& log = player.server().log;
        if (wanted)
            fmt::print("Seed {}: {} purchases of cards, {} cards played, level {}; asked {}\n", seed, player.asked("getCard"),
                       whole(player.account().stats(), "cards_played"), player.account().level(),
                       std::set(log.begin(), log.end()));
    }
}
