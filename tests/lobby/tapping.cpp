// Doing anything over a bad network. TAPPER_SEEDS="3 4 5" plays other seeds, for twenty minutes each, and tells which routes
// none of them reached; tools/tap does so for many, on all cores.
#include "tests/server/bare_client.h"
#include "tests/support/tapper.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>
#include <sstream>

namespace {
std::set<std::string> allRoutes() {
    LoneServer server;
    const auto routes = routesOf(server);
    return {routes.begin(), routes.end()};
}
} // namespace

TEST(Tapping, ends_in_a_lobby_that_agrees_with_the_server) {
    const char* wanted = std::getenv("TAPPER_SEEDS");
    std::istringstream seeds(wanted ? wanted : "1 2 3 4");
    const auto routes = allRoutes();
    auto unreached = routes;
    for (uint64_t seed; seeds >> seed;) {
        fmt::print("Seed {0}, whose steps stand in build/tapper/{0}.txt\n", seed);
        std::fflush(stdout); // a sanitizer may end the program
        Anybody player(seed);
        Tapper tapper(player, seed, routes);
        EXPECT_NO_THROW(tapper.play(wanted ? 20min : 2min));
        for (const auto& route : tapper.routes) unreached.erase(route);
    }
    if (wanted) fmt::print("Never reached: {}\n", fmt::join(unreached, " "));
}

TEST(Tapping, the_same_seed_plays_the_same_way) {
    const auto steps = [] {
        Anybody player(6);
        Tapper tapper(player, 6, allRoutes());
        tapper.play(2min);
        return tapper.steps;
    };
    const auto first = steps(), again = steps();
    for (size_t i = 0; i < std::min(first.size(), again.size()); ++i) ASSERT_EQ(again[i], first[i]) << "step " << i;
    EXPECT_EQ(again.size(), first.size());
}
