// Paging through all flags and back. Drawing by the graphics driver is switched off. The frame in which a page is built counts
// apart: it is the one that could stutter.
#include "tests/profile/dresser.h"
#include "tests/support/thread_time.h"

#include <benchmark/benchmark.h>
#include <cstdlib>

static void pagingFlags(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    Dresser player;
    player.wait(4s);
    player.open();
    player.openPicker();
    const auto frame = [&] {
        player.engine->step(33ms);
        player.engine->draw();
    };
    for (int i = 0; i < 30; ++i) frame();

    constexpr int turnsEachWay = 13, framesOfATurn = 13;
    const Point from = screen().middle() + Dresser::flagRows;
    double building = 0, sliding = 0;
    for (int turn = 0; auto _ : state) {
        const bool forward = turn++ / turnsEachWay % 2 == 0;
        player.engine->press(from);
        player.engine->moveFinger(from + Point{forward ? -200.0f : 200.0f, 0});
        building = std::max(building, threadTimeOf([&] { player.engine->lift(), frame(); }));
        for (int i = 0; i < framesOfATurn; ++i) sliding = std::max(sliding, threadTimeOf(frame));
        if (turn == turnsEachWay && !player.sees(art::avatarNFlag["flag195"])) state.SkipWithError("the pages don't turn");
    }
    state.counters["worst_building_ms"] = building;
    state.counters["worst_sliding_ms"] = sliding;
}
BENCHMARK(pagingFlags)->Unit(benchmark::kMillisecond)->Iterations(52);
