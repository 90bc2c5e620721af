/*
 * Keeps the player's progress through the cities and works out what stands, what is left and what
 * a building costs or gives. Progress is one number per city: its digits are buildings in the
 * order they were built, and a negative number marks a complete city. Records come in through
 * setters that ignore unusable lists, and lookups outside a list or table have a fixed answer. A
 * change of account clears the progress and the unlocked count, but leaves costs, rewards and
 * treasures.
 */
#include "game/state/city_progress.h"

#include <cmath>

using rules::BuildingTable;

namespace {
// Rows of buildings, entries of cities. Without a list the table stays empty.
BuildingTable tableFrom(const Record& rows) {
    // Starts with all places empty, so a place that is never filled reads as "no such entry" and
    // not as 0.
    BuildingTable table;
    if (!rows.is_array()) return table;
    for (size_t building = 0; building < std::min(rows.size(), table.size()); ++building) {
        const Record& row = rows[building];
        for (size_t city = 0; row.is_array() && city < std::min(row.size(), table[building].size()); ++city)
            if (const auto value = wholeFrom(row[city]); value && *value >= 0) table[building][city] = value;
    }
    return table;
}

int digits(int number) {
    int count = 0;
    for (; number > 0; number /= 10) ++count;
    return count;
}
} // namespace

// The corner is half the difference between picture and screen. With a picture 2000 wide and a
// screen 1200 wide it is 400, which getBuildingAxises() takes off a place on the picture.
CityProgress::CityProgress(const Outside& outside)
    : preferences(outside.preferences), corner{std::abs(rules::pictureSize.x / 2 - outside.screen.width / 2),
                                               std::abs(rules::pictureSize.y / 2 - outside.screen.height / 2)} {
    for (const auto& city : rules::cities) treasures.push_back(city.treasure);
}

int CityProgress::getActiveCity() const {
    const int city = asWhole(preferences.get("activeCity"), 1);
    return rules::isCity(city) ? city : 1;
}

// Clamped so that city 1 is open whatever arrives, and no city beyond the last one is.
void CityProgress::setUnLockedCities(const Record& count) { unlocked = std::clamp(asWhole(count, 1), 1, rules::cityCount); }

const std::array<int, rules::cityCount>& CityProgress::getlevelArr() {
    static constexpr auto levels = [] {
        std::array<int, rules::cityCount> list{};
        for (size_t i = 0; i < list.size(); ++i) list[i] = rules::cities[i].level;
        return list;
    }();
    return levels;
}

void CityProgress::setCityBuildingData(const Record& list) {
    // The list is checked before it is moved in. When countsFrom() gives null, the former progress
    // stays.
    if (Record counts = countsFrom(list); !counts.is_null()) buildings = std::move(counts);
}

int CityProgress::getLockedBuildingCount(int city) const {
    // For an entry of 132 three stand, so 2 of 5 are left. A city without an entry counts 0 and
    // has all 5 left.
    const int built = getCollectionCountArray(city);
    return built < 0 ? 0 : std::max(0, rules::buildingCount - built);
}

bool CityProgress::stands(int entry, int building) {
    for (int digits = entry; digits > 0; digits /= 10)
        if (digits % 10 == building) return true;
    // Reached when no digit matched: only a complete city, which has no digits to search, still
    // holds the building.
    return entry < 0;
}

bool CityProgress::isBuilt(int city, int building) const {
    // The bounds are checked first, since && stops before the list is read at city - 1.
    const bool known = buildings.is_array() && city >= 1 && city <= static_cast<int>(buildings.size());
    return known && stands(asWhole(buildings[city - 1]), building);
}

int CityProgress::getCollectionCountArray(int city) const {
    if (city < 1 || !buildings.is_array() || buildings.size() < static_cast<size_t>(city)) return 0;
    const int built = asWhole(buildings[city - 1]);
    return built < 0 ? built : digits(built);
}

int CityProgress::getAchievementsCompleted() const {
    // Only entries below 0 count. A city with all five digits, such as 13254, is not complete
    // until its treasure has been taken.
    return static_cast<int>(
        std::count_if(buildings.begin(), buildings.end(), [](const Record& city) { return asWhole(city) < 0; }));
}

std::optional<int> CityProgress::entry(const BuildingTable& table, int city, int building) {
    if (!rules::isCity(city) || !rules::isBuilding(building)) return {};
    return table[building - 1][city - 1];
}

std::optional<int> CityProgress::cost(const BuildingTable& table, int city, int building) {
    constexpr int beyondTheTable = 5;
    // Numbers past either end cost 5. A 0 is not past the end and goes on to entry(), which checks
    // it with isCity() and isBuilding().
    const bool outside = city < 0 || city > rules::cityCount || building < 0 || building > rules::buildingCount;
    return outside ? beyondTheTable : entry(table, city, building);
}

// A record without any table is no answer, and the built-in values stay.
void CityProgress::setBuildingReqs(const Record& requirements) {
    const Record &cash = field(requirements, "cash"), &collections = field(requirements, "collections");
    if (cash.is_array() && collections.is_array()) costs = {tableFrom(cash), tableFrom(collections)};
}

void CityProgress::setBuildingRewards(const Record& record) {
    const Record &token = field(record, "token"), &powerUps = field(record, "powerUps"), &cash = field(record, "cash");
    if (token.is_array() || powerUps.is_array() || cash.is_array())
        rewards = {tableFrom(token), tableFrom(powerUps), tableFrom(cash)};
}

std::optional<int> CityProgress::getCityTreasureCount(int city) const {
    // The list from outside may be shorter than the number of cities, so its own size is the
    // limit.
    if (city < 1 || treasures.size() < static_cast<size_t>(city)) return {};
    return treasures[city - 1];
}

void CityProgress::setCityTreasureCount(const Record& list) {
    // An empty list is ignored, which keeps the prizes already held.
    if (auto counts = numbersFrom(list); !counts.empty()) treasures = std::move(counts);
}
