// The player's cities and their buildings. Cities count from 1 to 35, buildings from 1 to 5.
#pragma once
#include "game/state/given.h"
#include "game/state/outside.h"
#include "rules/cities.h"
#include "rules/collections.h"

class CityProgress {
public:
    explicit CityProgress(const Outside& outside);

    int getActiveCity() const; // where the player plays, and the first page of the lobby
    void setActiveCity(int city) { preferences.set("activeCity", city); }
    int getUnLockedCities() const { return unlocked; } // cities 1 to this one are open
    void setUnLockedCities(const Record& count = {});
    static const auto& getLockedCities() { return rules::lockedCities; }

    static constexpr int getCityCount() { return rules::cityCount; }
    static std::string_view getCityName(int city) { return rules::isCity(city) ? rules::cities[city - 1].name : ""; }
    static const std::array<int, rules::cityCount>& getlevelArr(); // the player's level that unlocks each city
    static int getMaxCollections(int city) { return rules::isCity(city) ? rules::cities[city - 1].collection : 0; }
    static rules::CollectionReward getRoomCompRewards(int city) { return rules::collectionReward(city); }
    // Styles that only a complete collection gives: style + 1 of the city with this number.
    static bool getDaubEconomy(int city) { return rules::collectionReward(city).daubStyle; }

    // An entry a city, null before the player has joined: 0, or the digits of the buildings in the order in which they
    // were built (132), or -1 when all stand and the treasure has been taken.
    Record& getCityBuildingData() { return buildings; }
    void setCityBuildingData(const Record& list);
    int getLockedBuildingCount(int city) const; // still to build
    int getLockedBuildingCount() const { return getLockedBuildingCount(getActiveCity()); }
    bool isBuilt(int city, int building) const;
    static bool stands(int entry, int building); // in such an entry
    int getCollectionCountArray(int city) const; // stars: how many buildings stand; -1 for a complete city
    int getAchievementsCompleted() const;        // complete cities

    // What a building takes and gives, from the remote file of buildings. Nothing when it has no such entry.
    std::optional<int> getBuildingReqsCash(int city, int building) const { return cost(costs.cash, city, building); }
    std::optional<int> getBuildingReqsCollection(int city, int building) const { return cost(costs.collections, city, building); }
    std::optional<int> getBuildingRewardsToken(int city, int building) const { return entry(rewards.token, city, building); }
    std::optional<int> getBuildingRewardsPowerUps(int city, int building) const {
        return entry(rewards.powerUps, city, building);
    }
    std::optional<int> getBuildingRewardsCash(int city, int building) const { return entry(rewards.cash, city, building); }
    void setBuildingReqs(const Record& requirements);
    void setBuildingRewards(const Record& buildingRewards);

    const std::vector<int>& getCityTreasureCount() const { return treasures; } // prizes for each complete city
    std::optional<int> getCityTreasureCount(int city) const;
    void setCityTreasureCount(const Record& list);

    // Where a building stands: on the city's picture, and on the screen when the picture is in its middle.
    static const auto& getBuildingAxises() { return rules::buildingPlaces; }
    Point getBuildingAxises(int building) const { return rules::buildingPlaces.at(building - 1) - corner; }

protected:
    void forgetAccount();

private:
    static std::optional<int> cost(const rules::BuildingTable& table, int city, int building);
    static std::optional<int> entry(const rules::BuildingTable& table, int city, int building);

    Preferences& preferences;
    Point corner; // of the screen on the picture
    int unlocked = 1;
    Record buildings;
    rules::BuildingCosts costs;
    rules::BuildingRewards rewards;
    std::vector<int> treasures;
};
