// From the first picture to the lobby.
#include "game/loading/loading_scene.h"
#include "game/loading/reconnect_ui.h"
#include "tests/tour/tour.h"

static Chapter loading(10, "loading", [](Tour& tour) {
    Player player;
    player.wait(700ms);
    tour.picture(player, "loading");
});

static Chapter reconnect(18, "reconnect", [](Tour& tour) {
    for (const char* language : {"en", "fr", "ko"}) {
        Player player({.language = language});
        const auto picture = [&](const std::string& name) {
            player.wait(400ms);
            tour.picture(player, name + "-" + language);
        };
        reconnectUI().create(true);
        picture("connection-interrupted");
        reconnectUI().reconnectEightCardUI();
        picture("missed-game");
        reconnectUI().disconnectionEightCardUI();
        picture("caution");
    }
});
