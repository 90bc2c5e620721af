// The 35 cities: a row each, and what follows from it. Cities count from 1: cities[city - 1].
#pragma once
#include "base/geometry.h"

#include <algorithm>
#include <array>
#include <numeric>
#include <optional>
#include <string_view>

namespace rules {

inline constexpr int cityCount = 35, buildingCount = 5;

struct City {
    std::string_view name;
    int level;      // the player's, at which the city unlocks
    int collection; // items that complete its collection
    int treasure;   // prizes in the treasure for a complete city

    int cash;                               // the first building costs this, the others follow from it
    std::array<int, buildingCount> items;   // of the collection, that each building takes
    int tokens1, powerUps2, tokens3, cash4; // what buildings 1 to 4 give; building 5 gives what 4 does

    // Items that are of use there. A few buildings take one more than the collection has.
    constexpr int usefulItems() const { return std::max(collection, std::accumulate(items.begin(), items.end(), 0)); }
};

inline constexpr std::array<City, cityCount> cities{{
    // name        level coll treas    cash  items of buildings   gifts of buildings
    {"London", 1, 6, 5, 500, {1, 1, 1, 1, 1}, 2, 1, 3, 250},
    {"Miami", 2, 12, 8, 1300, {1, 2, 2, 2, 1}, 2, 1, 4, 375},
    {"Rio", 5, 12, 10, 1800, {1, 2, 2, 2, 1}, 2, 1, 4, 500},
    {"Berlin", 7, 12, 12, 4000, {1, 2, 3, 4, 1}, 3, 2, 5, 700},
    {"Paris", 11, 18, 15, 4300, {2, 4, 5, 6, 2}, 3, 2, 5, 875},
    {"Moscow", 13, 18, 18, 6000, {2, 4, 5, 6, 2}, 3, 2, 5, 900},
    {"Venice", 17, 18, 20, 9000, {2, 4, 5, 6, 2}, 4, 3, 6, 1250},
    {"Istanbul", 21, 24, 25, 10000, {2, 5, 6, 8, 2}, 4, 3, 6, 1500},
    {"Hongkong", 25, 24, 30, 11000, {2, 5, 6, 8, 2}, 4, 4, 6, 1750},
    {"Bangalore", 29, 24, 35, 20000, {2, 5, 6, 8, 2}, 5, 4, 7, 2000},
    {"Amsterdam", 33, 30, 40, 22000, {3, 6, 8, 11, 3}, 5, 5, 7, 2250},
    {"Prague", 37, 30, 45, 24000, {3, 6, 8, 11, 3}, 5, 5, 7, 2500},
    {"New York", 41, 30, 50, 40000, {3, 6, 8, 11, 3}, 6, 5, 8, 3000},
    {"Jamaica", 45, 36, 55, 44000, {4, 7, 9, 13, 4}, 6, 6, 8, 3750},
    {"Athens", 49, 36, 60, 48000, {4, 7, 9, 13, 4}, 6, 6, 10, 5000},
    {"Dublin", 53, 36, 65, 80000, {4, 7, 9, 13, 4}, 6, 6, 10, 6250},
    {"Rome", 57, 42, 70, 90000, {4, 8, 11, 15, 4}, 7, 7, 11, 7500},
    {"Mexico", 61, 42, 80, 96000, {4, 8, 11, 15, 4}, 7, 7, 11, 8500},
    {"Singapore", 65, 42, 90, 150000, {4, 8, 11, 15, 4}, 8, 7, 12, 12500},
    {"Toronto", 69, 48, 100, 170000, {5, 10, 12, 17, 5}, 8, 8, 12, 13000},
    {"Los Angeles", 72, 48, 110, 200000, {5, 10, 12, 17, 5}, 9, 8, 13, 13750},
    {"Dubai", 75, 48, 120, 300000, {5, 10, 12, 17, 5}, 9, 8, 13, 125000},
    {"Cairo", 78, 54, 130, 500000, {5, 11, 14, 19, 5}, 10, 8, 15, 30000},
    {"Bangkok", 81, 54, 140, 600000, {5, 11, 14, 19, 5}, 10, 10, 15, 35000},
    {"Madrid", 84, 54, 150, 1000000, {5, 11, 14, 19, 5}, 12, 10, 18, 50000},
    {"Sydney", 87, 60, 160, 1200000, {6, 12, 15, 21, 6}, 12, 10, 18, 55000},
    {"Seoul", 90, 60, 180, 1600000, {6, 12, 15, 21, 6}, 14, 15, 21, 57500},
    {"Milan", 93, 60, 200, 2500000, {6, 12, 15, 21, 6}, 16, 15, 24, 100000},
    {"Vienna", 96, 66, 220, 3600000, {7, 13, 17, 23, 7}, 18, 15, 27, 112500},
    {"Tokyo", 99, 66, 250, 4000000, {7, 13, 17, 23, 7}, 20, 20, 30, 125000},
    {"Chiang mai", 102, 66, 260, 4001000, {7, 13, 17, 23, 7}, 20, 20, 31, 125000},
    {"Jakarta", 105, 66, 270, 4002000, {7, 13, 17, 23, 7}, 21, 20, 31, 125000},
    {"Guilin", 108, 66, 280, 4003000, {7, 13, 17, 23, 7}, 21, 20, 32, 125000},
    {"Abu dhabi", 111, 66, 290, 4004000, {7, 13, 17, 23, 7}, 22, 20, 32, 125000},
    {"Krakow", 115, 66, 300, 4005000, {7, 13, 17, 23, 7}, 22, 20, 33, 125000},
}};

inline constexpr std::array lockedCities{5, 6, 7, 8, 10}; // the same for every player

constexpr bool isCity(int number) { return number >= 1 && number <= cityCount; }
constexpr bool isBuilding(int number) { return number >= 1 && number <= buildingCount; }

// A value for every building: table[building - 1][city - 1].
template <class T> using PerBuilding = std::array<std::array<T, cityCount>, buildingCount>;
using BuildingTable = PerBuilding<std::optional<int>>; // a building may lack a cost or a gift

constexpr BuildingTable buildingTable(std::optional<int> (*value)(const City&, int building)) {
    BuildingTable table;
    for (int building = 1; building <= buildingCount; ++building)
        for (int city = 1; city <= cityCount; ++city) table[building - 1][city - 1] = value(cities[city - 1], building);
    return table;
}

// What holds while there is no remote file of buildings.
struct BuildingCosts {
    BuildingTable cash = buildingTable([](const City& city, int building) {
        constexpr std::array halves{2, 4, 5, 7, 2};
        return std::optional(city.cash / 2 * halves[building - 1]);
    });
    BuildingTable collections =
        buildingTable([](const City& city, int building) { return std::optional(city.items[building - 1]); });
};
struct BuildingRewards {
    BuildingTable token = buildingTable([](const City& city, int building) {
        return building == 1 ? std::optional(city.tokens1) : building == 3 ? std::optional(city.tokens3) : std::nullopt;
    });
    BuildingTable powerUps = buildingTable(
        [](const City& city, int building) { return building == 2 ? std::optional(city.powerUps2) : std::nullopt; });
    BuildingTable cash =
        buildingTable([](const City& city, int building) { return building >= 4 ? std::optional(city.cash4) : std::nullopt; });
};

// The places of the five buildings on a city's picture of 2670 x 1502. They are the same in every city.
inline constexpr Point pictureSize{2670, 1502};
inline constexpr std::array<Point, buildingCount> buildingPlaces{
    {{1853.5f, 543}, {1519, 1101.5f}, {1147, 460.5f}, {995.5f, 1022.5f}, {726.5f, 677.5f}}};

} // namespace rules
