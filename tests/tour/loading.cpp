// From the first picture to the lobby.
#include "engine/device.h"
#include "engine/phone/local.h"
#include "game/connection/connection.h"
#include "game/kit/reconnect_ui.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "tests/tour/start_time.h"
#include "tests/tour/tour.h"

namespace {
// Looked up through the engine at every call, so it is the right one after a restart or a change
// of device as well.
LocalSignIn& signIn(Player& player) { return local<LocalSignIn>(player.engine->phone->signIn); }

// Finds the words in the language now in use by their English wording, so one chapter can tap the
// same button in every language. It needs a running player, whose translations it reads.
std::string button(const char* english) { return config.classes.translations->find(english); }
} // namespace

static Chapter startTime(10, "start-time", [](Tour& tour) {
    const auto time = measureStart();
    tour.note(fmt::format("The loading picture shows {:.2f} s after the start (wanted: 0.5 s)", time.picture));
    // Both times count from the start. With the picture at 0.4 s, the lobby at 4.4 s and a bar of
    // 1.5 s, the note says 4.00 s and 2.50 s without the bar.
    const double loading = time.lobby - time.picture;
    tour.note(
        fmt::format("The lobby shows {:.2f} s after the loading picture, {:.2f} s of it without the bar's own time (wanted: 3 s)",
                    loading, loading - time.bar));
});

static Chapter loading(10, "loading", [](Tour& tour) {
    struct Shape {
        const char* name;
        int width, height;
        const char* language;
    };
    constexpr Shape shapes[]{
        {"loading", 1920, 1080, "en"}, {"loading-long-phone-ja", 2520, 1080, "ja"}, {"loading-tablet-th", 1600, 1200, "th"}};
    for (const auto& shape : shapes) {
        // Pictured 1.5 s after the start without waiting for any words, as the loading screen
        // itself is the subject.
        Player player({.language = shape.language, .width = shape.width, .height = shape.height});
        player.wait(1500ms);
        tour.picture(player, shape.name);
    }
});

static Chapter offline(11, "offline", [](Tour& tour) {
    Player player({.online = false});
    player.until("Connection interrupted");
    tour.picture(player, "offline");
});

static Chapter keyFile(12, "key-file", [](Tour& tour) {
    // One field of the server's key file and the value that stops the game at the door. The same
    // name may come twice, so the language is part of the picture's name.
    struct Stop {
        const char *name, *field;
        Record value;
        const char* language;
    };
    const Stop stops[]{{"maintenance", "test", true, "en"},
                       {"mandatory-update", "build", 1178, "en"},
                       {"mandatory-update", "build", 1178, "th"},
                       {"optional-update", "oBuild", 1178, "en"},
                       {"optional-update", "oBuild", 1178, "de"}};
    for (const auto& stop : stops) {
        // The field is changed in prepare and not after this line, so that it is there when the
        // game first asks for the key file.
        Player player(
            {.language = stop.language, .prepare = [&](server::GameServer& server) { server.keyFile[stop.field] = stop.value; }});
        player.wait(1s);
        tour.picture(player, fmt::format("{}-{}", stop.name, stop.language));
    }
});

static Chapter loginChoice(13, "login-choice", [](Tour& tour) {
    for (const auto& [platform, language] : {std::pair{"Android", "en"}, {"ios", "ru"}, {"Android", "fr"}}) {
        Player player({.platform = platform, .language = language});
        // The choice is offered at a later start and not at the first one, so the player goes to
        // the lobby once and restarts.
        player.toLobby();
        player.restart();
        player.until(button("Continue as guest"));
        player.wait(100ms);
        tour.picture(player, fmt::format("login-choice-{}-{}", platform, language));
        // The language is a const char*; the std::string makes this compare the letters and not
        // the pointers. The account window is pictured in English alone.
        if (language != std::string("en")) continue;
        player.tap(button("LOGIN WITH GOOGLE"));
        player.wait(300ms);
        tour.picture(player, "choose-an-account");
    }
});

static Chapter userName(14, "user-name", [](Tour& tour) {
    for (const char* language : {"en", "de", "ja"}) {
        Player player({.language = language});
        player.toLobby();
        player.restart();
        player.until(button("Continue as guest"));
        // The answer has to be set before the tap, because the tap is what asks for it.
        signIn(player).answer = LocalSignIn::first;
        player.tap(button("LOGIN WITH FACEBOOK"));
        player.until(button("Choose Your Username"));
        player.type("Ann");
        player.wait(300ms);
        tour.picture(player, fmt::format("user-name-{}", language));
        player.type("a_1");
        player.wait(100ms);
        if (language == std::string("en")) tour.picture(player, "user-name-accepted");
        if (language != std::string("en")) continue;
        // The name was typed but never confirmed, so the game asks for it again at the next start.
        // Only English gets here, and its words need no translation.
        player.restart();
        player.until("OKAY");
        player.wait(300ms);
        tour.picture(player, "user-name-at-the-start");
    }
});

