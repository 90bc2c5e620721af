// A player who taps and looks: a game of its own, a server of its own in the same process, and a clock under the test's
// control.
//
//   Player player;                 // a new account, at the lobby
//   player.tap("PLAY");            // what is written on a button
//   player.until("Ready!");        // what shows on the screen
//   EXPECT_TRUE(player.agreesWithServer());
#pragma once
#include "game/shell/config.h"
#include "server/game_server.h"
#include "tests/support/peers.h"
#include "tests/support/quiet_engine.h"
#include "tests/support/reserved_port.h"

#include <memory>
#include <source_location>
#include <stdexcept>
#include <string>
#include <vector>

namespace testing {
class AssertionResult;
}

// The player doesn't find what should be there. Tells what the screen shows instead; fails a test.
struct Lost : std::runtime_error {
    using runtime_error::runtime_error;
};

struct PlayerOptions {
    std::filesystem::path home = {}; // a device that was used before; empty: a new one
    std::string platform = "Android", language = "en";
    int width = 1920, height = 1080;                       // of the screen, in pixels
    int zone = 0;                                          // where the player lives, in minutes east of Greenwich
    bool start = true;                                     // up to the loading scene; else the test calls start()
    bool online = true;                                    // else the test calls plug()
    bool adsAndOffers = false;                             // as players get them; else none comes in the way
    std::function<void(server::GameServer&)> prepare = {}; // before the game connects
    bool weakLine = false;                                 // stall() can hold it up, and delay() make it slow
    bool newcomer = false; // is welcomed and shown around; else the device has seen every hint and introduction
};

class Player {
public:
    explicit Player(PlayerOptions options = {});
    ~Player();
    void start();
    void quit(); // the game ends; its device and the server stay
    void restart() { quit(), start(); }
    void toLobby();                           // through the loading scene, as a guest; PLAY can be tapped afterwards
    void takeDevice(const std::string& name); // starts the game on another one; each keeps what is on it
    void sleep(Millis time);                  // the game is in the background; the server goes on

    // ---- the hands
    void tap(const std::string& words); // a button or text that shows
    void tap(const Frame& picture);     // a button without words, by its picture
    void tap(Point at) { engine->tap(at); }
    void type(const std::string& letters) { engine->type(letters); }

    // ---- the eyes
    bool sees(const std::string& words) const; // somewhere on the screen, in the middle of another text too
    bool sees(const Frame& picture) const;
    bool seesRing() const;                     // that turns while the game waits for something: on the screen, and uncovered
    Box where(const std::string& words) const; // empty when they don't show
    Box where(const Frame& picture) const;
    std::vector<Ref<Text>> all(const std::string& words) const; // that say exactly this, back to front
    std::vector<std::string> texts() const;                     // all that shows, back to front
    void picture(const std::string& file) { engine->savePicture(file); }

    // ---- patience, in the game's time; what never comes throws Lost
    void wait(Millis time);
    void until(const std::function<bool()>& condition, Millis atMost = 60s,
               std::source_location here = std::source_location::current());
    void until(const std::string& words, Millis atMost = 60s);

    // ---- ads and offers
    int offersAsked(const std::string& placement) const; // how often on this device; counted only without adsAndOffers
    void loadAds();                                      // from now on the phone has ads and videos

    // ---- the other side
    void unplug(); // nothing answers any more, neither game server nor storage
    void plug();   // they are back, with all accounts
    void stall(bool on) { gameLine->stalls = filesLine->stalls = on; } // nothing comes through, and nobody is told
    void delay(Millis eachWay) { gameLine->delay = filesLine->delay = eachWay; }
    bool isPlugged() const { return gameServer != nullptr; }
    server::GameServer& server() { return *gameServer; }
    server::Account& account();                // this player's, as the server holds it
    int asked(const std::string& route) const; // how often, of the last thousand requests: "getCard"
    // Tokens, cash, power-ups and level, in the game's state and on the top bar, are the account's; else it tells what differs.
    // Count-ups get so long to end.
    testing::AssertionResult agreesWithServer(Millis patience = 5s);
    std::string heldDifferences(); // of the state alone, at this moment; empty: none
    // What else a calm lobby holds as the server does: eight cards, tournament, potions and looks. And nothing that can be owned
    // once was paid twice.
    std::string otherDifferences();
    std::string taskDifferences();     // after a lost report the next entry ends them
    std::string calendarDifferences(); // of what a calm lobby says of day, week and event
    const std::filesystem::path& home() const { return device; }

    std::unique_ptr<QuietEngine> engine;
    Settings settings; // of the next start

private:
    Ref<> find(const std::string& words) const;
    Ref<> find(const Frame& picture) const;
    PlayerOptions options;
    TemporaryFolder folder;
    ReservedPort gamePort, filesPort;
    std::filesystem::path device;
    double utc = QuietEngine::morning; // while no game runs
    std::unique_ptr<server::GameServer> gameServer;
    std::unique_ptr<Line> gameLine, filesLine; // of a weak line
};
