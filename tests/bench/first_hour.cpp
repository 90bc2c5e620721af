// The first hour of newcomers, each of whom plays in another way: their rounds and buildings, and what came in the way.
#include "base/log.h"
#include "tests/bench/seed.h"
#include "tests/support/beginner.h"

#include <benchmark/benchmark.h>

static void firstHour(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    setLogListener([](std::string_view) {});
    Beginner player(static_cast<uint64_t>(state.range(0)));
    for (auto _ : state) player.play(1h);
    const auto& rounds = player.rounds;
    state.counters["rounds"] = static_cast<double>(rounds.size());
    state.counters["bingos_in_three"] =
        std::accumulate(rounds.begin(), rounds.begin() + std::min<ptrdiff_t>(std::ssize(rounds), 3), 0);
    state.counters["buildings"] = player.buildings();
    state.counters["level"] = player.account().level();
    state.counters["offers"] = player.offers();
    state.counters["ads"] = static_cast<double>(player.ads.size());
    state.counters["first_ad_s"] = player.ads.empty() ? 3600 : static_cast<double>(player.ads.front() / 1s);
}
BENCHMARK(firstHour)->Arg(chosenSeed())->Unit(benchmark::kSecond)->Iterations(1);
