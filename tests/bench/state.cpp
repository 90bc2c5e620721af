// What it costs a screen to ask for something about the player.
#include "game/state/player.h"

#include <benchmark/benchmark.h>

namespace {
// Measures how long single reads of the player's state take. Each benchmark builds a Device, which
// is a filled player on a clock, timers and preferences of its own, and then repeats one getter in
// the timed loop, so the setup isn't counted. The getters are handed to ask as template arguments,
// so one function serves them all.
struct Device {
    std::filesystem::path folder = std::filesystem::temp_directory_path() / "pellory-bench";
    Clock clock;
    Timers timers{clock};
    Preferences preferences{folder / "preferences"};
    Random random{1};
    // Members are built in the order they are declared: timers need clock, and player needs the
    // four above it, so it stays last.
    SetGetClass player{{.clock = clock, .timers = timers, .preferences = preferences, .random = random}};

    Device() {
        const Record list = std::vector<int>(35, 1);
        player.setProfileData({{"credits", 50},       {"coins", 1000},       {"power_ups", list},    {"level", 4},
                               {"experience", 9},     {"minXp", 0},          {"maxXp", 100},         {"cities", 3},
                               {"collections", list}, {"gifts", list},       {"achievements", list}, {"unlocked_avatar", list},
                               {"frames", list},      {"daubers", list},     {"avatar", 1},          {"current_frame", 1},
                               {"cflag", 1},          {"current_dauber", 1}, {"daub_colour", 9},     {"isPurchased", false},
                               {"profile_pic", ""}});
        player.setActiveCity(3);
        // A getter that reads the preferences finds them filled with sixty entries and more, not
        // empty.
        for (int i = 0; i < 60; ++i) preferences.set("preference" + std::to_string(i), i);
    }
    ~Device() { std::filesystem::remove_all(folder); }
};

template <auto read> void ask(benchmark::State& state) {
    Device device;
    // Without DoNotOptimize the compiler could see that nobody uses the result and drop the read.
    for (auto _ : state) benchmark::DoNotOptimize(read(device.player));
}
} // namespace

BENCHMARK(ask<[](auto& player) { return player.getCredits(); }>) -> Name("profile: getCredits");
BENCHMARK(ask<[](auto& player) { return player.getCurrentLevel(); }>) -> Name("profile: getCurrentLevel");
BENCHMARK(ask<[](auto& player) { return player.getActiveCity(); }>) -> Name("device: getActiveCity");
BENCHMARK(ask<[](auto& player) { return player.getUTCTime(); }>) -> Name("clock: getUTCTime");
BENCHMARK(ask<[](auto& player) { return player.getBuildingReqsCash(3, 2); }>) -> Name("tables: getBuildingReqsCash");
BENCHMARK(ask<[](auto& player) { return player.getBoosterActive(2); }>) -> Name("rule: getBoosterActive");
