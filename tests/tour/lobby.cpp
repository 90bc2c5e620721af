// The lobby as players see it between the rounds.
#include "game/kit/texture_manager.h"
#include "tests/tour/tour.h"

static Chapter lobby(20, "lobby", [](Tour& tour) {
    Player player;
    player.toLobby();
    player.wait(5s);
    tour.picture(player, "lobby");
    player.tap("CITIES");
    player.wait(1s);
    tour.picture(player, "cities");
    player.tap("Berlin");
    player.wait(800ms);
    tour.picture(player, "on-the-way");
    player.wait(6s);
    tour.picture(player, "locked-city");
    player.tap("PLAY");
    player.wait(4s);
    tour.picture(player, "play");
});
