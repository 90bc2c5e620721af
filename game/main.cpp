// Starts the game and runs it until the player closes it. With --closed it only tells, by its exit code, that no other
// game is open on the same home.
#include "base/files.h"
#include "engine/engine.h"
#include "game/start.h"
#include "game/store/trial_stock.h"

#include <cstdio>

namespace {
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
        if (!keepForOneself(settings.home / "game.lock")) { // two games on one home would be one player twice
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
