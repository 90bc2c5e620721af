/*
 * Shows which boosts run by pairs of pictures, one lit and one grey, of which look leaves one
 * visible. look runs once at construction and then every five seconds, so a light can outlast its
 * boost by about that long. Names and numbers meet through the order of rules::boosts: boost n
 * stands at index n - 1 in pictures and lights alike, whatever its place from left to right.
 */
#include "game/top_bar/boost_panel.h"

#include "engine/engine.h"
#include "game/kit/animation.h"
#include "game/kit/animation_class.h"
#include "game/kit/texture_manager.h"
#include "game/state/player.h"
#include "game/top_bar/balance_counter.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr Millis lookAgain = 5000ms;
constexpr std::array<std::string_view, 4> pictures{"daubalert", "doublexp", "autobingo", "autodaub"}; // as in rules::boosts
constexpr std::array leftToRight{rules::doubleXp, rules::daubAlert, rules::autoBingo, rules::autoDaub};

// Whether a boost still runs by its time. One that has run out is forgotten.
bool runs(std::string_view boost) {
    auto& times = player().getActiveBoostTime();
    const double ends = std::round(number(times, boost));
    if (ends <= 0) return false;
    // The end is in milliseconds, the player's time in seconds. An end of 90400 becomes 90: the
    // boost runs at 89 and is over at 90, and its time is then set to 0.
    if (std::round(ends / 1000) > std::round(player().getUTCTime())) return true;
    times[std::string(boost)] = 0;
    return false;
}
} // namespace

BoostPanel::BoostPanel(Group& parent, Point at, std::function<void()> openShop) : view(parent.group({.x = at.x, .y = at.y})) {
    const auto base = art::mainmenu["boostersbase"];
    const float end = base.area.width() / 2, step = 74;
    shopPlate(*view, base, openShop);
    float x = -end + 50;
    for (const auto boost : leftToRight) {
        const std::string name(pictures[boost - 1]);
        lights[boost - 1] = {view->image(art::mainmenu[name], {.x = x, .y = -2}),
                             view->image(art::mainmenu[name + "inactive"], {.x = x, .y = -2})};
        x += step;
    }
    auto glint = std::make_shared<AnimationClass>(); // every few seconds
    glint->createAnimation({.parent = view, .y = -2, .skeleton = "boostereffect", .clip = "boostereffect"}, true);
    glint->skeleton->scaleY = 0.75f; // within the rim
    look();
    scope.every(lookAgain, [this] { look(); });
}

void BoostPanel::look() {
    // runs is asked first, so a time that has run out is cleared even when VIP keeps the light on.
    for (const auto boost : leftToRight)
        lights[boost - 1].set(runs(rules::boosts[boost - 1]) || (player().getVIP() && rules::comesWithVip(boost)));
}

Point BoostPanel::place(std::string_view boost) const {
    const auto found = std::ranges::find(rules::boosts, boost);
    if (found == rules::boosts.end()) return view->toStage({0, 0});
    const auto& light = lights[found - rules::boosts.begin()].lit;
    return view->toStage({light->x, light->y});
}

void BoostPanel::flash(std::string_view boost, Ref<Group> window) {
    const auto& parent = window ? window : view;
    const Point at = parent->fromStage(place(boost));
    // The whole panel has a skeleton and a clip of the same name; the single lights share one
    // skeleton, with a clip named after the boost.
    const std::string clip(boost.empty() ? "boost_panel" : boost);
    const auto light =
        Animation::create({.skeleton = boost.empty() ? clip : "boost_icon", .parent = parent, .x = at.x, .y = at.y});
    light->playOnce(clip).then([shown = light->getGroup()] { shown->remove(); });
}

void BoostPanel::hide(std::string_view boost) {
    const auto found = std::ranges::find(rules::boosts, boost);
    if (found == rules::boosts.end()) return;
    // The grey picture isn't brought up, so a light that was on leaves its place bare until look
    // sets both again.
    lights[found - rules::boosts.begin()].lit->visible = false;
}
