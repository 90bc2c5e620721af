// A player who does anything: taps, swipes and types, knowing no screen but preferring what it has tapped least. It leaves and
// restarts the game and loses the network, or the line stalls; it sleeps over midnights and week's ends, here and at the server;
// it signs in and changes between two devices, while somebody else uses its account on a third. Answers are cut, dropped, delayed
// and refused; store and ads cancel and fail. With every third seed the server also writes what no honest one does. The same seed
// plays the same way.
//
//   Anybody player(7);
//   Tapper(player, 7).play(5min);
//
// What must always be true: neither game nor server reports an error, nothing is missing, the lobby can be reached again by
// tapping alone, its PLAY answers, there the player holds and sees what the server holds, also of day, week and event, and what a
// window promises is what the server pays. Else it throws Lost, with its seed
// and last steps, and leaves build/tapper/SEED.png. All steps stand in build/tapper/SEED.txt, even after a sanitizer's report.
#pragma once
#include "base/log.h"
#include "tests/support/player.h"

#include <fstream>
#include <map>
#include <set>

// On any phone, in any language and time zone, with ads and offers. Odd seeds are newcomers, even ones veterans, poor or rich.
struct Anybody : Player {
    explicit Anybody(uint64_t seed);

private:
    void beInvited();
    void havePlayed(Random& random);
    void haveSignedIn();
};

class Tapper {
public:
    Tapper(Player& player, uint64_t seed, std::set<std::string> spoilable = {}); // routes, even before their first request
    ~Tapper();
    void play(Millis time);

    std::set<std::string> routes;   // that the game has asked for so far
    std::vector<std::string> steps; // all that it did, with time and screen

private:
    void act();
    void tap();
    Point leastTapped(const std::vector<Ref<>>& objects);
    void swipe();
    void type();
    void payAttention(Millis time);

    void trouble();
    void spoilAnAnswer(const std::set<std::string>& among);
    void bendMessages();              // a few of all that the server sends, until a lobby compares what it holds
    void askForTheTruth(int seconds); // that the lobby has been waiting for it
    void changeMoods();               // of store, ads and sign-in
    void getMessage();
    void leave(Millis time);
    Millis shortlyBeforeMidnight(); // or the week's end
    void restart(const std::string& device = "");
    void loseNetwork();
    void stallLine();

    void check(); // what is true at every moment
    void rest();  // in the lobby, until game and server agree
    bool stuck(); // for a while nothing has come or gone
    void goHome();
    void pressPlay();
    bool inLobby() const;
    bool canPlay() const;                       // nothing lies over the lobby
    std::array<server::Room*, 2> rooms() const; // where it may play now
    bool inRound() const;
    bool hasCards() const; // in a waiting room or a round
    Millis now() const { return earlierStarts + player.engine->clock.now(); }
    Point anywhere();
    void note(const std::string& step);
    [[noreturn]] void fail(const std::string& what);

    Player& player;
    const uint64_t seed;
    const std::set<std::string> spoilable;
    Random random, bends;
    bool bending = false, bent = false; // now; since the truth was last asked for
    std::ofstream diary;
    LogListener formerListener;
    std::string complaint; // the first in the log
    Millis lastHome = 0ms, lastChange = 0ms;
    size_t buttonsSeen = 0;
    Millis earlierStarts = 0ms;                    // how long they ran: each has a clock of its own
    std::map<std::array<int, 4>, double> taps;     // by place and size of what was tapped
    double *lastTapped = nullptr, *door = nullptr; // among these; the door has led to this screen
    std::string screenName;
};
