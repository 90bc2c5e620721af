// One page of the lobby's cities: the city's picture with its game on it, or in grey behind a lock that tells when the city
// opens.
#pragma once
#include "game/city/city_build_ui.h"
#include "game/city/dice_board_ui.h"

// What all pages of a carousel share.
struct CitySurroundings {
    Ref<Group> lobby;
    CityAnimation& cityAnimationObj;
    std::function<void()> scrollDownCallback;
    CityBuildCallback cityBuildCallback;
};

class CityUI {
public:
    static inline bool diceBoard = false; // in place of build mode; no player gets it

    CityUI(Group& strip, float x, int city, const CitySurroundings& around); // x is the screen's left edge while it shows
    ~CityUI();
    CityUI(const CityUI&) = delete;

    void lockedCitiesToUnLocked() { look(false); }
    void unLockToLockedCities() { look(true); }

    // It has one of the two.
    std::unique_ptr<CityBuildUI> cityBuildClassObj;
    std::unique_ptr<DiceBoardUI> board;

private:
    void look(bool locked);
    void writeCondition();
    const int city;
    Ref<Group> mainCityGroup, lockedCityImg, condition;
    Ref<Image> cityImg;
};
