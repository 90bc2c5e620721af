// What the server charges and pays: all amounts that reach a balance from rounds, tasks, rewards and gifts stand here, or in
// rules/ when the game names them too, as it does what is sold for money (rules/products.h).
// The wheels deal what art/wheels.tsv names.
#pragma once
#include "rules/card_prices.h"
#include "rules/cities.h"
#include "rules/dice.h"
#include "rules/gifts.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>

namespace server::worth {

struct Prize {
    int tokens = 0, cash = 0, powerUps = 0;
};

constexpr int inRoundParts(int64_t cash) { // 350, 1400, 250000
    int64_t unit = 5;
    while (cash / unit >= 20) unit *= 10;
    return static_cast<int>((cash + unit / 2) / unit * unit);
}

// Cash that comes beside the rounds. The amounts are those of the first cities; where buildings cost more, it grows with them.
constexpr int gift(int cash, int newestCity) {
    constexpr int atFirst = 3000; // the first building of a city costs less there
    const int64_t price = rules::cities[static_cast<size_t>(newestCity - 1)].cash;
    return price <= atFirst ? cash : inRoundParts(cash * price / atFirst);
}

// ---- rounds, before the stake tier multiplies some of it. One pays what its city costs, so that every city can be completed.
// The tournament's rounds are London's.

constexpr int card(int city) { return rules::roomCost(city); }
// A bingo brings back two fifths of its card, and the first three of a round something more. That is the same in all cities, and
// grows only with cards that cost more than any city's Classic ones: else London's Mega cards would pay for themselves.
constexpr int bingoTokens(int city, int tier, int place, int players) {
    const int price = card(city) * tier, usual = card(rules::cityCount);
    const int first = place <= 3 ? 3 - place + players / 10 : 0;
    return std::max(1, (price * 2 + 2) / 5) + first * std::max(price, usual) / usual;
}

// A tenth of the first building in London, and ever smaller parts later, so that the last cities take longest. Where buildings
// hardly cost more than in the city before, a cell brings as much as there: bingos, chests and levels follow it, and never fall.
constexpr int cashCell(int city) {
    constexpr std::array<int, rules::cityCount> cells{50,   65,   65,   95,   95,   100,  125,  125,  125,  180,  180,  180,
                                                      280,  285,  290,  455,  460,  460,  660,  710,  800,  1050, 1700, 1900,
                                                      2850, 3300, 4250, 6000, 7500, 7500, 7500, 7500, 7500, 7500, 7500};
    return cells[static_cast<size_t>(city - 1)];
}
constexpr int bingoCash(int city) { return 2 * cashCell(city); }
constexpr int daubXp(int city) { return std::clamp(10 * (city - 12), 5, 100); } // levels get steep from there
constexpr int bingoXp(int city) { return 10 * daubXp(city); }

constexpr int chestCash(int city) { return 2 * cashCell(city); }
constexpr int chestTokens = 3, chestPowerUps = 3;
// Who has earned tokens and still holds them gets ever fewer: half as many at this number, and without a step anywhere.
constexpr double partFor(int earned, double half) { return 1 / (1 + earned / half * (earned / half)); }
constexpr double tokenChests(int earned) { return partFor(earned, 240); } // the part of the chests, as far as they may hold some
constexpr std::array chestTier{1.0, 1.5, 2.0};
// The tournament costs nothing, so its rounds bring all their tokens only to who needs them, and the others one at least.
// Chance, from 0 to 1, rounds them.
constexpr int tournamentTokens(int tokens, int earned, double chance) {
    return std::min(tokens, std::max(1, static_cast<int>(tokens * partFor(earned, 1000) + chance)));
}

// ---- what they lead to

constexpr Prize level(int newestCity) { return {.tokens = 5, .cash = 10 * cashCell(newestCity)}; }
constexpr Prize treasure(int draws, int cash) {
    return {.tokens = std::min(draws, 20 + draws / 5), .cash = cash, .powerUps = std::max(0, draws - 1)};
}

constexpr int tournamentPlaces = 10; // whoever stands behind them gets the same
constexpr Prize tournament(int rank, int newestCity) {
    constexpr std::array tokens{100, 50, 20};
    if (rank <= static_cast<int>(tokens.size())) return {.tokens = tokens[static_cast<size_t>(rank - 1)]};
    return {.cash = gift(rank <= tournamentPlaces ? 1000 : 200, newestCity)};
}

// ---- tasks and the week's chests

constexpr std::array<Prize, 3> tasks{
    {{.tokens = 2}, {.tokens = 5, .powerUps = 1}, {.tokens = 10, .powerUps = 2}}}; // by difficulty
constexpr Prize allTasks{.tokens = 10, .powerUps = 3};
constexpr std::array<Prize, 3> weekChests{
    {{.tokens = 20, .powerUps = 3}, {.tokens = 40, .powerUps = 5}, {.tokens = 100, .powerUps = 10}}}; // by size

// Power-ups stand in for the tokens that a player with plenty doesn't need.
constexpr Prize taskPrize(Prize prize, int earned) {
    constexpr int enough = 300, tokensForOne = 10;
    const int tokens = static_cast<int>(prize.tokens * partFor(std::max(0, earned - enough), 200) + 0.5);
    prize.powerUps += (prize.tokens - tokens + tokensForOne - 1) / tokensForOne;
    prize.tokens = tokens;
    return prize;
}

// ---- cities, beside the gifts of their buildings

// A fifth of what the buildings cost, and no less than the city before, in round parts: half of the draws show one each.
constexpr int treasureCash(int cost, int before, int draws) {
    const int parts = std::max(1, draws - (draws + 2) / 4 * 2), least = std::max(cost / 5, before);
    int step = 50 * parts;
    while (least / step >= 200) step *= 10;
    return (least + step - 1) / step * step;
}

// A tile of the dice board, but for the keys and the start. Cash buys any number of rolls, so tokens come only to who needs them.
// Power-ups are of one kind.
constexpr Prize tile(std::string_view value, int city, int cashPaid, int tokensEarned) {
    if (value == "token" || value == "gift") {
        const int tokens = (1 + (city - 1) / 5) * (value == "gift" ? 2 : 1);
        const Prize prize = taskPrize({.tokens = tokens}, tokensEarned);
        return prize.tokens ? Prize{.tokens = prize.tokens} : prize;
    }
    if (value == "cash") return {.cash = cashPaid};
    return {.powerUps = value == "treasure" ? 2 : 1};
}

// ---- gifts; those that the game names in advance stand in rules/gifts.h

constexpr Prize newcomer{.tokens = 50, .cash = 1000, .powerUps = 2}; // so many power-ups of each kind
constexpr int signInTokens = 200;
constexpr std::array signInPowerUps{5, 0, 0, 5, 0, 0, 4}; // by kind

constexpr int dailyCash(int newestCity) { return gift(rules::dailyCash, newestCity); }
// The wheel's amounts are painted on it. What would be small change isn't dealt.
constexpr int smallestSpin(int newestCity) { return gift(100, newestCity); }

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
constexpr Prize eventLevel(int level, int newestCity) { return {.tokens = 10 * level, .cash = gift(250 * level, newestCity)}; }

} // namespace server::worth
