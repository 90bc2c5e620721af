// Building a city, its treasure, and the dice board.
#include "tests/city/builder.h"
#include "tests/tour/tour.h"

// What happens over time, a picture after each pause.
static void strip(Tour& tour, Player& player, const std::string& name, std::initializer_list<Millis> pauses) {
    // Sums the pauses, so a name tells the time since the strip began and not since the picture
    // before. For rising, pauses of 400, 800 and 700 ms give rising-400ms, rising-1200ms and
    // rising-1900ms.
    Millis gone{0};
    for (const Millis pause : pauses) {
        player.wait(pause);
        tour.picture(player, fmt::format("{}-{}ms", name, (gone += pause).count()));
    }
}

// One builder goes through the whole chapter, so the order counts: what is built or spent in one
// step decides which window the next choice opens.
static Chapter buildMode(60, "build_mode", [](Tour& tour) {
    Builder player({.cash = 1700, .items = 2});
    tour.picture(player, "nothing-built");
    player.openBuildMode();
    player.wait(4s);
    tour.picture(player, "build-mode");
    player.choose(4);
    player.wait(2300ms);
    tour.picture(player, "too-little-cash");
    player.choose(1);
    player.wait(2s);
    tour.picture(player, "requirement");
    player.tap(art::cityBuild["req_buildup"]);
    strip(tour, player, "rising", {400ms, 800ms, 700ms, 300ms, 400ms, 700ms, 700ms, 900ms});
    player.order(5);
    strip(tour, player, "cash-reward", {4s, 800ms});
    player.choose(2);
    player.wait(3400ms);
    tour.picture(player, "too-few-items");
});

static Chapter treasure(61, "city_treasure", [](Tour& tour) {
    Builder player({.city = 3, .built = 1234});
    player.openBuildMode();
    player.build(5);
    player.wait(3s);
    tour.picture(player, "all-built");
    ::player().setSHOWAvatar(0); // the treasure holds the first new look
    player.tap(art::cityBuild["claim_up"]);
    // The skip button is tapped 600 + 2800 = 3400 ms after the claim, while the treasure is still
    // playing. Each strip counts from zero again, so the names after the skip start at 800ms.
    strip(tour, player, "treasure", {600ms, 2800ms});
    player.tap(art::avatarNFlag["fastforword_off"]);
    strip(tour, player, "skipped", {800ms, 1400ms});
    player.tap(screen().middle());
    strip(tour, player, "complete", {1500ms, 1100ms, 3500ms, 2500ms});
});

static Chapter shapes(62, "build_mode_shapes", [](Tour& tour) {
    // A new Builder for each look, gone when the lambda returns, so no city or screen size is
    // carried over to the next.
    const auto look = [&](const std::string& name, const BuilderOptions& options, int building) {
        Builder player(options);
        player.openBuildMode();
        player.choose(building);
        player.wait(3400ms);
        tour.picture(player, name);
    };
    look("de-tablet", {.city = 12, .built = 3, .items = 1, .player = {.language = "de", .width = 1600, .height = 1200}}, 2);
    look("ru-long-phone", {.city = 35, .built = 2, .player = {.language = "ru", .width = 2520, .height = 1080}}, 4);
    look("ja", {.city = 30, .items = 0, .player = {.language = "ja"}}, 3);
    Builder french({.city = 5, .built = 54321, .player = {.language = "fr"}});
    tour.picture(french, "claim-fr");
    // Measured from the screen and not written as fixed numbers, so the point stays 120 from the
    // right edge and at 70% of the height if the shape changes.
    french.tap(Point{screen().width - 120, screen().height * 0.7f});
    french.wait(1s);
    tour.picture(french, "locked-fr");
});

static Chapter diceBoard(63, "dice_board", [](Tour& tour) {
    Builder player({.keys = 5, .diceBoard = true});
    tour.picture(player, "dice-board");
    // Laid down before the tap that rolls, so the reward in the pictures is chosen here and does
    // not depend on luck.
    player.server().mishap("diceReward",
                           {server::Mishap::refuse, {{"cash", 700}, {"rewards", {{"id", 2}, {"name", "cash"}, {"value", 500}}}}});
    player.tap(art::city["rollbutton_off"]);
    strip(tour, player, "roll", {700ms, 2500ms, 1500ms, 1700ms});
    // The first roll has to be over before another answer is laid down under the same name, or the
    // two could be mixed up.
    player.until([&] { return !player.waiting(); });
    player.server().mishap("diceReward", {server::Mishap::refuse, {{"cash", 900}, {"rewards", {{"id", 6}, {"name", "key2"}}}}});
    player.tap(art::city["rollbutton_off"]);
    player.until([&] { return player.sees(art::city["collectoff"]); });
    player.wait(1s);
    tour.picture(player, "three-keys");
    player.server().mishap("diceAllKeyRewards", {server::Mishap::refuse, {32, 102}});
    player.tap(art::city["collectoff"]);
    strip(tour, player, "key-treasure", {2200ms, 1600ms});
});
