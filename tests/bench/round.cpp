// A round with eight cards and every boost on, as it goes: balls, daubs, claims, power-ups. Drawing by the graphics driver is
// switched off; the game server plays along and counts in. A frame has to stay below 4 ms, the worst one too.
#include "tests/round/seat.h"

#include <benchmark/benchmark.h>
#include <cstdlib>

static void eightCards(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    Seat player(SeatOptions{.cards = 8, .prepare = [](server::Account& account) {
                                for (const char* boost : {"daub_alert", "double_xp", "auto_bingo", "auto_daub"})
                                    account.extra()[boost] = (QuietEngine::morning + 86400) * 1000;
                            }});
    player.wait(10s);
    using Clock = std::chrono::steady_clock;
    std::vector<double> frames;
    for (auto _ : state) {
        const auto begun = Clock::now();
        player.engine->step(33ms);
        player.engine->draw();
        frames.push_back(std::chrono::duration<double, std::milli>(Clock::now() - begun).count());
    }
    std::sort(frames.begin(), frames.end());
    state.counters["99%_ms"] = frames[frames.size() * 99 / 100];
    state.counters["worst_ms"] = frames.back();
}
BENCHMARK(eightCards)->Unit(benchmark::kMillisecond)->Iterations(3000);
