// What a round was worth to the player, read from the record that the server ends it with. The player holds all of it
// already: connection/round_end.h.
#pragma once
#include "base/record.h"

#include <string>
#include <vector>

struct Chest {
    enum Kind { token, cash, item, powerup, potion, unknown } kind = unknown;
    std::string name; // as the server calls it: "potion_red"
    int value = 0;    // before the stake's tier multiplies it
    int amount = 0;   // what the player gets
};

struct RoundResult {
    explicit RoundResult(Record reward);

    Record record;        // as it came
    int xp = 0, cash = 0; // for what was daubed
    int bingoXp = 0, bingoCash = 0, bingoTokens = 0;
    std::vector<std::string> places; // of the bingos that the player has won
    int shadowCards = 0;             // that won: an item each, or cash where nobody needs one
    int shadowItems = 0, shadowCash = 0;
    bool doubled = false;  // cash and tokens count twice, but for those in chests
    double multiplier = 1; // of the chests, by the stake's tier
    std::vector<Chest> chests;

    struct Before { // the round
        int level = 1, experience = 0, cities = 1;
        std::string puzzles;
    } before;

    bool isEmpty() const { // but for experience
        return cash + bingoCash + bingoTokens + shadowItems == 0 && chests.empty();
    }

    // The player after the round; null when the server didn't tell: then nothing changes.
    const Record& present() const { return field(record, "present"); }
};

// Where the player goes from here.
struct AfterRound {
    bool newCity = false; // on to the city that has just opened
    bool stay = false;    // or not: this one is to be completed first
};

// What the game counts by itself: rounds, today's tasks, the week's cards, badges.
void countRound(const RoundResult& result, int cards);
