// The lobby as players see it between the rounds.
#include "game/kit/texture_manager.h"
#include "game/lobby/main_menu_scene.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "tests/tour/tour.h"

// The main menu scene must already be there under its name, as it is after toLobby(), because the
// cast's result is used at once.
static MainMenuUI& lobbyOf(Player& player) {
    return *dynamic_cast<MainMenuScene*>(player.engine->scenes.scene(MainMenuScene::name))->mainMenuUI;
}

static Chapter lobby(20, "lobby", [](Tour& tour) {
    {
        Player player;
        player.toLobby();
        player.wait(2300ms);
        tour.picture(player, "clouds");
        // With the 2.3 s above this makes 5.3 s since the arrival; the later blocks leave out the
        // picture of the clouds and wait 5 s in one go.
        player.wait(3s);
        tour.picture(player, "lobby");
        player.tap("CITIES");
        player.wait(1s);
        tour.picture(player, "cities");
        player.tap("Berlin");
        player.wait(7s);
        player.engine->tap({300, 300}); // the list closes
        player.wait(200ms);
        tour.picture(player, "locked-city");
    }
    {
        Player player({.language = "fr", .width = 1600, .height = 1200});
        player.toLobby();
        player.wait(5s);
        ::player().setCurrentLevel(2);
        ::player().setCityCounter(1);
        ::player().setSHOWDailyTour(0);
        // The leading :: picks the game's own player and not the local variable of the same name.
        // Its values are changed while the lobby is already showing, so the lobby is restored
        // afterwards to take them up.
        lobbyOf(player).restoreLobby();
        player.wait(500ms);
        tour.picture(player, "daily-tournament-unlocked-fr-tablet");
        player.wait(6s);
        tour.picture(player, "lobby-fr-tablet");
    }
    {
        Player player({.language = "ja", .width = 2520, .height = 1080});
        player.toLobby();
        player.wait(5s);
        tour.picture(player, "lobby-ja-long-phone");
    }
    for (const char* language : {"en", "de", "ru", "ja"}) {
        Player player({.language = language});
        player.toLobby();
        player.account().profile().update({{"level", 7}, {"cities", 2}}); // two cities are due
        // The account changes on the server's side after the game has come to the lobby, so the
        // game starts again and goes there once more to show the new level and cities.
        player.restart();
        player.toLobby();
        player.wait(5s);
        player.tap(art::mainmenu["citiesup"]);
        player.wait(1s);
        tour.picture(player, fmt::format("cities-soon-{}", language));
    }
});

// From PLAY to the cards, where something comes between.
static Chapter play(21, "play", [](Tour& tour) {
    const auto goOn = [&](Player& player, const char* name) {
        player.wait(700ms);
        tour.picture(player, name);
        player.until([&] { return player.sees(art::cardSelection["1card"]); });
        player.wait(1s);
    };
    {
        Player player({.weakLine = true});
        player.toLobby();
        player.wait(5s);
        // The line stalls before the tap, so PLAY is held up. After 1 s it runs again, and goOn()
        // takes its picture 700 ms later, 1.7 s after the tap.
        player.stall(true);
        player.tap("PLAY");
        player.wait(1s);
        player.stall(false);
        goOn(player, "slow-line");
    }
    {
        Player player;
        player.toLobby();
        player.wait(5s);
        player.tap("CITIES");
        player.wait(1s);
        player.tap("Miami");
        player.wait(7s);
        player.tap("PLAY");
        goOn(player, "from-a-locked-city");
    }
    {
        Player player;
        player.toLobby();
        player.wait(5s);
        player.loadAds();
        player.tap("PLAY");
        goOn(player, "behind-an-ad");
    }
});
