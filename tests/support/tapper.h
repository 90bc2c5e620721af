// A player who does anything: taps, swipes and types, knowing no screen but preferring what it has tapped least. It leaves and
// restarts the game, passes midnights and loses the network; answers are cut, dropped, delayed and refused; store and ads
// cancel and fail. The same seed plays the same way.
//
//   Anybody player(7);
//   Tapper(player, 7).play(5min);
//
// What must always be true: no error is reported, nothing is missing, the lobby can be reached again, and there the player holds
// and sees what the server holds. Else it throws Lost, with its seed and last steps, and leaves a picture.
#pragma once
#include "tests/support/player.h"

#include <map>
#include <set>

// With ads and offers, as players get them. Odd seeds are newcomers, even ones veterans, poor or rich.
struct Anybody : Player {
    explicit Anybody(uint64_t seed);
};

class Tapper {
public:
    Tapper(Player& player, uint64_t seed);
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
    void spoilAnAnswer();
    void changeMoods(); // of store and ads
    void leave(Millis time);
    void restart();
    void loseNetwork();

    void check(); // what is true at every moment
    void rest();  // in the lobby, until game and server agree
    void goHome();
    bool inLobby() const;
    bool canPlay() const; // nothing lies over the lobby
    bool hasCards();      // in a waiting room or a round
    Millis now() const { return earlierStarts + player.engine->clock.now(); }
    Point anywhere();
    void note(const std::string& step);
    [[noreturn]] void fail(const std::string& what);

    Player& player;
    const uint64_t seed;
    Random random;
    Millis earlierStarts = 0ms;                    // how long they ran: each has a clock of its own
    std::map<std::array<int, 4>, double> taps;     // by place and size of what was tapped
    double *lastTapped = nullptr, *door = nullptr; // among these; the door has led to this screen
    std::string screenName;
};
