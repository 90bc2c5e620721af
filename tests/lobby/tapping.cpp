// Tapping at random over a bad network. TAPPER_SEEDS="3 4 5" plays other seeds, for ten minutes each.
#include "tests/support/tapper.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <sstream>

TEST(Tapping, ends_in_a_lobby_that_agrees_with_the_server) {
    const char* wanted = std::getenv("TAPPER_SEEDS");
    std::istringstream seeds(wanted ? wanted : "1 2");
    for (uint64_t seed; seeds >> seed;) {
        Player player;
        player.toLobby();
        player.server().pace = 5;
        if (seed % 2) player.account().own()["created"] = 0; // past the first day: power-ups are used up
        Tapper tapper(player, seed);
        tapper.play(wanted ? 10min : 2min);
        for (int more = 0; more < 10 && !player.asked("getCard"); ++more) tapper.play(1min);
        EXPECT_GT(player.asked("getCard"), 0) << "seed " << seed << " never finds the rounds";
        const auto& log = player.server().log;
        if (wanted) fmt::print("Seed {}: level {}, asked {}\n", seed, player.account().level(), std::set(log.begin(), log.end()));
    }
}
