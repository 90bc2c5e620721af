// From the first picture to the lobby, and everything that can stand in the way.
#include "base/files.h"
#include "base/preferences.h"
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/kit/texture_manager.h"
#include "game/loading/loading_scene.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"
#include "tests/support/player.h"

#include <gtest/gtest.h>

namespace {
// Goes by the picture on the screen and not by the name of the scene, so it holds once the lobby
// can really be seen.
bool atLobby(Player& player) { return player.sees(art::mainmenu["playup"]); }
} // namespace

TEST(Start, a_new_player_is_in_the_lobby_within_three_seconds) {
    Player player;
    player.until([&] { return player.engine->scenes.current() == "loadingScene"; });
    // The three seconds count from here, on the engine's own clock; what passes before the loading
    // scene is current is left out.
    const auto shown = player.engine->clock.now();
    player.until([&] { return player.engine->scenes.current() == "mainMenuScene"; });
    EXPECT_LE(player.engine->clock.now() - shown, 3s);
    // The leading colons reach the game's own player state; a plain player would be the test's
    // local variable.
    EXPECT_EQ(::player().getLocalID(), player.account().uid());
    EXPECT_EQ(::player().getCredits(), player.account().tokens());
    EXPECT_EQ(player.engine->preferences->get("sound"), true);
    EXPECT_EQ(field(player.engine->preferences->get("tutorial"), "roll"), true);
}

TEST(Start, a_returning_guest_may_sign_in_or_go_on_and_keeps_the_progress) {
    Player player;
    player.toLobby();
    player.account().addTokens(100);
    // Kept before the restart, so that the check below can tell the old account from a newly made
    // one.
    const auto uid = player.account().uid();
    player.restart();
    player.until("Continue as guest");
    EXPECT_TRUE(player.sees("LOGIN WITH FACEBOOK"));
    EXPECT_FALSE(player.sees("Sign in with Apple"));
    player.tap("Continue as guest");
    player.toLobby();
    EXPECT_EQ(::player().getLocalID(), uid);
    // The 50 credits a new account has, plus the 100 added above.
    EXPECT_EQ(::player().getCredits(), 150);
}

TEST(Start, the_key_file_may_stop_it) {
    struct Case {
        Record keyFile;
        const char *words, *button;
        bool goesOn;
    };
    // The first two cases also fix the order of the checks: maintenance goes before a build that
    // is too old, and a required update before an offered one. 1178 has to lie above
    // Config::VERSION_CODE for the last two, while the 1177 of the next test must still let the
    // game in.
    const Case cases[]{
        {{{"test", true}, {"build", 9999}}, "The game is under maintenance at the moment.", "Okay", false},
        {{{"build", 1178}, {"oBuild", 1179}}, "Please update the game!", "Update", false},
        {{{"oBuild", 1178}}, "New update available!", "Later", true},
    };
    for (const auto& [keyFile, words, button, goesOn] : cases) {
        Player player({.prepare = [&](server::GameServer& server) { server.keyFile.update(keyFile); }});
        player.until(words);
        player.wait(12s);
        EXPECT_TRUE(player.sees(words)) << "nothing goes on behind it";
        // The message comes before the game enters, so the server has made no player yet.
        EXPECT_TRUE(player.server().players().empty());
        player.tap(button);
        player.wait(100ms);
        if (goesOn) player.toLobby();
        // A reference, so the second tap below shows in it without asking the phone again.
        const auto& opened = local<LocalSharing>(player.engine->phone->sharing).opened;
        // Both sides would be plain pointers without std::string, and their comparison would not
        // look at the letters.
        EXPECT_EQ(opened.size(), button == std::string("Update") ? 1u : 0u);
        if (opened.size() == 1) {
            player.wait(1s);
            player.tap(button); // who comes back without the update
            EXPECT_EQ(opened.size(), 2u);
        }
        // Okay ends the game; Later and Update leave it running.
        EXPECT_EQ(player.engine->running(), button != std::string("Okay"));
    }
}

