/*
 * Answers questions about cities from one number per city, whose digits name the buildings that
 * stand, and from tables of costs, rewards and treasures. The setters of lists and tables replace
 * what is held only when the record has a usable form. The getters turn city and building numbers,
 * which count from 1, into indices. The stars counted by getCollectionCountArray() also decide how
 * many buildings are left to build.
 */
#include "game/state/cities.h"

#include <cmath>

using tables::BuildingTable;

namespace {
// Rows of buildings, entries of cities. Without a list the table stays empty.
BuildingTable tableFrom(const Record& rows) {
    BuildingTable table;
    if (!rows.is_array()) return table;
    // The smaller size bounds both loops, so surplus rows and entries are dropped. A negative
    // value, or one that wholeFrom() refuses, leaves its place empty.
    for (size_t building = 0; building < std::min(rows.size(), table.size()); ++building) {
        const Record& row = rows[building];
        for (size_t city = 0; row.is_array() && city < std::min(row.size(), table[building].size()); ++city)
            if (const auto value = wholeFrom(row[city]); value && *value >= 0) table[building][city] = value;
    }
    return table;
}

// Counts decimal digits, one for each building: 132 gives 3. For 0 and below the loop never runs
// and the count is 0.
int digits(int number) {
    int count = 0;
    for (; number > 0; number /= 10) ++count;
    return count;
}
} // namespace

Cities::Cities(const Outside& outside)
    : preferences(outside.preferences), corner{std::abs(tables::pictureSize.x / 2 - outside.screen.width / 2),
                                               std::abs(tables::pictureSize.y / 2 - outside.screen.height / 2)} {
    // The built-in prizes hold until setCityTreasureCount() brings others.
    for (const auto& city : tables::cities) treasures.push_back(city.treasure);
}

int Cities::getActiveCity() const {
    const int city = asWhole(preferences.get("activeCity"), 1);
    // A stored number that is no city falls back to the first one, so callers can use the result
    // as an index after taking 1 off.
    return tables::isCity(city) ? city : 1;
}

void Cities::setUnLockedCities(const Record& count) { unlocked = std::clamp(asWhole(count, 1), 1, tables::cityCount); }

const std::array<int, tables::cityCount>& Cities::getlevelArr() {
    // Built at compile time and static, so the returned reference stays valid.
    static constexpr auto levels = [] {
        std::array<int, tables::cityCount> list{};
        for (size_t i = 0; i < list.size(); ++i) list[i] = tables::cities[i].level;
        return list;
    }();
    return levels;
}

void Cities::setCityBuildingData(const Record& list) {
    if (Record counts = countsFrom(list); !counts.is_null()) buildings = std::move(counts);
}

int Cities::getLockedBuildingCount(int city) const {
    const int built = getCollectionCountArray(city);
    // A complete city counts as -1 and has nothing left. Otherwise the stars are taken from the
    // total, and never below 0.
    return built < 0 ? 0 : std::max(0, tables::buildingCount - built);
}

bool Cities::stands(int entry, int building) {
    // Looks at the digits from the last one: for 132 it tries 2, 3, then 1. A negative entry skips
    // the loop and holds every building, while 0 holds none.
    for (int digits = entry; digits > 0; digits /= 10)
        if (digits % 10 == building) return true;
    return entry < 0;
}

bool Cities::isBuilt(int city, int building) const {
    const bool known = buildings.is_array() && city >= 1 && city <= static_cast<int>(buildings.size());
    return known && stands(asWhole(buildings[city - 1]), building);
}

int Cities::getCollectionCountArray(int city) const {
    if (city < 1 || !buildings.is_array() || buildings.size() < static_cast<size_t>(city)) return 0;
    const int built = asWhole(buildings[city - 1]);
    // A negative entry is passed on as it is, because callers tell a complete city by its sign.
    return built < 0 ? built : digits(built);
}

int Cities::getAchievementsCompleted() const {
    return static_cast<int>(
        std::count_if(buildings.begin(), buildings.end(), [](const Record& city) { return asWhole(city) < 0; }));
}

std::optional<int> Cities::entry(const BuildingTable& table, int city, int building) {
    if (!tables::isCity(city) || !tables::isBuilding(building)) return {};
    // Rows are buildings and columns are cities, so the order is the reverse of the parameters.
    return table[building - 1][city - 1];
}

std::optional<int> Cities::cost(const BuildingTable& table, int city, int building) {
    constexpr int beyondTheTable = 5;
    const bool outside = city < 0 || city > tables::cityCount || building < 0 || building > tables::buildingCount;
    return outside ? beyondTheTable : entry(table, city, building);
}

// A record without any table is no answer, and the built-in values stay.
void Cities::setBuildingReqs(const Record& requirements) {
    const Record &cash = field(requirements, "cash"), &collections = field(requirements, "collections");
    // Both tables are needed. With only one of them the costs stay as they were.
    if (cash.is_array() && collections.is_array()) costs = {tableFrom(cash), tableFrom(collections)};
}

void Cities::setBuildingRewards(const Record& record) {
    const Record &token = field(record, "token"), &powerUps = field(record, "powerUps"), &cash = field(record, "cash");
    // One table is enough here, but all three are replaced, so those missing from the record
    // become empty.
    if (token.is_array() || powerUps.is_array() || cash.is_array())
        rewards = {tableFrom(token), tableFrom(powerUps), tableFrom(cash)};
}

std::optional<int> Cities::getCityTreasureCount(int city) const {
    if (city < 1 || treasures.size() < static_cast<size_t>(city)) return {};
    return treasures[city - 1];
}

void Cities::setCityTreasureCount(const Record& list) {
    if (auto counts = numbersFrom(list); !counts.empty()) treasures = std::move(counts);
}
