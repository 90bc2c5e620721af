// A sensible newcomer, who plays as the game gets: plays round after round with one or two cards, daubs well, builds what
// can be paid for, collects what is given, and closes what is to be bought. The same seed plays the same way.
//
//   Beginner player(7);
//   player.play(1h);
//   EXPECT_GT(player.rounds.size(), 0);
//
// What the time was like is counted by the way. tools/first-hours tells it of many seeds.
#pragma once
#include "tests/support/player.h"

#include <set>

class Beginner : public Player {
public:
    explicit Beginner(uint64_t seed);
    void play(Millis time);

    std::vector<int> rounds; // the bingos of each
    std::vector<Millis> ads; // when each came that nobody had asked for, since the start
    int offers() const;      // windows that want to sell something, or to show a video
    int buildings();

protected:
    virtual server::Room& room(); // where the player waits or plays
    virtual void look();          // what has come or gone since the last look
    virtual void goOn();          // between the rounds
    server::Seat* seat();         // in the running round; null: there is none
    int nextBuilding();           // that can be paid for; 0: none

    Random random;
    bool inRound = false;

private:
    void chooseCards(const Ref<>& cards);
    void daub(server::Round& round, server::Seat& seat);
    void turnPage(); // to the other cards
    Ref<Text> cell(const server::Seat& seat, size_t card, int number) const;

    const Millis begun;
    const std::string wish; // so many cards
    bool inAd = false, curious;
    int bingos = 0;
    std::set<std::pair<size_t, int>> daubed; // card and number
};
