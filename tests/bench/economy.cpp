// How long the cities take, on the real server. A line a city tells the rounds until its buildings stand and its treasure is
// taken, for a player with four cards of the highest open stake, and how many more he then needs for the next city's level.
// The last line is a player who comes every day, pays for his own cards and plays the tournament too.
#include "server/tournament.h"
#include "tests/server/regular.h"

#include <benchmark/benchmark.h>

namespace {
constexpr int cards = 4;

struct Way { // the same player goes on from city to city
    LoneServer server;
    Regular player{server, false};
    int city = 0, rounds = 0, waiting = 0;

    void next() {
        ++city;
        rounds = waiting = 0;
        for (; !player.isComplete(city); ++rounds) play();
        for (; city < tables::cityCount && player.account().cities() == city; ++waiting) play();
    }
    void play() {
        auto& account = player.account();
        account.addTokens(std::max(0, 100 - account.tokens())); // they are no matter here
        player.playRound(city, cards, player.highestTier());
        player.build(city);
    }
};

void city(benchmark::State& state) {
    static auto way = std::make_unique<Way>();
    if (way->city >= state.range(0)) way = std::make_unique<Way>();
    for (auto _ : state)
        while (way->city < state.range(0)) way->next();
    state.counters["rounds"] = way->rounds;
    state.counters["to_next_level"] = way->waiting;
    state.SetLabel(std::string(tables::cities[static_cast<size_t>(way->city - 1)].name));
}
BENCHMARK(city)->DenseRange(1, tables::cityCount)->Unit(benchmark::kSecond)->Iterations(1);

// Seventeen rounds a day, five of them in the tournament.
void everyDay(benchmark::State& state) {
    LoneServer server;
    Regular player(server);
    int days = 0, wins = 0, complete = 0;
    for (auto _ : state)
        for (; days < 150 && complete < tables::cityCount; ++days) {
            server.utc += server::Calendar{server.utc}.msToEndOfDay() / 1000 + 28'800;
            wins += whole(player.ask("getWinningReward"), "token") >= 100;
            player.ask("collectDTRewards");
            player.ask("collectWCRewards");
            player.ask("updateCCB", {{"VIPPowerUps", 0}}); // the daily reward
            int rounds = 17;
            while (player.playTournamentRound(cards)) --rounds;
            for (; rounds > 0; --rounds) {
                const int city = std::min(complete + 1, player.account().cities());
                for (int tier = player.highestTier(); tier > 0 && !player.playRound(city, cards, tier); --tier) continue;
                player.build(city);
                while (complete < tables::cityCount && player.isComplete(complete + 1)) ++complete;
            }
        }
    state.counters["days"] = days;
    state.counters["cities"] = complete;
    state.counters["tournaments_won"] = wins;
    state.counters["tokens"] = player.account().tokens();
}
BENCHMARK(everyDay)->Unit(benchmark::kSecond)->Iterations(1);
} // namespace
