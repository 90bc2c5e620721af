// One page of the lobby's cities: the city's picture, in grey behind a lock until the player's level opens the city.
#pragma once
#include "engine/display.h"

class CityUI {
public:
    CityUI(Group& strip, float x, int city); // x is the page's left edge
    ~CityUI();
    CityUI(const CityUI&) = delete;

    void lockedCitiesToUnLocked() { look(false); }
    void unLockToLockedCities() { look(true); }

private:
    void look(bool locked);
    Ref<Group> mainCityGroup, lock;
    Ref<Image> cityImg;
};
