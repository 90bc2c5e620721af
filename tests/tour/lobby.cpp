// The lobby as players see it between the rounds.
#include "tests/tour/tour.h"

static Chapter lobby(20, "lobby", [](Tour& tour) {
    Player player;
    player.toLobby();
    player.wait(3s);
    tour.picture(player, "lobby");
});
