// A new player's first ten minutes, and the lobby's hints after them.
#include "game/tutorial/tutorial.h"

#include "base/preferences.h"
#include "tests/tour/tour.h"
#include "tests/tutorial/newcomer.h"

static void firstMinutes(Tour& tour, const PlayerOptions& options, const std::string& suffix) {
    Newcomer player(options);
    // The pause comes before the picture, so the times below say how long a step has been on the
    // screen when it is taken.
    const auto look = [&](const char* name, Millis pause) {
        player.wait(pause);
        tour.picture(player, name + suffix);
    };
    player.goOnTo(Newcomer::greeting);
    look("greeting", 3400ms);
    for (int tap = 0; tap < 6; ++tap) player.tapAnywhere();
    look("where-to-collect", 3s);
    // The steps are listed in the order in which the tutorial reaches them, as each call goes on
    // from where the one before stopped.
    for (const auto& [step, name] : {std::pair{Newcomer::buildModePanel, "build-mode-panel"},
                                     {Newcomer::play, "play"},
                                     {Newcomer::cards, "cards"},
                                     {Newcomer::patterns, "patterns"},
                                     {Newcomer::shadowCard, "shadow-card"},
                                     {Newcomer::powerUp, "power-up"}}) {
        player.goOnTo(step);
        look(name, 600ms);
    }
    player.goOnTo(Newcomer::firstBuilding);
    // Both last pictures belong to the same step: one is taken after three seconds, the other four
    // seconds later.
    look("enough-items", 3s);
    look("first-building", 4s);
}

static void lobbyHints(Tour& tour, const PlayerOptions& options, const std::string& suffix) {
    Player player(options);
    // The gameplay part is marked in the preferences before the lobby is entered, which leaves the
    // lobby's own hints to be shown.
    engine().preferences->set("tutorial", {{"gameplay", true}});
    player.toLobby();
    player.wait(5s);
    tour.picture(player, "dailyReward" + suffix);
    ::player().setUnLockedCities(2);
    // The call is the same for each hint. What changes is the mark set after the picture: once
    // "roll" is marked, the next call moves on to "menuButton". The list must keep the tutorial's
    // order, or the pictures get the wrong names.
    for (const std::string hint : {"roll", "menuButton", "unlockCity", "booster", "collection", "navigate"}) {
        tutorial().rollBtn({});
        player.wait(600ms);
        tour.picture(player, hint + suffix);
        ::player().setTutorial(hint);
    }
    // The last hint is cleared away before the potion panel is started, so that it doesn't stand
    // in the picture.
    tutorial().clear();
    Scope scope;
    scope.start(tutorial().eventCityInfo({}));
    tour.picture(player, "potion-panel" + suffix);
}

static Chapter firstInSpanish(65, "first_minutes_spanish",
                              [](Tour& tour) { firstMinutes(tour, {.language = "es_419"}, "-es_419"); });

static Chapter first(66, "first_minutes", [](Tour& tour) { firstMinutes(tour, {}, ""); });

// Both runs share one chapter number, and the letters go on through them. A run takes ten
// pictures, so the second begins at the eleventh, "67k-greeting-ja-long-phone.png".
static Chapter firstAbroad(67, "first_minutes_abroad", [](Tour& tour) {
    firstMinutes(tour, {.language = "fr", .width = 1440, .height = 1080}, "-fr-tablet");
    firstMinutes(tour, {.language = "ja", .width = 2520, .height = 1080}, "-ja-long-phone");
});

static Chapter hints(68, "lobby_hints", [](Tour& tour) { lobbyHints(tour, {}, ""); });

static Chapter hintsAbroad(69, "lobby_hints_abroad", [](Tour& tour) {
    lobbyHints(tour, {.language = "de", .width = 1440, .height = 1080}, "-de-tablet");
    lobbyHints(tour, {.language = "th", .width = 2520, .height = 1080}, "-th-long-phone");
});
