/*
 * Draws a prize wheel and plays its show, without deciding or crediting anything. Prize::from()
 * first checks what was dealt. The show then runs through enter(), turn(), reveal(), collect() and
 * leave(), each awaited before the next. reveal() stores the prize, its icon, its number and the
 * button, and collect() relies on them. The reward panel starts behind the wheel, slides out for
 * the reveal and goes back before the wheel leaves.
 */
#include "game/daily/prize_wheel.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/by_language.h"
#include "game/kit/count_up.h"
#include "game/kit/fitted_text.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "game/top_bar/reward_flight.h"
#include "rules/gifts.h"
#include "rules/power_ups.h"

#include <cmath>

namespace {
constexpr Millis turnTime = 7s;
constexpr float panelHome = 152, panelOut = 350; // at home the wheel hides it

// How much of its way the wheel has come. It gathers speed, and then every 100 ms take a tenth of what is left.
float turned(Millis passed) {
    // For the first 400 ms the exponent grows with the square of the time, then evenly. Both
    // formulas give 200 at 400 ms with the same slope, so the speed doesn't jump; by then 1 -
    // 0.9^2, or 19%, is covered.
    const auto covered = [](Millis time) {
        constexpr double runUp = 400;
        const auto ms = static_cast<double>(time.count());
        return 1 - std::pow(0.9, (ms < runUp ? ms * ms / (2 * runUp) : ms - runUp / 2) / 100);
    };
    // The curve alone never quite reaches 1, so it is divided by its value at the end. That makes
    // the result exactly 1 at turnTime.
    return static_cast<float>(covered(passed) / covered(turnTime));
}
} // namespace

// A name that is passed in replaces the dealt one.
std::optional<Prize> Prize::from(const Record& dealt, std::string_view name) {
    const Prize prize{whole(dealt, "id"), whole(dealt, "value"), name.empty() ? text(dealt, "name") : std::string(name),
                      flag(dealt, "mega")};
    // A prize that counts as power-ups must bear a name the rules know; the other balances need no
    // such check.
    const bool known = prize.balance() != Balance::powerUps || std::ranges::count(rules::powerUps, prize.name) > 0;
    // Segments count from 1. A missing, zero or negative value is refused like an unknown name, so
    // the wheel never turns to a segment it doesn't have.
    if (prize.id < 1 || prize.id > rules::wheelSegments || prize.value < 1 || !known) return {};
    return prize;
}

// The view starts transparent and enter() fades it in. The panel's group is made before the images
// of the wheel, and therefore lies beneath them.
PrizeWheel::PrizeWheel(Group& parent, const WheelLook& how, std::function<void()> onSpin)
    : view(parent.group({.x = -150, .y = 30, .alpha = 0})), panel(view->group({.x = panelHome})), look(how) {
    panel->image(art::dailySpin[look.panel], {.x = -64});
    view->image(art::dailySpin[look.base], {.y = -80});
    if (!look.titlePlate.empty()) view->image(art::dailySpin[look.titlePlate], {.y = -426});
    title = view->group({.y = -432, .rotation = -10});
    for (const auto& [line, y] : {std::pair{look.title1, -19.f}, {look.title2, 19.f}})
        fitted(*title, line, {.y = y, .size = 39, .maxWidth = 300, .outline = ink::line, .outlineColor = ink::red});
    disc = view->image(art::dailySpin[look.wheel]);
    lights = view->group();
    pointer = clip("arrow", view, {0, -332});
    pointer->getGroup()->setScale(0.72f); // clear of the title
    pointer->play(std::string(look.idle));
    spinBtn = newButton(*view, {.up = art::dailySpin[look.buttonUp],
                                .down = art::dailySpin[look.buttonDown],
                                .onRelease = std::move(onSpin),
                                .txt = {.text = "SPIN", .size = 54 * byLanguage({{"ru", 0.75f}}), .maxWidth = 124}});
}

std::shared_ptr<Animation> PrizeWheel::clip(std::string_view skeleton, const Ref<Group>& parent, Point at) {
    return Animation::create({.skeleton = skeleton, .parent = parent, .x = at.x, .y = at.y, .dontClear = true});
}

void PrizeWheel::showPrice(const std::string& price) {
    // Lifts the word on the button to make room for the price below it.
    spinBtn->txt->anchor = {0.5f, 0.8f};
    fitted(*spinBtn, price,
           {.y = 34, .size = 42, .maxWidth = 120, .translate = false, .outline = ink::line, .outlineColor = ink::gold});
}

void PrizeWheel::addWexley() {
    wexley = view->image(Art("dialogs")["wexley_wave"], {.x = 600, .y = 300, .anchor = bottom, .scale = 1.2f});
    wexley->toBack();
}

void PrizeWheel::startWithPanel() {
    // The same place that slidePanel(true) ends at: 152 + 350 = 502.
    panel->x = panelHome + panelOut;
    wexley->alpha = 0;
}

Task PrizeWheel::enter() {
    // Remembers the wheel's place and puts it 300 to the left, from where it glides back: from
    // -450 to -150.
    const float x = std::exchange(view->x, view->x - 300);
    co_await move(view, {.x = x, .alpha = 1, .time = 400ms, .ease = Ease::out});
    // Started in the scope and not awaited, because sparkle() never ends by itself.
    scope.start(sparkle());
}

