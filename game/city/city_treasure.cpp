/*
 * Plays the scene of a city's treasure over a host group. present() brings in the chest and the
 * boxes, starts the draws in a scope of their own, and then waits for tapped. The draws end by
 * themselves or are stopped by the skip button; both ways bring the boxes to the treasure's full
 * amounts and end in allowClosingAfter(), whose touch sets tapped and lets present() finish.
 */
#include "game/city/city_treasure.h"

#include "game/city/city_art.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/kit/shine.h"
#include "game/shell/regional.h"

namespace {
constexpr float column = 350, secondRow = 250, numberBelow = 105;
constexpr Millis flight = 500ms; // of a box to its row, and of a draw to its box

Frame iconOf(Balance kind) { return art::avatarNFlag[nameOf(kind)]; }

Ref<Text> figures(Group& parent, const std::string& digits, Point at, float size, Color color = white) {
    return fitted(parent, digits, {.x = at.x, .y = at.y, .size = size, .color = color, .translate = false, .outline = ink::line});
}

// The pointer is taken by value, so the padlock lives in the coroutine for as long as it waits.
Task unlock(std::shared_ptr<Animation> padlock) {
    co_await padlock->playOnce("unlock");
    co_await wait(300ms);
    padlock->play("idleunlock", {.loop = true});
}
} // namespace

// The chest is a local of this coroutine and lives until present() has ended. The treasure comes
// by value because a reference might not outlast the first suspension.
Task CityTreasure::show(Ref<Group> host, Treasure treasure, int treasureSize) {
    CityTreasure chest(host, treasure, treasureSize);
    co_await chest.present();
}

CityTreasure::CityTreasure(Ref<Group> host, const Treasure& treasure, int treasureSize)
    : Popup({.veil = 0.7f, .popIn = false, .parent = host, .sheets = {art::daubs}}), treasure(treasure),
      treasureSize(treasureSize), draws(treasure.amounts, treasureSize), backs(layer->group()) {}

Task CityTreasure::present() {
    const auto [width, height] = screen();
    playSound(sounds::REWARD_MISC);
    const auto treasureReward = figure(layer, "buildmode_treasurefinal", {width / 2, height / 1.3f});
    // The counter, the button and the boxes come only after the chest has landed.
    co_await treasureReward->playOnce("reward_treasurein");
    treasureReward->play("reward_treasureidle", {.loop = true});

    treasureCountText = figures(*layer, "x" + grouped(treasureSize), {width / 1.5f, height / 1.2f}, 90);
    skipBtn = button(*layer, {.up = art::avatarNFlag["fastforword_off"],
                              .down = art::avatarNFlag["fastforword_on"],
                              .x = width / 1.2f,
                              .y = height / 1.3f,
                              .onRelease = [this] { skipBtnListener(); }});
    createDefualtBox();
    // Not awaited: the draws run beside this task, so that closing their scope stops them without
    // stopping the scene.
    drawing.start(treasureRewardOneByOne());

    co_await tapped;
    co_await treasureReward->playOnce("reward_treasureout");
    closeGently();
}

// ---- the boxes

void CityTreasure::createDefualtBox() {
    fadeIn(backs);
    // Columns are counted from the middle: -2 is 700 to the left. The row lies at 9% of the
    // screen's height, plus what is given as below.
    const auto inRow = [](float columns, float below = 0) {
        return Point{screen().middle().x + columns * column, screen().height * 0.09f + below};
    };
    for (const Balance kind : balances) {
        // A kind with nothing in it gets no box, and its column stays empty: the others don't move
        // up. Later loops over boxes therefore meet only kinds with an amount.
        if (treasure.amounts[kind] == 0) continue;
        const Point place = inRow(kind == Balance::tokens ? -1 : kind == Balance::cash ? 0 : 1);
        boxes[kind] = {place, numberBox(iconOf(kind), 0.8f, place, "0")};
    }
    if (treasure.avatar) itemBox(art::avatarNFlag[fmt::format("avatar{}", treasure.avatar)], 0.4f, inRow(-2));
    if (treasure.frame) itemBox(art::avatarNFlag[fmt::format("frame{}", treasure.frame)], 0.7f, inRow(2));

    // Together they stand 175 left and right of the middle, half a column each.
    const float apart = treasure.daub && treasure.dailyToken ? 0.5f : 0; // one alone stands in the middle
    if (treasure.daub) itemBox(art::daubs[fmt::format("daub{}", treasure.daub)], 0.9f, inRow(-apart, secondRow));
    if (treasure.dailyToken)
        numberBox(art::avatarNFlag["dailytoken"], 0.9f, inRow(apart, secondRow), fmt::format("+{}", treasure.dailyToken));
}

// The light turns at the final place at once, while the picture rises there from mid-screen. The
// motion is returned so that the caller can add what follows the arrival.
Motion CityTreasure::raiseBox(const Frame& picture, float scale, Point place) {
    figure(backs, "reward_framefinal", place, 0.8f)->play("rotating_animation", {.loop = true});
    const auto box = layer->image(picture, {.x = place.x, .y = screen().middle().y, .scale = scale, .alpha = 0});
    return move(box, {.y = place.y, .alpha = 1, .time = flight, .ease = Ease::out});
}

