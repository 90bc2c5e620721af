// What lies over the carousel instead of on one of its pages: the two arrows, and the pieces of the dice board, which all pages
// share. A piece is made when it is first asked for; hiding and showing one that isn't there does nothing.
#pragma once
#include "game/kit/animation_class.h"
#include "game/top_bar/dice_animation.h"
#include "rules/dice.h"

class CityAnimation {
public:
    explicit CityAnimation(Ref<Group> group) : mainAnimationClassGroup(std::move(group)) {}

    // A tap offers the neighbour of the active city. Touches that turn out to be swipes are the carousel's.
    void createCityArrowAnimations(std::function<void(int city)> listener, TouchListener swiped);
    void showArrows(bool left, bool right);

    void createRewardTreasureAnimation(Completion tapped); // the chest of the keys, at the right edge
    void invisibleTreasureAnimation() { treasureAnimMainMenu->invisibleGroupSkelton(); }

    void createPlayerObjAnimationIdle(Point at);
    void stopGameIndicatorIdleAnimation() { playerObjAnimation->invisibleGroupSkelton(); }
    void createDiceImg(); // lies there until the first roll
    void createDiceAniamtion(int from);
    Later<> lastAnimationDice(int face);
    void createRotateObjAnimation();
    void stopRotateAnimation() { rotateAnimation->invisibleGroupSkelton(); }
    void createArrowAnimation(Point at);
    void stopArrowAnimation() { arrowAnimation->invisibleGroupSkelton(); }
    void createNewKeyAnimation(int key, Point at);
    void inVisibleNEWkeyAnimation(int key) { newKeyAnimation.at(key - 1).invisibleGroupSkelton(); }

    // Dice, token and keys: away while a page turns, and back for the active city.
    void stopCommonAnimations();
    void startCommonAnimations();

    const Ref<Group> mainAnimationClassGroup; // everything goes with it

private:
    using Piece = std::shared_ptr<AnimationClass>;
    static Piece piece() { return std::make_shared<AnimationClass>(); }
    ClipOptions looping(std::string skeleton, std::string clip, Point at, float scale = 1) const;

    Piece cityLeftArrowObj = piece(), cityRightArrowObj = piece(), treasureAnimMainMenu = piece();
    Piece playerObjAnimation = piece(), rotateAnimation = piece(), arrowAnimation = piece();
    Completion openTreasure;
    DiceAnimationClass diceObjAnimation;
    std::array<DiceAnimationClass, rules::keyCount> newKeyAnimation;
    Ref<Image> diceImg;
};
