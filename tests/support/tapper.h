// A player who does anything: taps what is on the screen, knowing no screen, while answers are cut, dropped, delayed and refused.
// The same seed plays the same way.
//
//   Tapper(player, 7).play(5min);
//
// What must always be true: no error is reported, the lobby can be reached again, and there the player holds what the server
// holds. Else it throws Lost, with its seed and last steps.
#pragma once
#include "tests/support/player.h"

#include <deque>
#include <set>

class Tapper {
public:
    Tapper(Player& player, uint64_t seed) : player(player), seed(seed), random(seed) {}
    void play(Millis time);

private:
    void tap();
    void payAttention(Millis time);
    void trouble();
    void spoilAnAnswer();
    void rest(); // in the lobby, until game and server agree
    void goHome();
    bool inLobby() const;
    bool hasCards() const; // in a waiting room or a round
    void note(const std::string& step);
    [[noreturn]] void fail(const std::string& what);

    Player& player;
    const uint64_t seed;
    Random random;
    std::set<std::string> routes; // that the game has asked for so far
    std::deque<std::string> steps;
};
