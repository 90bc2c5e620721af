// The two pictures that README.md shows. After a change of how the game looks: ./tour readme, and for both of them
//
//   convert build/tour/01-lobby.png -resize 960 -quality 82 pictures/lobby.jpg
#include "tests/city/builder.h"
#include "tests/round/seat.h"
#include "tests/tour/tour.h"

static Chapter readme(1, "readme", [](Tour& tour) {
    {
        Builder player({.city = 13, .built = 13, .cash = 12'500, .items = 7});
        tour.picture(player, "lobby");
    }
    Seat player(SeatOptions{.cards = 2, .powerUp = 3});
    for (const int number : {player.column(0)[1], player.column(1, 1)[0], player.column(2)[3], player.column(3, 1)[1],
                             player.column(4)[2], player.column(1)[4]}) {
        player.call({number});
        for (const int card : {0, 1})
            if (player.card(card).place(number) >= 0) player.daub(number, card);
    }
    player.wait(3s);
    tour.picture(player, "round");
});
