// A round with eight cards and every boost on, as it goes: balls, daubs, claims, power-ups. Drawing by the graphics driver is
// switched off. Frames have to stay below 1 ms, 99 of a hundred.
#include "tests/round/seat.h"
#include "tests/support/onlooker.h"

#include <benchmark/benchmark.h>
#include <cstdlib>

static void eightCards(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    std::vector<double> frames;
    const Onlooker onlooker({.onFrame = [&](double time) { frames.push_back(time); }});
    Seat player(SeatOptions{.cards = 8, .prepare = [](server::Account&) {
                                auto& times = ::player().getActiveBoostTime();
                                for (const auto boost : rules::boosts)
                                    times[std::string(boost)] = (QuietEngine::morning + 86400) * 1000;
                            }});
    player.wait(7s);
    frames.clear();
    for (auto _ : state) player.engine->step();
    std::sort(frames.begin(), frames.end());
    state.counters["99%_ms"] = frames[frames.size() * 99 / 100];
    state.counters["worst_ms"] = frames.back();
    if (state.counters["99%_ms"] > 1) state.SetLabel("TOO SLOW");
}
BENCHMARK(eightCards)->Unit(benchmark::kMillisecond)->Iterations(2000);
