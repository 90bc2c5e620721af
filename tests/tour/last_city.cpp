// The last city, whose rounds and buildings are counted in millions.
#include "game/shell/regional.h"
#include "server/worth.h"
#include "tests/city/builder.h"
#include "tests/results/ended_round.h"
#include "tests/tour/tour.h"

namespace {
// Plays one path through the last city, from the lobby over a building and a round to the level
// screen. The names are made of language, width and moment, as in de-1440-lobby.
void seeLastCity(Tour& tour, const std::string& language, int width) {
    constexpr int city = rules::cityCount;
    Builder player(
        {.city = city, .built = 13, .cash = 38'765'432, .items = 55, .player = {.language = language, .width = width}});
    const auto picture = [&](const char* moment) { tour.picture(player, fmt::format("{}-{}-{}", language, width, moment)); };
    picture("lobby");
    player.openBuildMode();
    player.choose(4);
    player.wait(500ms);
    picture("build");
    player.tap(art::cityBuild["req_buildup"]);
    player.wait(4500ms);
    picture("built");
    // The building's request has to be answered before the city is left for the round.
    player.until([&] { return !player.waiting(); });
    player.tap(art::cityBuild["backtocities_up"]);
    player.wait(1s);

    player.tap(art::mainmenu["playup"]);
    player.until([&] { return player.sees(art::cardSelection["2card"]); });
    player.wait(2s);
    player.tap(art::cardSelection["2card"]);
    auto& room = player.server().cityRoom(city);
    const auto uid = player.account().uid();
    // The round may start only once the server has the player's cards; started earlier, it would
    // have no seat to look up below.
    player.until([&] { return room.hasCards(uid); });
    room.startNow();
    player.until(translated("Ready!"));
    player.wait(5s);
    auto& seat = *room.running()->seat(uid);
    // Set on the server before the sum is worked out, so the screen is expected to show three
    // times a cell's worth.
    seat.tier = 3;
    const int cash = seat.tier * server::worth::cashCell(city);
    // A number known to hide cash on the first card. It is called by hand, so nothing waits for a
    // lucky draw.
    const int number = *seat.cards[0].cash.begin();
    room.running()->callNext({number});
    player.until([&] { return room.running()->called(number); });
    player.wait(1s);
    // The number may stand elsewhere on the screen too; the text size of 70 picks out the cells to
    // tap.
    for (const auto& cell : player.all(std::to_string(number)))
        if (cell->size() == 70) player.Player::tap(cell->bounds().middle());
    player.until([&] { return !player.all("+" + grouped(cash)).empty(); });
    player.wait(200ms);
    picture("cell");

    // The round is not played to its end. This result is settled and pushed instead, with four
    // cells' worth of cash, the sum awaited below.
    const EndedRound played{
        .cards = 2, .daubs = 40, .places = {1, 2}, .chests = {"item", "cash"}, .cash = 4 * cash, .tier = 3, .doubled = true};
    player.server().push(uid, {{"start", true}, {"reward", settle(player, played)}});
    player.until([&] { return !player.all(grouped(4 * cash)).empty(); }, 30s);
    picture("cash");
    player.until([&] { return player.sees(art::game["fastforword_off"]); }, 60s);
    player.wait(1500ms);
    picture("chest");
    player.tap(art::game["fastforword_off"]);
    player.until(translated("Continue"));
    player.wait(1s);
    picture("results");
    player.tap(translated("Continue"));
    player.until([&] { return player.sees(art::cityUnlock["unlockshareoff"]); });
    player.wait(1200ms);
    picture("level");
}

// The cash stays just under 2'147'483'647, the largest signed 32-bit number, and so has ten digits
// to fit in.
void seeItsTreasure(Tour& tour, const std::string& language, int width) {
    Builder player(
        {.city = rules::cityCount, .built = 12345, .cash = 1'987'654'321, .player = {.language = language, .width = width}});
    player.tap(art::cityBuild["claim_up"]);
    player.until([&] { return player.sees(art::avatarNFlag["fastforword_off"]); });
    player.tap(art::avatarNFlag["fastforword_off"]);
    player.wait(2500ms);
    tour.picture(player, fmt::format("{}-{}-treasure", language, width));
}
} // namespace

static Chapter lastCity(58, "last_city", [](Tour& tour) {
    seeLastCity(tour, "de", 1440);
    seeLastCity(tour, "ru", 1920);
    seeLastCity(tour, "th", 2520);
    seeItsTreasure(tour, "de", 1440);
    seeItsTreasure(tour, "th", 2520);
});
