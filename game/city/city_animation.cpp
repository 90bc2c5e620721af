/*
 * Puts the arrows, chest, token, dice and key clips on one group and hides or shows them together.
 * Most clips get their options from looping, which makes that group their parent. The die begins
 * as the still picture of createDiceImg, which has to come before the first roll and before the
 * common animations are stopped or started, since these reach for diceImg directly. From the roll
 * on diceObjAnimation plays it, up first and down to the face at the end.
 */
#include "game/city/city_animation.h"

#include "engine/engine.h"
#include "engine/move.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"

ClipOptions CityAnimation::looping(std::string skeleton, std::string clip, Point at, float scale) const {
    return {.parent = mainAnimationClassGroup,
            .x = at.x,
            .y = at.y,
            .skeleton = std::move(skeleton),
            .clip = std::move(clip),
            .scale = scale,
            .loop = true};
}

void CityAnimation::createCityArrowAnimations(std::function<void(int city)> listener, TouchListener swiped) {
    const float y = screen().height * 0.7f; // clear of the bar
    cityLeftArrowObj->createAnimationArrowBtn(looping("arrowanimation", "arrowleft", {120, y}, 0.7f), listener, swiped);
    cityRightArrowObj->createAnimationArrowBtn(looping("arrowanimation", "arrowright", {screen().width - 120, y}, 0.7f), listener,
                                               swiped);
}

// Both arrows must have been created, as this goes straight to their groups.
void CityAnimation::showArrows(bool left, bool right) {
    cityLeftArrowObj->animationGroup->visible = left;
    cityRightArrowObj->animationGroup->visible = right;
}

void CityAnimation::createRewardTreasureAnimation(Completion tapped) {
    openTreasure = std::move(tapped);
    const Point at{screen().width - 120, screen().height * 0.23f};
    treasureAnimMainMenu->createTreasureAnimation(looping("specialtreasure", "idle", at, 0.3f), [this] {
        invisibleTreasureAnimation();
        // Calls a copy, so that the handler may create the chest anew, and with it replace
        // openTreasure, while it is still running.
        Completion{openTreasure}();
    });
}

void CityAnimation::createPlayerObjAnimationIdle(Point at) {
    playerObjAnimation->createAnimation1(looping("Gameindicator", "idel", at), 2);
}

void CityAnimation::createDiceImg() {
    // Once there is a picture or a rolling clip, further calls change nothing.
    if (diceImg || diceObjAnimation.animationGroup) return;
    diceImg = mainAnimationClassGroup->image(art::city["Dice_one"],
                                             {.x = screen().middle().x, .y = screen().height / 2.2f, .scale = 0.85f});
}

void CityAnimation::createDiceAniamtion(int from) {
    // The still die grows from 0.85 to 1 in 50 ms while the clip already starts, which hides the
    // change. The callback holds the picture itself and so doesn't depend on this object.
    move(diceImg, {.y = screen().middle().y + 34, .scale = 1, .time = 50ms}).then([die = diceImg] { die->remove(); });
    // A die that shows 3 starts with "3up"; lastAnimationDice(3) ends with "3down".
    diceObjAnimation.createDiceAnimation(
        {.group = mainAnimationClassGroup, .skeleton = "Dice", .animationName = fmt::format("{}up", from)});
}

Later<> CityAnimation::lastAnimationDice(int face) { return diceObjAnimation.lastAnimationDice(fmt::format("{}down", face)); }

void CityAnimation::createRotateObjAnimation() {
    rotateAnimation->createAnimation1(looping("Rollingeffect", "animation2", screen().middle()));
    diceObjAnimation.startGroupSkelton();
}

void CityAnimation::createArrowAnimation(Point at) { arrowAnimation->createAnimation1(looping("ArrowDice", "idle", at)); }

void CityAnimation::createNewKeyAnimation(int key, Point at) {
    // Keys count from 1, and at() throws for one outside the array. A sparkle that exists is just
    // started again where it was made; the new position is not used.
    auto& sparkle = newKeyAnimation.at(key - 1);
    if (sparkle.animationGroup) sparkle.startGroupSkelton();
    else sparkle.createKEYAnimation1(mainAnimationClassGroup, at);
}

void CityAnimation::stopCommonAnimations() {
    diceImg->visible = false;
    diceObjAnimation.invisibleGroupSkelton();
    stopGameIndicatorIdleAnimation();
    for (auto& sparkle : newKeyAnimation) sparkle.invisibleGroupSkelton();
}

void CityAnimation::startCommonAnimations() {
    diceImg->visible = true;
    diceObjAnimation.startGroupSkelton();
    for (auto& sparkle : newKeyAnimation) sparkle.startGroupSkelton();
    if (!playerObjAnimation->animationGroup) return;
    const auto& tiles = player().getDiceCirclePositions();
    const int city = player().getActiveCity(), tile = player().getPlayerObjPosition(city);
    // The token comes back only in an unlocked city and on a tile of the circle. Tiles count from
    // 1, so tile 1 stands at tiles[0].
    if (city <= player().getUnLockedCities() && tile >= 1 && tile <= static_cast<int>(tiles.size()))
        playerObjAnimation->startGroupSkelton(tiles[tile - 1]);
}
