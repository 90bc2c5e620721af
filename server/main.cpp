// The game server as a program of its own. It reads the same settings as the game and runs until it is told to stop.
#include "engine/files.h"
#include "server/game_server.h"
#include "server/gifts.h"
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

int main() {
    std::signal(SIGINT, [](int) { stopping = 1; });
    std::signal(SIGTERM, [](int) { stopping = 1; });
    try {
        const auto settings = Settings::load();
        if (!keepForOneself(settings.home / "server" / "server.lock")) { // each would overwrite what the other has paid
            std::fprintf(stderr, "%s's server runs already, with the accounts in %s.\n", settings.name.c_str(),
                         (settings.home / "server").c_str());
            return 1;
        }
        makeRoomForThousands();
        server::requirePacks(settings.packs);
        server::GameServer server(settings);
        std::printf("%s's server listens on %s:%d, files on port %d\n", settings.name.c_str(), settings.host.c_str(),
                    server.port(), server.storagePort());
        std::fflush(stdout);
        using Clock = std::chrono::steady_clock;
        for (auto nextGifts = Clock::now(); !stopping;) {
            if (const auto now = Clock::now(); now >= nextGifts) {
                server::giveGifts(server.accounts, settings.home / "server" / "gifts.txt");
                nextGifts = now + std::chrono::seconds(1);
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
