/*
 * Shows a city's key panel, lets a newly won key fly into its slot, and trades a full set for an
 * avatar and a frame. show() holds the panel as a local, so it lives until left() returns, while
 * fillSlots() runs in the panel's own scope. The constructor draws the empty slots; fillSlots()
 * then adds the keys and, last of all, the buttons. collect() has takeLooks() store the looks in
 * player() when the reply comes, and plays the chest before it closes the panel.
 */
#include "game/city/key_treasure.h"

#include "game/city/city_art.h"
#include "game/connection/connection.h"
#include "game/kit/audio_manager.h"
#include "game/kit/busy.h"
#include "game/state/player.h"
#include "game/top_bar/top_menu.h"

namespace {
// Slots count from 1, upwards from the lowest: slot 1 is 90 below the middle of the screen, slot 3
// is 180 above it. at() throws for any other number.
Point slotPlace(int slot) {
    constexpr std::array<float, rules::keyCount> heights{90, -50, -180};
    return screen().middle() + Point{358, heights.at(slot - 1)};
}

// An avatar, then a frame.
std::vector<int> looksIn(const Record& reply) {
    auto looks = numbersFrom(reply);
    // Ids of 0 or less stand for no look and are dropped: 12, 7, 0 becomes 12, 7.
    std::erase_if(looks, [](int id) { return id <= 0; });
    return looks;
}

void takeLooks(int city, const Record& reply) {
    // A reply that is no list stores nothing and leaves the reward uncollected; collect() makes
    // the same test. An empty list does mark it as collected.
    if (!reply.is_array()) return;
    const auto looks = looksIn(reply);
    if (!looks.empty()) {
        player().setUnlockedAvatar(looks[0]);
        player().setAvatarCounter(1);
    }
    if (looks.size() > 1) {
        player().setUnlockedFrame(looks[1]);
        player().setFrameCounter(1);
    }
    player().setCollectKeyReward(city);
}
} // namespace

Task KeyTreasure::show(Ref<Group> host, int city, std::optional<Point> wonAt) {
    KeyTreasure panel(host, city);
    // Not awaited, so the panel can be left while a key is still flying; the scope belongs to the
    // panel.
    panel.scope.start(panel.fillSlots(wonAt));
    co_await panel.left();
}

KeyTreasure::KeyTreasure(Ref<Group> host, int city) : Popup({.veil = 0.5f, .popIn = false, .parent = host}), cityNumber(city) {
    createTreaserUI();
}

void KeyTreasure::createTreaserUI() {
    playSound(sounds::DICE_REWARD_APPEAR2);
    const auto glow = view->image(art::city["bgglow"], {.width = screen().width, .height = screen().height, .alpha = 0.02f});
    move(glow, {.alpha = 1, .time = 1s, .delay = 200ms});
    collectGrp = view->group({.y = screen().height / 1.9f - view->y, .scale = 0.1f});
    move(collectGrp, {.scale = 1, .time = 100ms});
    panel = collectGrp->image(art::city["base"]);

    // Measured from the panel's centre, so this is 80 below its top edge: a height of 600 gives
    // -220.
    const float titleY = 80 - panel->height / 2;
    collectGrp->image(art::city["tittlebase"], {.y = titleY});
    // Cities up to boardCities have a title picture, later ones get their name as text.
    if (cityNumber <= rules::boardCities)
        collectGrp->image(art::city[fmt::format("citycache{}", cityNumber)], {.y = titleY - 10});
    else collectGrp->text(player().getCityName(cityNumber), {.y = titleY - 12, .size = 51, .outline = ink::line});

    // Where collectGrp stands on the screen. Subtracting it turns screen places into the group's
    // own, so the empty slots lie exactly under the keys that showKey() puts up.
    const Point origin{view->x, view->y + collectGrp->y};
    figure(collectGrp, "specialtreasure", Point{screen().width / 2.5f, screen().height / 2} - origin)
        ->play("idle", {.loop = true});
    for (int slot = 1; slot <= rules::keyCount; ++slot) {
        const auto [x, y] = slotPlace(slot) - origin;
        collectGrp->circle({.x = x, .y = y, .radius = 60, .color = ink::panel, .alpha = 0.6f});
        collectGrp->image(art::city["keypng"], {.x = x, .y = y, .alpha = 0.3f, .grey = 1});
    }
}