Ref<Text> CityTreasure::numberBox(const Frame& picture, float scale, Point place, const std::string& number) {
    const auto rising = raiseBox(picture, scale, place);
    const auto text = figures(*layer, number, place + Point{0, numberBelow}, 50);
    // The text exists from the start, because its box needs it, but it appears only once the
    // picture has arrived.
    text->visible = false;
    rising.then([text] { text->visible = true; });
    return text;
}

void CityTreasure::itemBox(const Frame& picture, float scale, Point place) {
    // This callback uses the scene itself and so goes through scope.guard; the one in numberBox()
    // holds just its text.
    raiseBox(picture, scale, place).then(scope.guard([this, place] {
        scope.start(unlock(figure(layer, "lockanimation", place + Point{0, 65}, 0.8f)));
    }));
}

void CityTreasure::CountBox::write(int64_t amount) {
    // shown is kept beside the text because a skip counts on from it.
    shown = amount;
    number->set(grouped(amount));
}

// ---- the draws

Task CityTreasure::treasureRewardOneByOne() {
    // As long as the boxes take to rise, so no draw flies to a box that is still on its way.
    co_await wait(flight);
    // calReward is what remains after this draw: a treasure of 5 shows x4, x3, x2, x1, x0.
    for (int calReward = treasureSize - 1; calReward >= 0; --calReward) {
        const Balance kind = draws.pickTreasureDraw(engine().random.whole(1, 100));
        playSound(sounds::REWARD_MISC2);
        if (kind == Balance::none) break; // and so are all that are left
        treasureCountText->set("x" + grouped(calReward));
        // On the last draw there is nothing left to skip.
        skipBtn->setEnabled(calReward > 0);
        co_await playRewardAnimation(kind);
    }
    treasureCountText->set("x0");
    // The boxes end on the treasure's own amounts, whatever the draws have shown so far, also when
    // the loop broke off or never ran.
    for (auto& [kind, box] : boxes) box.write(treasure.amounts[kind]);
    allowClosingAfter(1s);
}

Task CityTreasure::playRewardAnimation(Balance kind) {
    CountBox& box = boxes[kind];
    // A member, so that a skip can remove the picture in mid-flight.
    rewardImg = layer->image(iconOf(kind), {.x = screen().middle().x, .y = screen().middle().y, .alpha = 0});
    // Not awaited, so the picture fades in while it flies.
    move(rewardImg, {.alpha = 1, .time = flight, .ease = Ease::out});
    co_await move(rewardImg, {.x = box.place.x, .y = box.place.y, .scale = 0.8f, .time = flight});
    rewardImg->remove();
    // The total so far comes from draws; nothing is added up here.
    box.write(draws.revealed(kind));
    bump(box.number, 1.3f);
}

void CityTreasure::skipBtnListener() {
    // First of all, so that no draw under way writes to a box that is counting up.
    drawing.close();
    rewardImg->remove();
    treasureCountText->visible = false;
    playSound(sounds::INGAME_REWARDSCR_OPEN_APPEAR);
    for (const auto& box : boxes) scope.start(countUpTreasureBox(box.first));
    // The count takes 500 + 150 + 10 * 50 = 1150 ms, so the full amounts stand for 900 ms before a
    // tap can close them.
    allowClosingAfter(boxes.empty() ? 2000ms : 2050ms);
}

// All that was still to be drawn of a kind, in ten steps.
Task CityTreasure::countUpTreasureBox(Balance kind) {
    CountBox& box = boxes[kind];
    const auto icon = layer->image(iconOf(kind), {.x = box.place.x, .y = box.place.y - 200, .scale = 0.8f});
    co_await move(icon, {.y = box.place.y, .time = flight});
    icon->remove();
    const int64_t from = box.shown, missing = treasure.amounts[kind] - from;
    if (missing <= 0) co_return;

    const auto label = figures(*layer, "+" + grouped(missing), box.place + Point{0, numberBelow + 46}, 40, rgb(0x9CF04A));
    co_await wait(150ms);
    constexpr int steps = 10;
    for (int step = 1; step <= steps; ++step) {
        co_await wait(50ms);
        // With 250 shown of 1000, 750 are missing: step 1 writes 325 and "+675", step 10 writes
        // 1000 and "+0". Multiplying before dividing makes the last step exact for any amount.
        box.write(from + missing * step / steps);
        label->set("+" + grouped(missing * (steps - step) / steps));
    }
    label->remove();
}

// The button stays in sight: it shows where to go on, though a tap anywhere does.
void CityTreasure::allowClosingAfter(Millis delay) {
    skipBtn->setEnabled(false);
    // The touch area comes only after the delay, so an early or repeated tap on skip doesn't close
    // the scene.
    scope.after(delay, [this] {
        const auto removeRect = layer->rect({.x = screen().middle().x,
                                             .y = screen().middle().y,
                                             .width = screen().width,
                                             .height = screen().height,
                                             .alpha = 0.01f});
        // The handler holds a copy of tapped; setting it has to wake present(), which waits on the
        // member.
        removeRect->onTouch([tapped = tapped](const Touch& touch) {
            if (touch.phase == Touch::ended) tapped.set();
            return true;
        });
    });
}
