// Starts the game and runs it until the player closes it.
#include "engine/engine.h"
#include "game/start.h"
#include "game/store/trial_stock.h"

#include <cstdio>

int main() {
    try {
        Engine game(Settings::load());
        stockTrialStore();
        startGame();
        game.run();
        endGame();
    } catch (const BrokenSettings& broken) {
        std::fprintf(stderr, "%s\n", broken.what());
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "Pellory can't start: %s\n", error.what());
        return 1;
    }
}
