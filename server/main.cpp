// The game server as a program of its own. It reads the same settings as the game and runs until it is told to stop. With
// --test-mode it takes the sign-ins and receipts of the stand-ins, unless the settings say otherwise.
#include "base/files.h"
#include "server/game_server.h"
#include "server/gifts.h"
#include "server/key_file.h"
#include "server/storage.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <sys/resource.h>

namespace {
volatile std::sig_atomic_t stopping = 0;

// Each player holds a file open, and the system grants a program few of them until it asks for more.
void makeRoomForThousands() {
    constexpr rlim_t enough = 16'384;
    rlimit files{};
    if (getrlimit(RLIMIT_NOFILE, &files) != 0 || files.rlim_cur >= enough) return;
    files.rlim_cur = std::min(files.rlim_max, enough);
    setrlimit(RLIMIT_NOFILE, &files);
}
} // namespace

int main(int count, char** arguments) {
    const bool forTests = count == 2 && arguments[1] == std::string_view("--test-mode");
    if (count > 1 && !forTests) {
        std::fprintf(stderr, "Only --test-mode can be said here; all else stands in the settings.\n");
        return 2;
    }
    std::signal(SIGINT, [](int) { stopping = 1; });
    std::signal(SIGTERM, [](int) { stopping = 1; });
    try {
        auto settings = Settings::load();
        if (!settings.testMode) settings.testMode = forTests;
        if (!keepForOneself(settings.home / "server" / "server.lock")) { // each would overwrite what the other has paid
            std::fprintf(stderr, "%s's server runs already, with the accounts in %s.\n", settings.name.c_str(),
                         (settings.home / "server").c_str());
            return 1;
        }
        makeRoomForThousands();
        server::requirePacks(settings.packs);
        server::GameServer server(settings);
        fmt::print("{}'s server listens on {}:{}, files on port {}; accounts in {}, settings from {}, test mode {}\n",
                   settings.name, settings.host, server.port(), server.storagePort(), (settings.home / "server").string(),
                   settings.file.empty() ? "no file" : settings.file.string(), server.testMode ? "on" : "off");
        std::fflush(stdout);
        server::OperatorsKeyFile keyFile(settings.home / "server" / "key_file.json");
        using Clock = std::chrono::steady_clock;
        for (auto nextLook = Clock::now(); !stopping;) {
            if (const auto now = Clock::now(); now >= nextLook) { // for what the operator has written meanwhile
                keyFile.look(server);
                for (const auto& uid : server::giveGifts(server.accounts, settings.home / "server" / "gifts.txt"))
                    server.tellNews(uid);
                nextLook = now + std::chrono::seconds(1);
            }
            if (!server.poll()) server.wait();
        }
    } catch (const BrokenSettings& broken) {
        std::fprintf(stderr, "%s\n", broken.what());
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "The server can't start: %s\n", error.what());
        return 1;
    }
}