// Two devices sign in with the same account, first at level 12 and then at level 25, and the game
// has to ask which progress to keep.
static Chapter progress(15, "two-progresses", [](Tour& tour) {
    for (const char* language : {"en", "fr", "ru", "ja"}) {
        Player player({.language = language});
        const auto signInAtLevel = [&](int level) {
            player.toLobby();
            // Written on the server before the restart, so the game comes back with this level.
            player.account().profile()["level"] = level;
            player.restart();
            player.until(button("Continue as guest"));
            // The same answer on both devices is what makes their progresses meet.
            signIn(player).answer = LocalSignIn::first;
            player.tap(button("LOGIN WITH FACEBOOK"));
        };
        signInAtLevel(12);
        // Shows that the first sign-in has gone through. Changing the device before it would leave
        // no older progress to meet.
        player.until(button("Choose Your Username"));
        player.takeDevice("tablet");
        signInAtLevel(25);
        player.until(button("LOAD OLD"));
        player.wait(300ms);
        tour.picture(player, fmt::format("two-progresses-{}", language));
        player.tap(button("REPLACE WITH"));
        player.wait(300ms);
        // The word to type is translated as well. The chapter ends with the word typed, and
        // nothing is replaced.
        player.type(button("confirm"));
        tour.picture(player, fmt::format("replace-progress-{}", language));
    }
});

static Chapter apple(17, "apple", [](Tour& tour) {
    Player player({.platform = "ios"});
    player.toLobby();
    player.restart();
    player.until("Continue as guest");
    // Sign in with Apple is built in from iOS 13 on, so an older version has to go over the web.
    // It must be set before the tap.
    player.engine->device->version = "12.1";
    player.tap("Sign in with Apple");
    player.wait(300ms);
    tour.picture(player, "apple-on-the-web");
});

static Chapter bonus(16, "login-bonus", [](Tour& tour) {
    for (const auto& [platform, language] : {std::pair{"Android", "en"}, {"ios", "fr"}, {"Android", "ko"}}) {
        Player player({.platform = platform, .language = language});
        player.toLobby();
        // Gives the lobby time to settle before its login button is tapped.
        player.wait(5s);
        player.tap(art::mainmenu["loginup"]);
        player.wait(400ms);
        tour.picture(player, fmt::format("login-bonus-{}-{}", platform, language));
        // As at the start, the answer comes before the tap; here the sign-in begins in the lobby,
        // with no restart.
        signIn(player).answer = LocalSignIn::first;
        player.tap(button("LOGIN WITH FACEBOOK"));
        player.until(button("Choose Your Username"));
        player.wait(400ms);
        tour.picture(player, fmt::format("user-name-from-the-lobby-{}", language));
    }
});

static Chapter reconnect(18, "reconnect", [](Tour& tour) {
    for (const char* language : {"en", "fr", "ko"}) {
        Player player({.language = language});
        player.toLobby();
        player.wait(5s);
        // Waits for the window to open before the picture; the language goes at the end, as in
        // caution-fr.
        const auto picture = [&](const std::string& name) {
            player.wait(400ms);
            tour.picture(player, name + "-" + language);
        };
        // The windows are called up directly and the connection stays whole, so they come in a
        // fixed order and need no waiting for a timeout.
        reconnectUI().create(true);
        picture("connection-interrupted");
        reconnectUI().reconnectEightCardUI();
        picture("missed-game");
        reconnectUI().disconnectionEightCardUI();
        picture("caution");
    }
});

static Chapter signedOut(19, "signed-out", [](Tour& tour) {
    for (const char* language : {"en", "de", "ru"}) {
        Player player({.language = language});
        player.toLobby();
        // The account stops being a guest's on the server, and enterAgain() lets the game learn of
        // it before the hash is taken away.
        player.account().data["isGuest"] = false;
        connection().enterAgain();
        player.wait(1s);
        // Reads the hash the account still has, so it must come before the next line overwrites
        // it.
        player.server().accounts.link("hash", text(player.account().data, "hash"), ""); // another device has taken it over
        player.account().data["hash"] = "";
        // The game notices the change when it has to enter again, so the connection is cut last.
        player.server().disconnectEverybody();
        player.until(button("Continue as guest"));
        player.wait(500ms);
        tour.picture(player, fmt::format("signed-out-{}", language));
    }
});
