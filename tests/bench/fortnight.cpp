// Two weeks of players with different habits: what they have in the evenings, and how much comes that nobody asked for.
#include "base/log.h"
#include "tests/bench/seed.h"
#include "tests/support/resident.h"

#include <benchmark/benchmark.h>

// Lets one player with a chosen habit live through a number of days and reports what he went
// through as counters. The first argument picks the habit, the second the seed. Resident does the
// playing and keeps the tallies; the code here only reads them afterwards, first the totals and
// then a set for each day.
static void fortnight(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    setLogListener([](std::string_view) {});
    const auto& habit = habits[static_cast<size_t>(state.range(0))];
    Resident player(static_cast<uint64_t>(state.range(1)), habit);
    // DAYS in the environment replaces the fourteen days, for a shorter or longer run.
    const char* length = std::getenv("DAYS");
    for (auto _ : state) player.live(length ? std::atoi(length) : 14);

    const auto add = [&](const char* name, double value) { state.counters[name] = value; };
    // Counts pauses in which at least so many things came, so the counters overlap: pauses with 0,
    // 1 and 3 things give one = 2, two = 1 and three = 1.
    const auto pauses = [&](int things) {
        return static_cast<double>(std::ranges::count_if(player.pauses, [&](int came) { return came >= things; }));
    };
    add("pauses", pauses(0));
    add("one", pauses(1));
    add("two", pauses(2));
    add("three", pauses(3));
    add("sites", player.idleSites);
    add("wheels", player.wheels);
    add("ratings", player.ratings);
    add("ads", player.uninvitedAds);
    add("watching", static_cast<double>(player.watching / 1s));
    add("buildings", player.buildings());
    add("level", player.account().level());
    add("slips", player.slips());
    add("powerUps", player.powerUps);
    add("wasted", player.wasted);
    for (size_t day = 0; day < player.days.size(); ++day) {
        const auto& [rounds, ready, refused, tokens, tasks] = player.days[day];
        const auto name = [&](const char* what) { return fmt::format("{}_{:02}", what, day + 1); };
        state.counters[name("rounds")] = rounds;
        state.counters[name("ready")] = ready;
        state.counters[name("refused")] = refused;
        state.counters[name("tokens")] = tokens;
        state.counters[name("tasks")] = tasks;
    }
    state.SetLabel(habit.name);
}
BENCHMARK(fortnight)
    ->ArgsProduct({benchmark::CreateDenseRange(0, static_cast<int64_t>(habits.size()) - 1, 1), {chosenSeed()}})
    ->Unit(benchmark::kSecond)
    ->Iterations(1);
