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

private:
    server::Room& room();
    void look();
    void goOn();
    void chooseCards(const Ref<>& cards);
    void daub(server::Round& round, server::Seat& seat);
    int nextBuilding(); // that can be paid for; 0: none
    Ref<Text> cell(const server::Seat& seat, size_t card, int number) const;

    Random random;
    const Millis begun;
    const std::string wish; // so many cards
    bool inRound = false, inAd = false, curious;
    int bingos = 0;
    std::set<std::pair<size_t, int>> daubed; // card and number
};
