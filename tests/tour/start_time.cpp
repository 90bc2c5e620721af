#include "tests/tour/start_time.h"

#include "engine/engine.h"
#include "engine/files.h"
#include "game/scenes.h"
#include "game/shell/config.h"
#include "server/game_server.h"
#include "tests/support/quiet_engine.h"

#include <cstdio>
#include <ctime>
#include <future>
#include <sstream>
#include <unistd.h>

namespace {
double sinceStart() {
    std::istringstream stat(readFile("/proc/self/stat").value_or(""));
    std::string word;
    for (int i = 0; i < 22; ++i) stat >> word; // the 22nd is the start, in ticks since the machine has booted
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + now.tv_nsec / 1e9 - std::stod(word) / static_cast<double>(sysconf(_SC_CLK_TCK));
}
} // namespace

int runMeasuredStart() {
    Engine game(Settings::load());
    config.init();
    addScenes();
    std::string drawn; // the scene of the frame before
    game.frames.add([&](Millis) {
        if (!drawn.empty() && drawn == game.scenes.current()) {
            static std::string told;
            if (told != drawn) std::printf("%s %.3f\n", drawn.c_str(), sinceStart());
            told = drawn;
            if (drawn == "mainMenuScene") game.quit();
        }
        drawn = game.scenes.current();
        return true;
    });
    game.run();
    config.close();
    return 0;
}

StartTime measureStart() {
    const TemporaryFolder folder;
    Settings settings{.port = 0, .storage = "http://127.0.0.1:0", .probePort = 0, .home = folder.path, .packs = "build/packs"};
    server::GameServer server(settings);
    const auto file = folder.path / "settings.json";
    writeFile(file, writeRecord({{"port", server.port()}, {"probePort", server.storagePort()},
                                 {"storage", fmt::format("http://127.0.0.1:{}", server.storagePort())},
                                 {"home", (folder.path / "home").string()}, {"packs", std::filesystem::absolute("build/packs").string()}}));
    const auto command = fmt::format("SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy PELLORY_SETTINGS={} {} --start 2>/dev/null",
                                     file.string(), std::filesystem::read_symlink("/proc/self/exe").string());
    auto game = std::async(std::launch::async, [&] {
        StartTime times;
        char scene[32];
        double seconds = 0;
        FILE* output = popen(command.c_str(), "r");
        while (output && std::fscanf(output, "%31s %lf", scene, &seconds) == 2)
            (scene == std::string("mainMenuScene") ? times.lobby : times.picture) = seconds;
        if (output) pclose(output);
        return times;
    });
    while (game.wait_for(1ms) != std::future_status::ready) server.poll();
    return game.get();
}
