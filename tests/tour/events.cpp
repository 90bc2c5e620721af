// The potion event and the puzzles.
#include "tests/events/event_player.h"
#include "tests/results/ended_round.h"
#include "tests/tour/tour.h"

namespace {
// Relies on two potions of kind 4 lifting the 108 points over the next rank: without that, the
// wait for the level-up would not end well. The reveal is skipped at the end, so the caller can go
// on in the kitchen.
void brew(Tour& tour, EventPlayer& player, const std::string& suffix) {
    player.holdPotions({3, 0, 1200, 2, 5}, 108);
    player.openKitchen();
    player.choose(4), player.choose(4);
    tour.picture(player, "potions-chosen" + suffix);
    player.tap(translated("COMBINE"));
    player.wait(2400ms);
    tour.picture(player, "mix-reward" + suffix);
    player.until(translated("You Leveled up!"));
    player.wait(400ms);
    tour.picture(player, "new-rank" + suffix);
    // The reveal begins in its own time after the new rank, so it is awaited and the 1.5 s are
    // counted from there.
    player.awaitReveal();
    player.wait(1500ms);
    tour.picture(player, "rank-rewards" + suffix);
    player.skipReveal();
}

// Walks from the explanation over both puzzles to the claim and its reveal. It leaves the reveal
// open, so nothing should follow it with the same player.
void claim(Tour& tour, EventPlayer& player, const std::string& suffix) {
    player.holdPuzzles(8, 7, 6, 1);
    ::player().setPuzzleInfoImg(1);
    // The info picture is set before this, since the explanation is expected as soon as the
    // puzzles open and Go Play must close it.
    player.openPuzzles();
    player.wait(300ms);
    tour.picture(player, "puzzles-explained" + suffix);
    player.tap(translated("Go Play"));
    player.wait(500ms);
    tour.picture(player, "puzzle-complete" + suffix);
    player.leaf("right");
    tour.picture(player, "puzzle-begun" + suffix);
    // Back to the complete puzzle, as that is the one to claim and not the one just begun.
    player.leaf("left");
    player.claim();
    player.wait(1600ms);
    tour.picture(player, "puzzle-claimed" + suffix);
    player.awaitReveal();
    player.wait(1500ms);
    tour.picture(player, "puzzle-level" + suffix);
}
} // namespace

static Chapter potions(95, "potions", [](Tour& tour) {
    EventPlayer player;
    player.openKitchen();
    tour.picture(player, "no-potions");
    player.tap("BACK");
    for (const int xp : {600, 1300}) {
        // The holdings are replaced while the kitchen is closed, and BACK closes it again, so each
        // opening draws the new number of points.
        player.holdPotions({0, 1, 0, 0, 0}, xp);
        player.openKitchen();
        player.wait(2s);
        tour.picture(player, fmt::format("rank-to-come-{}", xp));
        player.tap("BACK");
    }
    brew(tour, player, "");
    player.wait(3s);
    player.combine(0, 2);
    player.wait(4s);
    tour.picture(player, "mix-counts-up");
});

static Chapter firstPotions(96, "first_potions", [](Tour& tour) {
    EventPlayer player;
    // Must be set before the kitchen opens, so that the explanation and the pointing hands appear.
    player.engine->preferences->set("eventTutorial", false);
    player.holdPotions({0, 2, 1, 0, 0});
    player.openKitchen();
    player.wait(500ms);
    tour.picture(player, "potions-explained");
    player.tap("Go Play");
    player.wait(400ms);
    tour.picture(player, "hand-on-the-shelf");
    player.choose(1);
    tour.picture(player, "one-potion");
    player.choose(2);
    tour.picture(player, "hand-on-the-mixture");
    // The mixture holds potions 1 and 2. Taking 2 out and adding 1 again makes a pair of 1, which
    // uses up both that were given in holdPotions.
    player.tap(player.inMixture(2));
    player.choose(1);
    tour.picture(player, "hand-on-combine");
});

static Chapter puzzles(97, "puzzles", [](Tour& tour) {
    EventPlayer player;
    claim(tour, player, "");
});

static Chapter pieces(98, "pieces_found", [](Tour& tour) {
    EventPlayer player;
    player.holdPuzzles(3, 17, 2, 0);
    endRound(player, {.daubs = 3, .puzzlePieces = 3});
    player.until("Puzzle piece found!");
    // Counted from the words: the piece is pictured 850 ms after them and the completed picture
    // 2850 ms after them.
    player.wait(850ms);
    tour.picture(player, "pieces-found");
    player.wait(2s);
    tour.picture(player, "picture-completed");
});

static Chapter eventLanguages(99, "event_languages", [](Tour& tour) {
    {
        // The tablet's player ends with this block, before the one with the long phone is made.
        EventPlayer player({.language = "ru", .width = 1440, .height = 1080});
        brew(tour, player, "-tablet-ru");
    }
    EventPlayer player({.language = "fr", .width = 2520, .height = 1080});
    claim(tour, player, "-long-phone-fr");
});

// Somebody who has won the looks before, and the end of the event.
static Chapter seasons(100, "seasons", [](Tour& tour) {
    for (const std::string language : {"en", "ru"}) {
        const std::string suffix = language == "en" ? "" : "-" + language;
        EventPlayer player({.language = language});
        player.account().extended()["event_reward"] = {{"a", {"e1_a2"}}, {"f", {"e1_f2"}}, {"d", {"e1_d2"}}};
        // Five potions of kind 4 are enough for the pair in the first mix, and kinds 0 and 3 are
        // left for the second.
        player.holdPotions({3, 0, 0, 2, 5}, 108);
        player.openKitchen();
        player.combine(4, 4);
        player.awaitReveal();
        player.wait(1500ms);
        tour.picture(player, "rank-of-another-season" + suffix);
        player.skipReveal();
        player.wait(3s);
        // Changed while the kitchen is still open, so it is the next mix that finds the event
        // over.
        player.server().keyFile["eventName"] = "";
        player.combine(0, 3);
        player.until(translated("The event is over!"));
        player.wait(1s);
        tour.picture(player, "event-is-over" + suffix);
        player.tap(translated("OKAY"));
        player.wait(1s);
        // Russian stops at the message; the lobby and the results without an event are pictured in
        // English alone.
        if (!suffix.empty()) continue;
        tour.picture(player, "lobby-without-event");
        endRound(player, {.cards = 2, .daubs = 20, .places = {2}, .chests = {"token", "item"}, .cash = 50});
        player.wait(8s);
        tour.picture(player, "results-without-event");
    }
});
