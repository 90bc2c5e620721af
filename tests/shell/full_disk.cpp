// A disk that takes nothing more, and a home where nobody may write: the player reads it, and the log tells it once.
#include "base/files.h"
#include "base/log.h"
#include "base/preferences.h"
#include "tests/round/at_the_room.h"

#include <csignal>
#include <gmock/gmock.h>
#include <sys/resource.h>

using testing::ElementsAre, testing::StartsWith;

namespace {
// The tests make saving fail in three ways: a file size limit of zero, a home below a plain file,
// and a server that answers "unsaved". They then play until this German sentence is on the screen
// and count how often the screen and the log tell it. FullDisk lasts as long as its block, so the
// lines after the block run with room on the disk again.
constexpr auto sentence = "Das Spiel kann seine Daten nicht speichern";

// For the game and its server, which are one program here.
class FullDisk {
public:
    FullDisk() {
        // A write beyond the limit raises this signal, which by default ends the process. Ignored,
        // it lets the write fail with an error that the game can handle.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        // Just the soft limit falls to zero. The hard one stays, since an ordinary process could
        // not raise it again afterwards.
        const rlimit nothing{0, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &nothing);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }

private:
    rlimit before{};
};

struct Log {
    std::vector<std::string> lines;
    const LogListener before = setLogListener([this](std::string_view line) {
        // Lines about loading are left out, because the tests compare the whole list.
        if (!line.starts_with(" Loaded ")) lines.emplace_back(line);
    });
    ~Log() { setLogListener(before); }
};
} // namespace

TEST(Disk, when_full_sells_no_cards_and_says_why) {
    AtTheRoom player({.language = "de"});
    const Log log;
    {
        const FullDisk disk;
        for (int time = 0; time < 3; ++time) {
            player.enter();
            player.tap(art::cardSelection["1card"]);
            player.until(sentence);
            EXPECT_FALSE(player.choosing());
            player.tap("Weiter");
            EXPECT_FALSE(player.sees(sentence));
        }
    }
    // Three refused attempts, but one line about the file and one from the server.
    EXPECT_THAT(log.lines, ElementsAre(StartsWith("Can't write "), StartsWith("Server: nothing can be saved in ")));
    // The same steps work once there is room, and both sides still agree, so the refused attempts
    // left no trace.
    player.enter();
    player.tap(art::cardSelection["1card"]);
    player.until([&] { return !player.choosing(); });
    EXPECT_TRUE(player.server().cityRoom(1).hasCards(player.account().uid()));
    EXPECT_TRUE(player.agreesWithServer());
}

TEST(Disk, when_full_lets_no_new_player_in_and_says_why) {
    Player player({.language = "de", .start = false});
    const Log log;
    {
        const FullDisk disk;
        player.start();
        player.until(sentence);
        player.wait(20s);
        EXPECT_THAT(log.lines, ElementsAre(StartsWith("Can't write "), StartsWith("Server: nothing can be saved in ")));
    }
    player.picture("build/full-start.png");
    // The block has ended, so the same button now leads on without a new start.
    player.tap("Weiter");
    player.toLobby();
}

TEST(Disk, that_is_closed_to_the_game_is_told_in_the_lobby) {
    TemporaryFolder folder;
    // A plain file stands where a folder would have to be, so the home can't be created even by a
    // user whom permissions don't stop.
    writeFile(folder.path / "file", "no folder");
    const Log log;
    Player player({.home = folder.path / "file" / "home", .language = "de"});
    player.toLobby();
    player.until(sentence);
    player.wait(4s);
    player.picture("build/closed-home.png");
    player.tap("Weiter");
    player.server().disconnectEverybody();
    player.wait(10s);
    EXPECT_FALSE(player.sees(sentence)) << "once is enough";
    EXPECT_THAT(log.lines, ElementsAre(StartsWith("Can't write ")));
}

TEST(Disk, that_fills_up_while_one_plays_is_told_once) {
    // Here the player's own disk still works, and the trouble is the server's alone.
    const server::Mishap elsewhere{.kind = server::Mishap::refuse, .refusal = {{"unsaved", true}}};
    Player player({.language = "de", .prepare = [&](auto& server) { server.mishap("getUTCtime", elsewhere); }});
    player.until(sentence);
    player.tap("Weiter"); // that was the server's disk
    player.toLobby();
    player.unplug(); // it would say so again
    // Begun this late, so that lines about the server's trouble don't count.
    const Log log;
    const auto turnOff = [&](const char* what) {
        player.tap("MENÜ");
        player.wait(1s);
        player.tap(what);
        player.wait(1s);
        player.tap(art::slidemenu["closemenuup"]);
        player.wait(1s);
    };
    {
        const FullDisk disk;
        turnOff("Musik");
        player.until(sentence, 3s);
        player.tap("Weiter");
        turnOff("Ansagen");
        player.wait(5s);
        EXPECT_FALSE(player.sees(sentence)) << "once is enough";
    }
    EXPECT_THAT(log.lines, ElementsAre(StartsWith("Can't write ")));
    player.quit(); // and there is room again
    player.plug();
    player.start();
    player.toLobby();
    // Both switches were turned while nothing could be written, so their values must have been
    // kept in memory and saved later.
    for (const char* what : {"music", "voice"}) EXPECT_EQ(player.engine->preferences->get(what), false) << what;
}