Task KeyTreasure::fillSlots(std::optional<Point> wonAt) {
    // Serves as a slot number too, hence never below 1. The last key is held back, to fly in if it
    // has just been won.
    const int keys = std::clamp(player().getCitiesTreaserKey(cityNumber), 1, rules::keyCount);
    for (int slot = 1; slot < keys; ++slot) showKey(slot);
    if (wonAt) {
        DiceAnimationClass firstLeg, secondLeg;
        // The flight has two legs: from the tile up to this point, then down to the slot. The
        // second begins where the first ends.
        const Point aloft = screen().middle() + rules::tiles[12].place + Point{400, -200};
        co_await firstLeg.createKeyAnimation(
            {.skeleton = "keyanimation", .animationName = "keyin", .start = wonAt, .end = aloft});
        co_await wait(100ms);
        co_await secondLeg.createKeyAnimation(
            {.skeleton = "keyanimation", .animationName = "keyin2", .start = aloft, .end = slotPlace(keys)});
    }
    showKey(keys);
    addButtons();
}

// The keys stand in layer, at screen places, and not in collectGrp. That is why collect() makes
// them vanish separately from view.
void KeyTreasure::showKey(int slot) {
    keyIdleAnimationArr[slot - 1].createCommonAnimation(
        {.group = layer, .skeleton = "keyanimation", .animationName = "keyidle", .start = slotPlace(slot)});
}

void KeyTreasure::addButtons() {
    const Point half{panel->width / 2, panel->height / 2};
    newButton(*collectGrp, {.up = art::city["Close_up"],
                            .down = art::city["Close_down"],
                            .x = half.x - 65,
                            .y = 55 - half.y,
                            .onRelease = [this] { close(); },
                            .sound = sounds::INGAME_DAUB});
    // Until the set is complete the panel can only be closed.
    if (player().getCitiesTreaserKey(cityNumber) != rules::keyCount) return;
    collectBtn = newButton(*collectGrp, {.up = art::city["collectoff"],
                                         .down = art::city["collecton"],
                                         .y = half.y - art::city.size("collectoff").x / 2.8f,
                                         .onRelease = [this] { scope.start(collect()); }});
}

Task KeyTreasure::collect() {
    Goods goods;
    {
        const Busy busy(*layer, collectBtn->bounds().middle());
        goods = co_await connection().requestGoods("connector.entryHandler.diceAllKeyRewards", {{"cityID", cityNumber}},
                                                   [city = cityNumber](const Record& reply) { takeLooks(city, reply); });
    }
    // After a failure the panel stays as it was, with its button, so the player can try again.
    if (!goods || !goods.reply.is_array()) co_return;
    vanish(view);
    for (auto& key : keyIdleAnimationArr) {
        vanish(key.animationGroup);
        key.clear();
    }
    co_await playRewardAnimationRecurrsion(looksIn(goods.reply));
    // The top bar is brought up to date only after the looks have been seen.
    topMenu().updateData();
    close();
}

// The chest comes down and opens, its looks rise over it one by one, and it closes.
Task KeyTreasure::playRewardAnimationRecurrsion(std::vector<int> looks) {
    const Point place = DiceAnimationClass::chestPlace();
    DiceAnimationClass chest, closing, treaserReward;
    co_await wait(200ms);
    co_await chest.createRewardEndAnimation({.skeleton = "specialtreasure", .animationName1 = "treasureopenanimation"});
    for (size_t i = 0; i < looks.size(); ++i) {
        // The position tells the kind: looks 12 and 7 show "avatar12" and then "frame7". Anything
        // after the second gets an empty picture.
        const Frame look = i < 2 ? art::avatarNFlag[fmt::format("{}{}", i == 0 ? "avatar" : "frame", looks[i])] : Frame();
        co_await treaserReward.createCommonAnimation({.skeleton = "Boardgamereward",
                                                      .animationName = "glowidle",
                                                      .scaleVal = 2,
                                                      .start = place - Point{0, 500},
                                                      .rewardImg = look});
        co_await wait(100ms);
    }
    treaserReward.clear();
    // The closing chest starts before the open one is cleared, and the 130 ms overlap keeps the
    // place from standing empty.
    const auto closed =
        closing.createCommonAnimation({.skeleton = "specialtreasure", .animationName = "treasurecloseanimation", .start = place});
    co_await wait(130ms);
    chest.clear();
    co_await closed;
    co_await wait(300ms);
}
