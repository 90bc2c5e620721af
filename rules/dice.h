// The dice board: its loop of tiles, the same in every city, and what a roll costs.
#pragma once
#include "base/geometry.h"

#include <array>
#include <string_view>

namespace rules {

struct Tile {
    std::string_view value; // what it stands for; the server says what a landing pays
    Point place;            // from the middle of the screen
    int keyNumber = 0;      // 1 to 3 where a key lies
};

// Tiles count from 1: tiles[id - 1].
inline constexpr int tileCount = 16, keyCount = 3;
inline constexpr std::array<Tile, tileCount> tiles{{
    {"home", {0, 275}},
    {"token", {-125, 223}},
    {"cash", {-215, 173}},
    {"powerUps", {-303, 116}},
    {"key1", {-373, 36}, 1},
    {"powerUps", {-291, -24}},
    {"gift", {-206, -76}},
    {"token", {-118, -131}},
    {"key2", {-3, -184}, 2},
    {"powerUps", {117, -129}},
    {"treasure", {207, -74}},
    {"token", {292, -24}},
    {"key3", {372, 36}, 3},
    {"token", {297, 116}},
    {"cash", {209, 166}},
    {"gift", {117, 218}},
}};
constexpr int tileAfter(int tile, int steps) { return (tile - 1 + steps) % tileCount + 1; }

// A city's keys are a bit each; one more than all of them says that their treasure is collected.
constexpr int keyBit(int key) { return 1 << (key - 1); }
inline constexpr int allKeys = 7, keysCollected = 8;

// Later cities cost what the last of these does, and their treasure holds no looks.
inline constexpr int boardCities = 30;
// On the boards of all cities: else London's would sell its prizes for next to nothing to who has come far.
constexpr int rollCost(int newestCity, bool vip) { return (200 + 100 * std::min(newestCity, boardCities)) / (vip ? 2 : 1); }

} // namespace rules
