/*
 * Measures a real start of the game by running this same program again in a process of its own.
 * measureStart() serves it from a local server and reads its output; runMeasuredStart() is what
 * the other process does, printing a name and a time on each line. The two must agree on this
 * format and on the scene names. Both take their times from the clock that counts since the
 * machine has booted, so times from different processes can be subtracted.
 */
#include "tests/tour/start_time.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/shell/config.h"
#include "game/start.h"
#include "server/game_server.h"
#include "tests/support/quiet_engine.h"

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <future>
#include <map>
#include <unistd.h>

namespace {
double now() { // the same for all processes
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return static_cast<double>(time.tv_sec) + time.tv_nsec / 1e9;
}

// The fields are split at spaces, so the program's name, the second of them, must not contain any.
// With 100 ticks a second, 123456 ticks are 1234.56 s, on the same scale as now().
double processStart() {
    std::ifstream stat("/proc/self/stat");
    std::string word;
    for (int i = 0; i < 22; ++i) stat >> word; // the 22nd is the start, in ticks since the machine has booted
    return std::stod(word) / static_cast<double>(sysconf(_SC_CLK_TCK));
}
} // namespace

int runMeasuredStart() {
    Engine game(Settings::load());
    startGame();
    std::printf("process %.3f\n", processStart());
    std::string drawn, told; // the scene of the frame before, and the last one that was told
    game.frames.add([&](Millis) {
        // A scene counts as drawn only when it is still current one call later. In the first call
        // with "loadingScene" it is merely remembered; in the second it is told and printed; from
        // the third on, told already holds it and nothing is printed.
        if (drawn == game.scenes.current() && drawn != std::exchange(told, drawn)) std::printf("%s %.3f\n", drawn.c_str(), now());
        if (told == "mainMenuScene") game.quit();
        drawn = game.scenes.current();
        return true;
    });
    game.run();
    endGame();
    return 0;
}

StartTime measureStart() {
    const TemporaryFolder folder;
    // Port 0 lets the system choose free ports. The real ones are known only once the server
    // stands, so the game's settings are written after that.
    Settings settings{.port = 0, .storage = "http://127.0.0.1:0", .probePort = 0, .home = folder.path, .packs = "build/packs"};
    server::GameServer server(settings);
    const auto file = folder.path / "settings.json";
    writeFile(file, writeRecord({{"port", server.port()},
                                 {"probePort", server.storagePort()},
                                 {"storage", fmt::format("http://127.0.0.1:{}", server.storagePort())},
                                 {"home", (folder.path / "home").string()},
                                 {"packs", std::filesystem::absolute("build/packs").string()}}));
    const auto command = fmt::format("SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy PELLORY_SETTINGS={} {} --start 2>/dev/null",
                                     file.string(), std::filesystem::read_symlink("/proc/self/exe").string());
    // Reading the pipe blocks, so it has a thread of its own, while this one keeps polling the
    // server; without that the game would wait for its answers forever. The 31 in the format
    // leaves room for the closing zero in what.
    auto game = std::async(std::launch::async, [&] {
        std::map<std::string, double> moments;
        char what[32];
        double when = 0;
        FILE* output = popen(command.c_str(), "r");
        while (output && std::fscanf(output, "%31s %lf", what, &when) == 2) moments[what] = when;
        if (output) pclose(output);
        return moments;
    });
    double answered = 0;
    while (game.wait_for(1ms) != std::future_status::ready) {
        server.poll();
        // Only the first sight of the request in the log is timed, to within about the 1 ms that
        // each turn waits.
        if (answered == 0 && std::count(server.log.begin(), server.log.end(), "getOtherInfo") > 0) answered = now();
    }
    auto moments = game.get();
    if (!moments.contains("mainMenuScene")) throw std::runtime_error("the game didn't reach the lobby");
    const double lobby = moments["mainMenuScene"];
    // With process at 100.0, the loading scene at 100.4, the answer at 101.0 and the lobby at
    // 102.5, picture is 0.4, lobby 2.5 and bar 1.5.
    return {
        .picture = moments["loadingScene"] - moments["process"], .lobby = lobby - moments["process"], .bar = lobby - answered};
}
