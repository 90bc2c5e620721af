// Rounds with one to eight cards, on screens of all shapes.
#include "tests/round/seat.h"
#include "tests/tour/tour.h"

namespace {
// Balls that are on the player's cards, daubed where they show.
void daubAway(Seat& player, const std::vector<int>& numbers, int cards) {
    for (const int number : numbers) {
        player.call({number});
        // At most the first two cards are daubed, also when there are four. A place below 0 means
        // that the number isn't on that card, so there is nothing to daub.
        for (int card = 0; card < std::min(cards, 2); ++card)
            if (player.card(card).place(number) >= 0) player.daub(number, card);
        player.wait(200ms);
    }
}
} // namespace

static Chapter bingo(40, "round", [](Tour& tour) {
    {
        Seat player;
        player.wait(200ms);
        tour.picture(player, "ready");
        // A whole column of the only card is called and daubed, which completes a line and lights
        // the button that is tapped below.
        daubAway(player, player.column(1), 1);
        player.wait(900ms);
        tour.picture(player, "one-card-with-a-bingo");
        player.tap(art::game["Bingo_on"]);
        player.wait(900ms);
        tour.picture(player, "bingo");
        player.tap(art::game["avatar_icon"]);
        player.wait(100ms);
        tour.picture(player, "patterns");
    }
    {
        Seat player(SeatOptions{.cards = 2, .powerUp = 9});
        daubAway(player, {player.column(0)[0], player.column(1)[2], player.column(4)[1]}, 2);
        // The power-up goes off by itself some time after the daubs, so the seat's own count is
        // watched and not the clock.
        player.until([&] { return player.seat().powerUpsUsed == 1; });
        player.wait(700ms);
        tour.picture(player, "two-cards-wild-daub");
        player.wait(45s);
        tour.picture(player, "two-cards");
        player.tap(art::game["Bingo_on"]);
        player.wait(2s);
        tour.picture(player, "bad-call");
        // The rest of the round is played out here, which takes minutes, hence the limit of 300 s.
        player.until("Round Over", 300s);
        player.wait(500ms);
        tour.picture(player, "round-over");
    }
    {
        Seat player(SeatOptions{.cards = 4, .player = {.language = "de", .width = 1440, .height = 1080}});
        // The numbers come from column 0 of card 1, the second card, which is still among the two
        // that daubAway() daubs.
        daubAway(player, player.column(0, 1), 4);
        player.wait(30s);
        tour.picture(player, "four-cards-on-a-tablet");
    }
    {
        Seat player(SeatOptions{.cards = 8, .player = {.width = 2520, .height = 1080}});
        player.wait(60s);
        tour.picture(player, "eight-cards-on-a-long-phone");
        player.tap(art::game["arrow_down"]);
        player.wait(1s);
        tour.picture(player, "eight-cards-second-page");
    }
});

// Out of a round that the others play on, also after an ad.
static Chapter leaving(40, "leaving", [](Tour& tour) {
    for (const bool ad : {false, true}) {
        Seat player;
        // The ad has to be loaded before the player leaves, so that it is ready to come between
        // the round and the lobby.
        if (ad) player.loadAds();
        player.wait(5s);
        player.tap("MENU");
        player.wait(500ms);
        player.tap("Return to cities");
        player.until([&] { return player.inLobby(); });
        player.wait(ad ? 1s : 300ms);
        tour.picture(player, ad ? "after-an-ad" : "back-in-the-lobby");
    }
});

// What follows a round, up to the next cards.
static Chapter nextRound(41, "next_round", [](Tour& tour) {
    AtTheRoom player;
    player.loadAds();
    auto& room = player.server().cityRoom(1);
    player.enter();
    player.tap(art::cardSelection["1card"]);
    // The room must know the player's cards before startNow(), or the round would begin without
    // them.
    player.until([&] { return room.hasCards(::player().getLocalID()); });
    player.wait(4s);
    room.startNow();
    player.until("Ready!");
    // The server plays the round at 20 times the pace, within at most 600 s. It goes back to 1 as
    // soon as the round is over, so the results run at their usual speed.
    player.server().pace = 20;
    player.until([&] { return !room.running(); }, 600s);
    player.server().pace = 1;
    player.until([&] { return player.sees(art::game["continue_off"]); });
    player.wait(500ms);
    tour.picture(player, "results");
    player.tap(art::game["continue_off"]);
    player.until([&] { return player.choosing(); });
    player.wait(1s);
    tour.picture(player, "next-cards");
});