TEST(Start, the_key_file_is_taken_as_far_as_it_makes_sense) {
    // Values of the wrong type or out of range must neither stop the start nor reach the game. The
    // text "true" is no maintenance, for example, and a gameEnd of null or 0 leaves the gap count
    // at its default of 4.
    const Record odd[]{
        {{"test", "true"}, {"build", 1177}, {"oBuild", "2000"}, {"eventName", nullptr}, {"gameEnd", nullptr}},
        {{"gameEnd", 0}, {"dq", "much"}, {"interAds", 3}, {"offerAlternative", Record::array()}, {"eventId", "../x"}},
    };
    for (const auto& keyFile : odd) {
        // The default dq is erased first, so the 3 expected below can't come from the server's own
        // key file.
        Player player(
            {.prepare = [&](server::GameServer& server) { server.keyFile.erase("dq"), server.keyFile.update(keyFile); }});
        player.toLobby();
        EXPECT_EQ(::player().getTokenGapCount(), 4);
        EXPECT_EQ(::player().getIntersAdsData().level, 1);
        EXPECT_EQ(::player().getIdsMaxValue()[3][1], 3);
    }
    Player player({.prepare = [](server::GameServer& server) {
        // Unlike the values above, a number written as text is taken here: "7" becomes a gap count
        // of 7.
        server.keyFile["gameEnd"] = "7";
        server.keyFile["dq"][3] = {5, 6, 7};
        server.cityBuilding = {{"treasureCount", std::vector<int>(35, 3)}};
    }});
    player.toLobby();
    EXPECT_EQ(::player().getTokenGapCount(), 7);
    // The middle one of the 5, 6, 7 put into row 3; without them it is 3, as in the loop above.
    EXPECT_EQ(::player().getIdsMaxValue()[3][1], 6);
    EXPECT_EQ(::player().getCityTreasureCount(35), 3);
    // The city record sent here holds nothing but treasureCount, so this price has to come from
    // the game itself.
    EXPECT_EQ(::player().getBuildingReqsCash(1, 1), 500);
}

TEST(Start, pictures_of_events_and_puzzles_are_fetched_on_the_way) {
    Player player;
    player.toLobby();
    // The lobby doesn't wait for the pictures, so they get some time of their own.
    player.wait(2s);
    const auto names = listFolder(player.engine->files->temporary);
    for (const char* name : {"p_a1", "p_d5", "e1_f3", "puzzle1", "puzzle6"})
        EXPECT_TRUE(std::find(names.begin(), names.end(), name) != names.end()) << name;
    // Fetching stops after the sixth puzzle.
    EXPECT_TRUE(std::find(names.begin(), names.end(), "puzzle7") == names.end());
}

TEST(Start, without_a_network_it_says_so_and_goes_on_by_itself) {
    Player player({.online = false});
    player.until("Connection interrupted");
    // Long enough to show that the message stays while the network is away.
    player.wait(20s);
    EXPECT_TRUE(player.sees("Connection interrupted"));
    player.plug();
    player.toLobby();
}

TEST(Start, on_a_dead_line_it_says_so_after_ten_seconds) {
    // Not started yet, because the line has to be stalled before the game sends its first request.
    Player player({.start = false, .weakLine = true});
    player.stall(true);
    player.start();
    player.wait(9s);
    EXPECT_FALSE(player.sees("Trying to reconnect"));
    // With the nine seconds above, the message has to come between 9 and 11 seconds after the
    // start.
    player.until("Trying to reconnect", 2s);
    player.stall(false);
    player.toLobby();
}

TEST(Start, on_a_slow_line_it_takes_a_minute_and_gets_there) {
    Player player({.start = false, .weakLine = true});
    // Slow, but under the ten seconds after which a dead line is reported in the test above.
    player.delay(4s);
    player.start();
    player.until(
        [&] {
            // Checked whenever the condition is asked, so a warning that shows for a moment fails
            // the test too.
            EXPECT_FALSE(player.sees("Trying to reconnect") || player.sees("Connection interrupted"));
            return atLobby(player);
        },
        60s);
}

