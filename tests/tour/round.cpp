// A round, with one to eight cards.
#include "tests/round/seat.h"
#include "tests/tour/tour.h"

static Chapter bingo(40, "round", [](Tour& tour) {
    for (const int cards : {1, 2, 4, 8}) {
        Seat player({.cards = cards});
        if (cards == 1) tour.picture(player, "round-ready");
        player.wait(25s);
        tour.picture(player, fmt::format("round-{}-cards", cards));
    }
});
