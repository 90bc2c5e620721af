// A round with eight cards and every boost on, as it goes: balls, daubs, claims, power-ups. Drawing by the graphics driver is
// switched off; the game server plays along and counts in. Frames have to stay below 4 ms.
#include "engine/clips.h"
#include "tests/bench/thread_time.h"
#include "tests/round/seat.h"

#include <benchmark/benchmark.h>
#include <cstdlib>

static void eightCards(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    Seat player(SeatOptions{.cards = 8, .prepare = [](server::Account&) {
                                auto& times = ::player().getActiveBoostTime();
                                for (const auto boost : tables::boosts)
                                    times[std::string(boost)] = (QuietEngine::morning + 86400) * 1000;
                            }});
    std::vector<double> frames;
    const auto frame = [&] {
        player.engine->step(33ms);
        player.engine->draw();
    };

    // Pictures that come later are ready by then on a phone: helper threads have decoded them.
    const auto later = stage().group({.x = 960, .y = 540, .alpha = 0.01f});
    later->image(art::avatarNFlag["frame1"]);
    later->image(art::tutorial["bingoeffect"]);
    for (const auto& [skeleton, clip] : {std::pair{"powerupsanimation", "doublexp"},
                                         {"powerupbariconeffect", "effect"},
                                         {"instantwin", "idle"},
                                         {"electricity", "animation"},
                                         {"bingo", "bingo"}}) {
        const auto drawn = later->make<Skeleton>(skeleton);
        drawn->play(clip);
        drawn->advance(0.3f);
    }
    for (int i = 0; i < 200; ++i) frame();
    later->visible = false;

    for (auto _ : state) frames.push_back(threadTimeOf(frame));
    std::sort(frames.begin(), frames.end());
    state.counters["99%_ms"] = frames[frames.size() * 99 / 100];
    state.counters["worst_ms"] = frames.back();
    if (state.counters["99%_ms"] > 4) state.SkipWithError("frames take too long");
}
BENCHMARK(eightCards)->Unit(benchmark::kMillisecond)->Iterations(2000);