TEST(Start, a_web_page_is_no_key_file_and_the_right_one_is_asked_for_again) {
    for (const bool maintenance : {false, true}) {
        // Declared before the player, whose prepare function stores the real key file in it.
        Record keyFile;
        Player player({.prepare = [&](server::GameServer& server) {
            keyFile = std::exchange(server.keyFile, "<html>Welcome to the station's network</html>");
        }});
        player.toLobby();
        EXPECT_EQ(::player().getEventName(), "");
        const auto prize = player.engine->files->temporary / "p_a1";
        // The picture must have arrived before it is removed, or a late download could pass for a
        // second one.
        player.until([&] { return std::filesystem::exists(prize); });
        std::filesystem::remove(prize); // such a network lets no picture through either
        player.server().keyFile = keyFile;
        player.server().keyFile["test"] = maintenance;
        if (maintenance) {
            topMenu().openParticularShop("token");
            // The new key file is asked for in this time, but the open shop holds the message
            // back. Tapping its close button afterwards shows that the shop still stood.
            player.wait(25s);
            player.tap(art::shop["Close_up"]); // not before: something may just be paid there
            player.until("Under Maintenance", 2s);
        } else player.until([&] { return ::player().getEventName() == "halloween" && std::filesystem::exists(prize); }, 25s);
    }
}

TEST(Start, takes_the_event_that_runs_now) {
    const auto running = [] { return ::player().getEventName(); };
    Player player({.online = false}); // the key file can't be fetched yet
    player.wait(20s);
    player.plug();
    player.toLobby();
    EXPECT_EQ(running(), "halloween");
    // The empty name comes right after halloween: a key file without an event has to take the old
    // one away, not leave it standing.
    for (const char* event : {"", "easter"}) {
        player.server().keyFile["eventName"] = event;
        // Runs the loading scene again within the same game, which makes it read the changed key
        // file.
        config.ui.loadingScene(true);
        player.toLobby();
        EXPECT_EQ(running(), event);
    }
}

TEST(Start, tells_an_old_game_of_its_update_when_the_server_shuts_it_out) {
    Player player;
    player.toLobby();
    // Changed after the lobby is reached, so the check at the start has passed and the
    // disconnection has to lead to a new look at the key file.
    player.server().keyFile["build"] = Config::VERSION_CODE + 1;
    player.server().disconnectEverybody();
    player.until("Please update the game!");
    EXPECT_FALSE(player.sees("Your account can't be opened right now. Please try again later."));
}

// At every step of the way: the line is cut, an answer is refused or never comes.
TEST(Start, a_connection_that_breaks_is_made_again) {
    for (const auto* route : {"entry", "getUTCtime", "getOtherInfo"})
        for (const auto kind : {server::Mishap::cut, server::Mishap::drop, server::Mishap::refuse}) {
            // Refusal is tried at the entry alone, which leaves seven runs: three for entry and
            // two for each of the other routes.
            if (kind == server::Mishap::refuse && route != std::string("entry")) continue;
            SCOPED_TRACE(fmt::format("{} {}", route, static_cast<int>(kind)));
            Player player({.prepare = [&](server::GameServer& server) { server.mishap(route, {kind, {{"t", true}}}); }});
            player.until([&] { return atLobby(player); }, 90s);
            // Making the connection again must neither lose the starting credits nor give them
            // twice.
            EXPECT_EQ(::player().getCredits(), 50);
        }
}

TEST(Start, goes_on_though_an_earlier_attempt_to_connect_comes_through_meanwhile) {
    Player player;
    player.toLobby();
    player.server().keyFile["oBuild"] = 9999; // its question gives the first attempt time
    int attempts = 0;
    // Stands in for an earlier attempt: the first two disconnections connect again by themselves,
    // the third doesn't. The question about the update holds the loading scene meanwhile, so this
    // connection is up before the scene goes on.
    connection().setCallbacks({.ON_DISCONNECT = [&] {
        if (++attempts <= 2) connection().connect();
    }});
    openLoadingScene(true);
    player.until("Later");
    player.until([&] { return connection().isConnected(); });
    player.wait(300ms);
    player.tap("Later");
    player.until("Continue as guest", 30s);
}

TEST(Start, a_server_that_stays_away_is_told_and_found_again) {
    Player player({.prepare = [](server::GameServer& server) { server.mishap("getOtherInfo", {server::Mishap::drop}); }});
    // Waits until the server knows the player, so the line is pulled after the entry, while the
    // dropped getOtherInfo keeps the start from finishing.
    player.until([&] { return !player.server().players().empty(); });
    player.unplug();
    player.until([&] { return player.sees("Connection interrupted") || player.sees("Trying to reconnect"); });
    player.wait(90s);
    EXPECT_TRUE(player.sees("Connection interrupted") || player.sees("Trying to reconnect"));
    player.plug();
    player.toLobby();
}
