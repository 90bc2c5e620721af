// A complete city's chest drops in and gives up its contents draw by draw, or all at once for a player who skips. A tap closes
// it. It only shows: the player has it all already.
#pragma once
#include "engine/widgets.h"
#include "game/city/treasure_draws.h"
#include "game/kit/animation.h"
#include "game/kit/popup.h"

#include <map>

class CityTreasure : Popup {
public:
    static Task show(Ref<Group> host, Treasure treasure, int treasureSize);

private:
    struct CountBox {
        Point place;
        Ref<Text> number;
        int64_t shown = 0;
        void write(int64_t amount);
    };
    CityTreasure(Ref<Group> host, const Treasure& treasure, int treasureSize);
    Task present();
    void createDefualtBox();
    Ref<Text> numberBox(const Frame& picture, float scale, Point place, const std::string& number);
    void itemBox(const Frame& picture, float scale, Point place);
    Motion raiseBox(const Frame& picture, float scale, Point place);
    Task treasureRewardOneByOne();
    Task playRewardAnimation(Balance kind);
    void skipBtnListener();
    Task countUpTreasureBox(Balance kind);
    void allowClosingAfter(Millis delay);

    const Treasure treasure;
    const int treasureSize;
    TreasureDraws draws;
    std::map<Balance, CountBox> boxes; // of the kinds that it holds
    Ref<Group> backs;                  // the lights behind the boxes
    Ref<Button> skipBtn;
    Ref<Text> treasureCountText;
    Ref<Image> rewardImg; // of the draw that is on its way
    Later<> tapped;
    Scope drawing;
};
