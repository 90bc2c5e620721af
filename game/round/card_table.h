// What the cards of a round and their cells share.
#pragma once
#include "base/clock.h"
#include "engine/picture.h"
#include "game/round/round_records.h"

class GameBoostDetails;
class Powerup;

// How the player's daubs look.
struct Dauber {
    Frame picture, plain; // the chosen style; the ink blot of daubs that come by themselves
    Color color;
};
Dauber chosenDauber();

struct CardTable {
    SharedDetails gameDetails;
    GameBoostDetails& _boost;
    Powerup& _powerUps;
    int cardCount = 0;
    bool _gameOver = false; // nothing is daubed or claimed any more
    Dauber dauber = chosenDauber();
    Picture whitePatch;   // under the words that fly up from a cell
    bool cheered = false; // "Bingo!" is being said, for all cards that win together

    bool eightCards() const { return cardCount == 8; }
    // "", "2" or "3": chests look more precious at a higher stake.
    std::string chestSuffix() const { return gameDetails->active > 1 ? std::to_string(gameDetails->active) : ""; }
};
