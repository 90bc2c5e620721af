// How far a city is built, and what the player lacks for its next buildings. Buildings count from 1 to 5.
#pragma once
#include "base/record.h"

#include <string_view>

class BuildState {
public:
    static constexpr int CLAIMED = -1;

    // The digits of the buildings that stand; below 0 all of them do.
    explicit BuildState(int value = 0) : value(value) {}
    static BuildState of(int city); // as the player's state has it
    void storeFor(int city) const;

    bool built(int building) const;
    int stars() const;
    bool claimed() const { return value == CLAIMED; }
    bool awaitsClaim() const; // all five stand, and the treasure is still there

private:
    int value;
};

// What is ordered counts for the day's tasks once it stands, also when the answer got lost and only the next entry tells so.
void orderBuilding(int city, int building);
void countOrderedBuildings();

struct BuildingCost {
    BuildingCost(int city, int building); // held against what the player has now
    int cash, items;
    bool lacksCash, lacksItems;
    bool affordable; // never without an item, even where none is asked for

    std::string_view offer() const; // the placement that sells what is lacking; empty: none
};

Record cityEventParams(int city); // what the events of building tell about the player: without rewards that are yet to be shown
