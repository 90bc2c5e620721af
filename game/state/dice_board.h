// The dice board of a city. No screen opens it now; the profile still shows its keys.
#pragma once
#include "game/state/given.h"
#include "game/state/outside.h"
#include "rules/cities.h"

#include <set>

// Holds two kinds of state: the player's tile in each city and the number of dice played go to
// preferences and outlast a run, while keys, collected rewards, circles and the dice's face last
// only as long as the object.
class DiceBoard {
public:
    explicit DiceBoard(const Outside& outside) : preferences(outside.preferences) {}

    Record& getCitiesKeyValues() { return keyValues; } // a set of three bits a city
    // Takes a list or its JSON text. Anything else leaves the old values; an empty list is still a
    // list and replaces them.
    void setCitiesKeyValues(const Record& list) {
        if (Record values = countsFrom(list); !values.is_null()) keyValues = std::move(values);
    }
    // Cities count from 1 and the array from 0. The check keeps a foreign number from reaching
    // past the array; it reads as 0 keys.
    int getCitiesTreaserKey(int city) const { return rules::isCity(city) ? keys[city - 1] : 0; }
    void setCitiesTreaserKey(int city) { // one more
        if (rules::isCity(city)) ++keys[city - 1];
    }
    bool getCollectKeyReward(int city) const { return collected.contains(city); }
    void setCollectKeyReward(int city) { collected.insert(city); }

    // A city without a stored position starts on tile 1.
    int getPlayerObjPosition(int city) const { return asWhole(preferences.get(position(city)), 1); }
    void setPlayerObjPosition(int city, int tile) { preferences.set(position(city), tile); }
    const std::vector<Point>& getDiceCirclePositions() const { return circles; }
    void setDiceCirclePositions(std::vector<Point> places) { circles = std::move(places); }
    int getPreviousAnimationValue() const { return face; } // of the dice, as it fell last
    void setPreviousAnimationValue(int value) { face = value; }
    int getDicePlayed() const { return asWhole(preferences.get("dice_played")); }
    void setDicePlayed() { preferences.set("dice_played", getDicePlayed() + 1); }

protected:
    void forgetAccount();

private:
    static std::string position(int city) { return "currentPos" + std::to_string(city); }

    Preferences& preferences;
    Record keyValues;
    std::array<int, rules::cityCount> keys{};
    std::set<int> collected;
    std::vector<Point> circles;
    int face = 1;
};
