// The other game that a city's page can hold: a loop of sixteen tiles. A roll costs cash; the token hops as far as the server
// says and wins what lies there. Three tiles hold a key each, and three keys open the city's key treasure.
#pragma once
#include "engine/widgets.h"
#include "game/city/city_animation.h"
#include "game/connection/goods.h"

class DiceBoardUI {
public:
    // The page's coordinates are the screen's while it shows. Windows open in the lobby.
    DiceBoardUI(Group& page, int city, Ref<Group> lobby, CityAnimation& pieces, std::function<void()> scrollDownCallback);
    ~DiceBoardUI();

    void playTreasureRewardAnimation(); // the keys and their chest, as the player holds them now
    void replaceCashObj();              // VIPs roll for less
    void disableRollBtn(bool enabled);
    void setLocked(bool locked);

private:
    void createDiceGameCircle();
    void createRollControls();
    void rollReleased();
    Task roll();
    Task throwDice();
    Task settleDice(int face);
    Task hop(int from, int steps);
    Task landOnKey(int tile);
    Task presentReward(int tile, Goods goods);
    Task openKeyTreasure(std::optional<Point> wonAt = {});
    void logRoll(const std::string& event, Record more = Record::object()) const;

    const int cityNumber;
    const Ref<Group> lobby;
    CityAnimation& cityAnimationObj;
    const std::function<void()> scrollDownCallback;
    bool locked = false;

    Ref<Group> cityGroup, rollControls, maskingGroup;
    std::array<Ref<Image>, rules::keyCount> keyObjects;
    Ref<Button> rollBtn;
    Ref<Image> rollBtnDisabled, cashImg;
    Ref<Shape> backDisableImg; // while a roll runs, nothing can be touched
    Scope scope;
};
