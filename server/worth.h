// What the server charges and pays: all amounts that reach a balance from rounds, tasks, rewards and gifts stand here, or in
// the tables that game and server share. What is sold for money stands there too (products.h).
// The wheels deal what art/wheels.tsv names.
#pragma once
#include "game/state/tables/card_prices.h"
#include "game/state/tables/cities.h"
#include "game/state/tables/dice.h"

#include <algorithm>
#include <array>
#include <string_view>

namespace server::worth {

struct Prize {
    int tokens = 0, cash = 0, powerUps = 0;
};

// ---- rounds, before the stake tier multiplies some of it. One pays what its city costs, so that every city can be completed.
// The tournament's rounds are London's.

constexpr int card(int city) { return tables::roomCost(city); }
// A bingo brings back two fifths of its card, and the first three of a round something more.
constexpr int bingoTokens(int city, int place, int players) {
    return std::max(1, (card(city) * 2 + 2) / 5) + (place <= 3 ? 3 - place + players / 10 : 0);
}

constexpr int cashCell(int city) { // a tenth of the first building in London, and ever smaller parts later
    const int parts = 10 * city;
    return (tables::cities[static_cast<size_t>(city - 1)].cash + parts / 2) / parts;
}
constexpr int bingoCash(int city) { return 2 * cashCell(city); }
constexpr int daubXp(int city) { return std::clamp(10 * (city - 12), 5, 100); } // levels get steep from there
constexpr int bingoXp(int city) { return 10 * daubXp(city); }

constexpr int chestCash(int city) { return 2 * cashCell(city); }
constexpr int chestTokens = 2, chestPowerUps = 3;
constexpr int fewPowerUps = 10; // who begins a round with less finds some in its chests
// Tokens come ever more seldom: in every chest for who begins with less than a hundred, with 300 in one of seven.
constexpr int tokenChestEvery(int held) { return held < 100 ? 1 : 1 + held / 50; }
constexpr std::array chestTier{1.0, 1.5, 2.0};

// ---- what they lead to

constexpr Prize level(int newestCity) { return {.tokens = 5, .cash = 10 * cashCell(newestCity)}; }
constexpr Prize treasure(int draws, int cash) { return {.tokens = draws, .cash = cash, .powerUps = std::max(0, draws - 1)}; }

constexpr int tournamentPlaces = 10; // whoever stands behind them gets the same
constexpr Prize tournament(int rank) {
    constexpr std::array tokens{100, 50, 20};
    if (rank <= static_cast<int>(tokens.size())) return {.tokens = tokens[static_cast<size_t>(rank - 1)]};
    return {.cash = rank <= tournamentPlaces ? 1000 : 200};
}

// ---- tasks and the week's chests

constexpr std::array<Prize, 3> tasks{
    {{.tokens = 2}, {.tokens = 5, .powerUps = 1}, {.tokens = 10, .powerUps = 2}}}; // by difficulty
constexpr Prize allTasks{.tokens = 10, .powerUps = 3};
constexpr std::array<Prize, 3> weekChests{
    {{.tokens = 20, .powerUps = 3}, {.tokens = 40, .powerUps = 5}, {.tokens = 100, .powerUps = 10}}}; // by size

// ---- cities, beside the gifts of their buildings

// A fifth of what the buildings cost, in round parts: half of the draws show one each.
constexpr int treasureCash(int cost, int draws) {
    const int parts = std::max(1, draws - (draws + 2) / 4 * 2), part = cost / 5 / parts;
    int unit = 5; // 350, 1350, 250000
    while (part / unit >= 20) unit *= 10;
    return (part + unit / 2) / unit * unit * parts;
}

// A tile of the dice board, but for the keys and the start. Its power-ups are of one kind.
constexpr Prize tile(std::string_view value, int city) {
    const int tokens = 1 + (city - 1) / 5;
    if (value == "token") return {.tokens = tokens};
    if (value == "gift") return {.tokens = 2 * tokens};
    if (value == "cash") return {.cash = tables::rollCost(city, false)};
    return {.powerUps = value == "treasure" ? 2 : 1};
}

// ---- gifts; those that the game names in advance stand in tables/gifts.h

constexpr Prize newcomer{.tokens = 50, .cash = 1000, .powerUps = 2}; // so many power-ups of each kind
constexpr int signInTokens = 200;
constexpr std::array signInPowerUps{5, 0, 0, 5, 0, 0, 4}; // by kind

// ---- event games, beside the puzzles' pictures

// A pair of potions always brews the same. Boosts last their amount in minutes.
struct Recipe {
    std::string_view potions, reward;
    int amount;
};
constexpr Recipe recipes[]{
    {"11", "cash", 100},     {"12", "singleDaub", 2}, {"13", "token", 3},       {"14", "money", 2},
    {"15", "doubleDaub", 2}, {"22", "treasure", 2},   {"23", "daub_alert", 10}, {"24", "superCharger", 1},
    {"25", "double_xp", 10}, {"33", "wildDaub", 1},   {"34", "auto_bingo", 10}, {"35", "tripleDaubs", 2},
    {"44", "instantWin", 1}, {"45", "auto_daub", 10}, {"55", "token", 10},
};
constexpr Prize eventLevel(int level) { return {.tokens = 10 * level, .cash = 250 * level}; }

} // namespace server::worth
