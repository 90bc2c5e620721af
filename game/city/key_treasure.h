// The chest that the dice board's three keys open. It shows the keys that the player holds; with all three it can be collected,
// and gives an avatar and a frame.
#pragma once
#include "engine/widgets.h"
#include "game/kit/popup.h"
#include "game/top_bar/dice_animation.h"
#include "rules/dice.h"

class KeyTreasure : Popup {
public:
    // A key that has just been won flies in from its tile.
    static Task show(Ref<Group> host, int city, std::optional<Point> wonAt = {});

private:
    KeyTreasure(Ref<Group> host, int city);
    void createTreaserUI();
    Task fillSlots(std::optional<Point> wonAt);
    void showKey(int slot);
    void addButtons();
    Task collect();
    Task playRewardAnimationRecurrsion(std::vector<int> looks);

    const int cityNumber;
    Ref<Group> collectGrp;
    Ref<Button> collectBtn;
    std::array<DiceAnimationClass, rules::keyCount> keyIdleAnimationArr;
};
