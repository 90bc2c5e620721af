// A scene like the busiest round: 1,500 objects, 60 of them moving, 40 texts, two masks. Drawing by the graphics driver is
// switched off, so this is what a frame costs the game itself. A steady scene has to do without any new memory.
#include "engine/engine.h"
#include "engine/inside.h"
#include "tests/support/busy_scene.h"
#include "tests/support/quiet_engine.h"

#include <SDL.h>
#include <atomic>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

namespace {
std::atomic<int64_t> allocations = 0;
}

#if !__has_feature(thread_sanitizer) // which brings its own
void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
void* operator new(size_t size) {
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif

static void frame(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    QuietEngine engine;
    BusyScene scene(engine);
    const auto draw = [&] {
        engine.step(33ms);
        engine.draw();
    };
    for (int i = 0; i < 30; ++i) draw();
    int64_t taking = 0; // frames
    for (auto _ : state) {
        const auto before = allocations.load();
        draw();
        taking += allocations != before;
    }
    const int64_t looks = state.iterations() / 15 + 1; // of the phone into its inbox, twice a second
    if (taking > looks) state.SkipWithError("a steady scene takes new memory");
}
// A number that counts up before the player's eyes: laid out and drawn anew in every frame.
static void countUp(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "1", 1);
    QuietEngine engine;
    auto text = engine.stage().text("", {.x = 960, .y = 540, .size = 60, .font = "Ranchers2"});
    for (int i = 0; auto _ : state) {
        text->set(std::to_string(++i * 7919 % 1'000'000));
        engine.draw();
    }
}
BENCHMARK(countUp)->Unit(benchmark::kMillisecond);

BENCHMARK(frame)->Unit(benchmark::kMillisecond);
