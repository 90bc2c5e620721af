/*
 * Sends icons flying from a screen to the counters of the top bar, with an optional note of the
 * amount below each. Every icon and every note gets a CountUpLayer of its own, whose scope runs
 * its task; the task removes the layer at its end. flyToTopBar() starts these beside the bar's own
 * count-up and returns the Later of that count-up, not of the icons.
 */
#include "game/top_bar/reward_flight.h"

#include "engine/engine.h"
#include "game/kit/animation.h"
#include "game/kit/ink.h"
#include "game/kit/shine.h"
#include "game/shell/regional.h"
#include "game/top_bar/reward_update_ui.h"

namespace {
constexpr Point iconOfCounter{-80, 10}; // from its middle

const char* usualClip(Balance balance) {
    return balance == Balance::tokens ? "credits" : balance == Balance::cash ? "cash" : "powerup";
}

Task fly(Ref<Group> layer, Point from, Point to, IconFlight how) {
    const auto icon =
        Animation::create({.skeleton = how.skeleton, .parent = layer, .x = from.x, .y = from.y, .scale = how.scale});
    icon->count = how.speed;
    icon->play(how.clip);
    move(icon->getGroup(), {.x = to.x, .time = how.time, .ease = Ease::in}); // in a curve
    move(icon->getGroup(), {.y = to.y, .time = how.time, .ease = Ease::inOut});
    co_await wait(how.time);
    layer->remove();
}

Task plus(Ref<Group> layer, Point at, int64_t amount, PlusNote when) {
    // By default the note shows at 1750 ms, well after the 800 ms flight, and begins to fade 700
    // ms later.
    co_await wait(when.at);
    bump(layer->text("+" + grouped(amount),
                     {.x = at.x, .y = at.y, .size = 40, .color = rgb(0x9CF04A), .translate = false, .outline = ink::line}),
         1.3f);
    co_await move(layer, {.alpha = 0, .time = 200ms, .delay = when.lasts});
    layer->remove();
}
} // namespace

Later<> flyIcon(const Ref<Group>& parent, Balance balance, Point from, const IconFlight& how) {
    const CountUpLayer layer(parent);
    IconFlight icon = how;
    if (icon.clip.empty()) icon.clip = usualClip(balance);
    // The target is a point on the stage, which fits because the layer has the stage's
    // coordinates.
    layer.view->scope().start(fly(layer.view, from, topMenu().counter(balance).place() + iconOfCounter, icon));
    return layer.gone;
}

void showPlus(const Ref<Group>& parent, Balance balance, int64_t amount, const PlusNote& when) {
    const CountUpLayer layer(parent);
    layer.view->scope().start(plus(layer.view, topMenu().counter(balance).below(), amount, when));
}

Later<> flyToTopBar(const Gain& gain, const Flight& how) {
    // Read before rewardCollection() gets the gain, so icons and notes go by the amounts as they
    // stood at the start.
    const Amounts amounts = gain.left();
    const auto counted = topMenu().rewardCollection(gain, {.parent = how.parent, .tellCash = !how.plus});
    for (const Balance balance : balances) {
        if (amounts[balance] <= 0) continue;
        const auto start = how.from.find(balance);
        flyIcon(how.parent, balance,
                start != how.from.end() && start->second ? start->second->bounds().middle() : screen().middle(), how.icon);
        if (how.plus) showPlus(how.parent, balance, amounts[balance], *how.plus);
    }
    return counted;
}