Task PrizeWheel::sparkle() {
    const auto spark = clip("sparkle", view);
    for (;;)
        for (const Point at : {Point{-250, -240}, {335, 40}, {-40, 335}}) {
            spark->setXY(at.x, at.y);
            co_await spark->playOnce("animation", 100ms);
        }
}

Task PrizeWheel::slidePanel(bool out) {
    // The figure fades within the first 300 ms while the panel comes out, and returns in the last
    // 300 ms of its way back, so the two hardly overlap.
    move(wexley, {.alpha = out ? 0.f : 1, .time = 300ms, .delay = out ? 0ms : 300ms});
    co_await move(panel, {.x = panelHome + (out ? panelOut : 0), .time = 600ms, .ease = Ease::inOut});
}

Task PrizeWheel::turn(int segment) {
    // Ten full turns and then the rest of the way to the segment. If there were 8 segments, number
    // 3 would give 3960 - 135 = 3825 degrees, and the last one exactly 3600.
    const float way = 3600 + 360 - 360.f / rules::wheelSegments * static_cast<float>(segment);
    playSound(sounds::DAILY_SPIN);
    pointer->play(std::string(look.spin));
    const auto streaks = clip("spinning_effect", lights);
    streaks->play("spinning_effect", {.loop = true});
    move(streaks->getGroup(), {.alpha = 0, .time = 1500ms, .delay = 1500ms}); // with the speed
    const Millis start = engine().clock.now();
    // The angle follows the clock and not the number of frames, so slow frames make the turn
    // coarser but not longer.
    for (Millis passed{0}; passed < turnTime; passed = engine().clock.now() - start) {
        disc->rotation = way * turned(passed);
        co_await nextFrame();
    }
    // The last frame of the loop falls short of the end; this sets the exact angle of the prize.
    disc->rotation = way;
    streaks->destroy();
}

// The icon's name is only viewed, not copied, and is read after a wait, so it must outlive the
// call. A literal does.
Task PrizeWheel::reveal(Prize prize, std::string_view icon) {
    won = prize;
    co_await wait(300ms);
    playSound(sounds::REWARD_MISC3);
    const auto glow = [&](std::string_view skeleton, const char* name, const Ref<Group>& parent) {
        const auto light = clip(skeleton, parent);
        light->play(name, {.loop = true});
        // The light starts out invisible and fades in while its animation already loops.
        light->getGroup()->alpha = 0;
        move(light->getGroup(), {.alpha = 1, .time = 200ms});
        return light->getGroup();
    };
    glow("lightaniamtion", "light", lights);
    if (won.mega) {
        glow("light", "animation", view)->toBack();
        const auto words = clip("specialwin", view);
        words->play("Megawin", {.completed = [shown = words->getGroup()] { shown->remove(); }});
    }

    prizeIcon = panel->image(art::dailySpin[icon], {.y = -104, .scale = 1.3f});
    // Longer numbers get smaller type to fit the panel: 999 is set at 74, 1000 at 64 and 10000 at
    // 54.
    const float size = won.value > 9999 ? 54 : won.value > 999 ? 64 : 74;
    rewardText = fitted(*panel, grouped(won.value), {.y = 4, .size = size, .color = ink::brown});
    collectBtn = newButton(*panel, {.up = art::dailySpin["collectbutton_off"],
                                    .down = art::dailySpin["collectbutton_on"],
                                    .y = 108,
                                    .onRelease = [this] { collected.set(); },
                                    .txt = {.text = "COLLECT", .size = 48, .outlineColor = ink::green},
                                    .sound = sounds::BUTTON_COLLECT});
    co_await wait(1s);
    co_await slidePanel(true);
}

Task PrizeWheel::collect(Gain gain, Ref<Group> layer) {
    co_await collected;
    // Disables the button at once, so that it can't be pressed again while the prize flies.
    fadeButton(collectBtn, false);
    co_await countUp(rewardText, {.from = won.value, .to = 0, .time = 500ms});
    // The count ends at 0, which would otherwise stay on the panel.
    rewardText->set("");
    move(prizeIcon, {.alpha = 0, .time = 300ms});
    // The amounts come from the gain, while the prize only tells which balance starts from the
    // icon and which picture flies.
    co_await flyToTopBar(
        gain,
        {.parent = layer, .from = {{won.balance(), prizeIcon}}, .icon = {.clip = won.name}, .plus = PlusNote{.at = 1700ms}});
}

Task PrizeWheel::leave() {
    wexley->remove();
    // The panel must be back behind the wheel before both move off. They leave to the right,
    // having come from the left.
    co_await slidePanel(false);
    co_await move(view, {.x = view->x + 300, .alpha = 0, .time = 400ms, .delay = 200ms, .ease = Ease::in});
}

Ref<NewButton> wheelCloseButton(Group& parent, Point at, std::function<void()> onRelease) {
    const auto button = newButton(parent, {.up = art::dailySpin["Close_up"],
                                           .down = art::dailySpin["Close_down"],
                                           .x = at.x,
                                           .y = at.y,
                                           .onRelease = std::move(onRelease),
                                           .sound = sounds::INGAME_DAUB});
    button->alpha = 0;
    // Being transparent wouldn't keep it from being pressed, so it is disabled as well.
    // fadeButton() brings it in when closing is allowed.
    button->setEnabled(false);
    return button;
}

void fadeButton(const Ref<NewButton>& button, bool in) {
    // Takes effect at once, before the fade: a button on its way out no longer reacts, and one
    // coming in already does.
    button->setEnabled(in);
    move(button, {.alpha = in ? 1.f : 0, .time = 200ms});
}
