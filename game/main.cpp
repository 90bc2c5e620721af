// Starts the game and runs it until the player closes it. With --closed it only tells, by its exit code, that no other
// game is open on the same home.
#include "engine/engine.h"
#include "game/start.h"
#include "game/store/trial_stock.h"

#include <cstdio>
#include <fcntl.h>
#include <sys/file.h>

namespace {
// Two games on one home would be one player twice. The lock ends with the program, however that ends.
bool openElsewhere(const std::filesystem::path& home) {
    std::error_code toldLater; // by whoever needs the folder
    std::filesystem::create_directories(home, toldLater);
    const int lock = open((home / "game.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    return lock >= 0 && flock(lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

void play(const Settings& settings, const std::vector<std::string>& arguments) {
    Engine game(settings);
    Scope running;
    running.onClose(endGame); // before the engine goes, also after a failure
    stockTrialStore();
    startGame(arguments);
    game.run();
}
} // namespace

int main(int count, char** arguments) {
    Settings settings;
    try {
        settings = Settings::load();
        if (openElsewhere(settings.home)) {
            std::fprintf(stderr, "%s is open already.\n", settings.name.c_str());
            return 1;
        }
        if (count < 2 || arguments[1] != std::string_view("--closed")) play(settings, {arguments + 1, arguments + count});
    } catch (const BrokenSettings& broken) {
        std::fprintf(stderr, "%s\n", broken.what());
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s can't start: %s\n", settings.name.c_str(), error.what());
        return 1;
    }
}
