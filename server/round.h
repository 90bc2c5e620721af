// One round of bingo as the server judges it: the deal, the balls, every daub and every claim. It knows no sockets.
#pragma once
#include "base/random.h"
#include "base/record.h"
#include "rules/balls.h"
#include "rules/power_ups.h"

#include <algorithm>
#include <array>
#include <limits>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace server {

using rules::balls, rules::cells, rules::freeCell;
constexpr int roundBingos = 10, roundPlayers = 10; // at least

struct Card {
    std::array<int, cells> numbers{}; // five a column from top to bottom; the free cell has one too
    std::array<bool, cells> marked{};
    std::set<int> cash, chests; // numbers of the cells that carry one
    bool shadow = false;        // wins an item with its bingo, and cash where nobody needs one
    bool claimed = false;       // one claim a card, good or bad
    bool starCalled = false;    // an instant win's number was called and daubed: the card is won

    bool hasBingo() const;       // by a star, or with a row, a column, a diagonal or the four corners
    int place(int number) const; // -1 when it isn't on the card, or under the free cell
    bool isMarked(int number) const;
};

// The numbers on which a power-up acts, for each card of a player.
using CellsByCard = std::vector<std::vector<int>>;

// What a player's power-ups still allow on one card.
struct Allowance {
    std::set<int> early;     // numbers that they daub, called or not
    int wild = 0;            // so many more, of the player's choice
    std::set<int> stars;     // numbers that win the card once they are called
    int chest = 0, cash = 0; // cells that a power-up turned into one
};

struct Seat {                                 // a player in the round
    std::string uid, name;                    // the second as other players read it
    Record otherInfo = Record::object();      // how they see him
    int bot = 0;                              // the number of a simulated player; 0 for people
    int tier = 1;                             // the stake, 1 to 3
    int cost = 0;                             // what the cards cost
    enum Gift { none, newCity, vip, bought }; // why they cost nothing
    Gift gift = none;
    std::vector<Card> cards;
    std::vector<Allowance> allowed;

    std::vector<int> places; // of the bingos won
    int cashDaubed = 0, daubs = 0, bingoCash = 0, bingoTokens = 0, shadowCards = 0;
    std::vector<std::string> chests;
    int chestTurn = 0; // of the kinds that chests hold: it goes on where the player's last round stopped
    bool lacksPowerUps = false;
    double tokenChests = 1; // the part of them that holds tokens
    bool beginner = false;  // the simulated players hold back
    int puzzlePieces = 0;
    std::set<size_t> puzzleCards;
    bool doubleXp = false, doublePayOut = false;
    int powerUpsUsed = 0;
    int idlePowerUp = 0;                          // the last one that was paid for, as long as nothing has come of it
    int meter = 0, fullMeter = rules::usualMeter; // daubed since the last power-up, and how many the next one takes
    bool charged() const { return meter >= fullMeter; }
    bool canWin() const { return !std::ranges::all_of(cards, &Card::claimed); }
    double leavesIn = std::numeric_limits<double>::infinity(); // seconds, once there is nothing left for him to win
};

class Round {
public:
    Round(std::string gid, int city, bool tournament, Random& random);

    static Card deal(Random& random);
    static std::vector<Card> dealCards(int count, int tier, bool tournament, Random& random); // see rules::shadowCards

    Seat& join(Seat seat);
    Seat* seat(const std::string& uid);
    void leave(const std::string& uid);

    void hideOrder();                               // mixes the balls anew: nobody can work them out from his cards
    int callBall();                                 // 0 when all have been called
    void callNext(const std::vector<int>& numbers); // for tests: they come first, the others by chance
    bool called(int number) const { return number >= 1 && number <= balls && calledAt[static_cast<size_t>(number)]; }
    const std::vector<int>& soFar() const { return order; }

    struct Daub {
        int card = 0, number = 0;
        bool puzzle = false;
        int force = 0; // 1 chest, 2 cash, put there by a power-up
    };
    struct DaubAnswer {
        bool good = false, bingo = false;
        int coin = 0, xp = 0;
    };
    static constexpr int mostPieces = 3; // of the puzzle, that a player finds
    DaubAnswer daub(Seat& seat, const Daub& daub, const std::string& event);
    bool claim(Seat& seat, int card);
    // Which numbers a power-up daubs, or marks with a star: a player would name those that win. Nothing for the other kinds.
    // Numbers under a puzzle piece are left out; a star goes there when no other is still to come.
    CellsByCard cellsFor(const Seat& seat, int kind, const std::set<int>& pieces, Random& random) const;
    void usePowerUp(Seat& seat, int kind, const CellsByCard& cells = {}); // 1 to 10

    int left() const { return std::max(0, bingos - static_cast<int>(ranking.size())); }
    // For this player: a newcomer plays on until his first bingo when those of the others are gone.
    int left(const Seat& seat) const { return std::max(left(), seat.beginner && seat.places.empty() && seat.canWin() ? 1 : 0); }
    bool over(const Seat& seat) const { return left(seat) == 0 || !seat.canWin() || order.size() == balls; }
    bool isWatched() const; // by a person
    bool isPlayed() const;  // by a person for whom it isn't over
    struct Rank {
        int place;
        std::string name;
        Record otherInfo;
        int bot;
    };
    const std::vector<Rank>& ranks() const { return ranking; }

    const std::string gid;
    const int city;
    const bool tournament;
    std::map<std::string, Seat> seats;

private:
    // The first of a round holds an item, the second power-ups for who lacks them, and the others cash or tokens, these the
    // more seldom the more the player has. Every fourth holds the event's potion, every second for a single card, which seldom
    // brings more than one chest.
    std::string nextChest(Seat& seat, const std::string& event) const;

    void count(const Seat& seat);

    int playing = 0, quarters = 0; // players who count, and of a bingo what they bring
    int players = roundPlayers, bingos = roundBingos;
    std::vector<int> bag, order;
    std::array<bool, balls + 1> calledAt{};
    std::vector<Rank> ranking;
};

} // namespace server
