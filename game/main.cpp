// Starts the game and runs it until the player closes it.
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "game/shell/config.h"
#include "game/shell/price_list.h"
#include "game/start.h"

#include <cstdio>

int main() {
    try {
        Engine game(Settings::load());
        if (auto* store = dynamic_cast<LocalStore*>(game.phone->store.get())) // sells at the game's own prices
            for (const auto& item : startPrices(config.isIOS())) store->prices[text(item, "id")] = text(item, "price");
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
