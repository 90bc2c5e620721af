// What card selection hands to a round: the cards, and all that the server said about them.
#pragma once
#include "base/record.h"
#include "rules/balls.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A card as the server deals it: column by column, each from top to bottom. Its number in the deal, from 0, is its id.
using CardNumbers = std::array<int, rules::cells>;
std::vector<CardNumbers> cardsFrom(const Record& list);

std::optional<int> ballFrom(const Record& ball); // its number; nothing when no such ball is in the cage

// The kinds of power-ups that the server offers to the meter. They count from 1, though the list's ids count from 0.
std::vector<int> poolFrom(const Record& list);

// The numbers that the server has chosen for a power-up, card by card. When there are none the cards choose by themselves.
using ChosenCells = std::vector<std::vector<int>>;
ChosenCells cellsFrom(const Record& list);

// One visit of card selection and the round that follows. All parts of a round share it, so each sees what another changed.
struct GameDetails {
    std::string gid;               // of the round; a push that names another one ends it
    int cost = 0;                  // of one Classic card in this room; once cards are bought: the tokens paid for them
    int active = 1;                // tier of the cards: 1 Classic, 2 Super, 3 Mega
    std::optional<int> playerSize; // players in the room, once the round has started
    std::optional<int> gift;       // what the city's entry in gifts becomes when the round begins
    bool isTour = false;           // a round of the daily tournament
    std::vector<int> soFar;        // balls called before the cards were dealt, the oldest first
    struct Rewards {
        std::vector<int> cash, chest; // numbers whose cells carry one; a number in both carries a chest
    };
    std::vector<Rewards> numberRewards; // of each card
    std::vector<int> powerUp;           // the meter's pool; replaced after every use of a power-up
    std::vector<int> shadowCard;        // ids of the cards that win an item
    bool daubTest = false;              // a test server's wish: every daub counts as a success

    void join(const Record& reply);  // what the room says
    void cards(const Record& reply); // what the dealt cards bring; without a gid the earlier one stays
    bool isShadow(int card) const;
    void useUp(size_t cards) const; // what of them was free: the player leaves a round that has begun
};
using SharedDetails = std::shared_ptr<GameDetails>;

// How the other players in the room see this one: sent with every purchase of cards.
Record otherInfo();
