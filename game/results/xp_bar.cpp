/*
 * Draws the bar towards the next level and replays experience on it. add only collects into
 * coming, and one work task at a time hands that to grow, which fills up to the next threshold at
 * most and puts the rest back after a level-up. A level that opens a city, or an addition that
 * ends exactly on a threshold, stops the replay. After that, or when nothing is left to add, a
 * standing from settle with a different experience is built anew and faded in over the old
 * picture.
 */
#include "game/results/xp_bar.h"

#include "base/files.h"
#include "engine/engine.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/shell/regional.h"
#include "rules/cities.h"

namespace {
constexpr Color brown{0.529f, 0.231f, 0.129f};
// This gives -60, so the bar reaches from -460 to 340, and the city waits at 478.
constexpr float barWidth = 800, start = (barWidth - XpBar::width) / 2 + 75; // the middle of the bar; a badge hangs on each end
constexpr float end = start + barWidth / 2, behind = end + 138;
constexpr float waitingCity = 0.7f;

// Runs from -800, empty, to 0, full. 50 of 120 are 41.6 percent, taken as 41, which gives -472.
// whole can't be 0, as range only returns a pair that rises.
float fillX(int gained, int whole) { // in whole percents
    return barWidth * (std::floor(100.0f * static_cast<float>(gained) / static_cast<float>(whole)) / 100 - 1);
}

bool hasReached(int level, int city) {
    return rules::isCity(city) && rules::cities[static_cast<size_t>(city - 1)].level <= level;
}

bool opensCityAt(int level) {
    return std::any_of(rules::cities.begin(), rules::cities.end(), [=](auto& city) { return city.level == level; });
}
} // namespace

XpBar::XpBar(Group& parent, Point at, Standing before, std::vector<int> levels, int nextCity)
    : thresholds(std::move(levels)), nextCity(nextCity), view(parent.group({.x = at.x, .y = at.y})) {
    build(before);
    if (const auto now = range()) {
        active().fill->x = -barWidth;
        scope.start(fillTo(shown.experience, *now));
    }
}

// A threshold belongs to the level that it begins: with 0, 100 and 250, an experience of 99 lies
// in 0 to 100, one of 100 in 100 to 250, and 250 has no range.
std::optional<XpBar::Range> XpBar::range() const {
    for (size_t i = 1; i < thresholds.size(); ++i)
        if (thresholds[i - 1] <= shown.experience && shown.experience < thresholds[i])
            return Range{thresholds[i - 1], thresholds[i]};
    return {};
}

bool XpBar::opensCity() const { return opensCityAt(shown.level + 1); }

Point XpBar::place() const { return view->toStage({start, 0}); }

XpBar::Bar XpBar::bar(Group& parent, std::string_view base, std::string_view fill, std::string_view mask) {
    Bar made{parent.group({.x = start})};
    made.view->image(art::game[base]);
    auto window = made.view->group();
    window->setMask(loadPicture(engine().files->packs / "images/mask" / mask));
    made.fill = window->image(art::game[fill], {.x = -barWidth});
    return made;
}

void XpBar::build(Standing standing) {
    shown = standing;
    content->remove();
    content = view->group();
    plain = bar(*content, "levelprogressbase", "levelprogressbar", "levelprogressbarmask.png");
    towardsCity = bar(*content, "levelprogressbase2", "levelprogressbar2", "levelprogressmask2.png");
    label = content->text("", {.x = start, .y = -2, .size = 44, .outline = 0.15f});

    const auto disc = [&](std::string_view frame, float x, int number, Color color) {
        auto made = content->group({.x = x});
        made->image(art::game[frame]);
        return std::pair(made, made->text(std::to_string(number), {.y = -4, .size = 70, .color = color, .maxWidth = 96}));
    };
    std::tie(next, nextLevel) = disc("xpicon2", end, shown.level + 1, white);
    std::tie(badge, level) = disc("xpicon", start - barWidth / 2, shown.level, brown);
    if (rules::isCity(nextCity)) {
        const bool opens = !settled && hasReached(shown.level, nextCity); // in any case, after a jump over its level
        city = content->group({.x = behind, .scale = waitingCity});
        city->image(art::game[fmt::format("city{}", nextCity)], {.grey = opens ? 0.0f : 1});
    }
    lookAhead();

    if (const auto now = range()) {
        label->set(grouped(shown.experience - now->from) + "/" + grouped(now->to - now->from));
        active().fill->x = fillX(shown.experience - now->from, now->to - now->from);
    } else {
        label->set(grouped(shown.experience));
        active().fill->x = 0;
    }
}

// The bar leads to the next level's badge, or past it to the city that the level opens.
void XpBar::lookAhead() {
    const bool toCity = opensCity();
    plain.view->visible = !toCity;
    towardsCity.view->visible = toCity;
    // The last level has no next badge: with three thresholds it is hidden at level 3.
    next->visible = !toCity && shown.level < static_cast<int>(thresholds.size());
    if (toCity) move(city, {.x = end, .scale = 1, .time = 300ms, .ease = Ease::outBack});
}

void XpBar::add(int experience) {
    coming += experience;
    // A running task picks up coming by itself; a second one would move the same fill.
    if (!working) scope.start(work());
}

void XpBar::settle(Standing after) {
    final = after;
    if (!working) scope.start(work());
}

Task XpBar::work() {
    working = true;
    while (coming > 0 && !stopped) co_await grow(std::exchange(coming, 0));
    if (final && stopped) co_await wait(2s); // what was reached there is worth a look
    working = false;
    if (!final || final->experience == shown.experience) co_return;
    // What is left over after a stop isn't replayed, as the new standing takes its place.
    coming = 0;
    stopped = false;
    settled = true;
    if (hasReached(final->level, nextCity)) ++nextCity; // the round has opened that one
    // Taken out of content first, since build removes what is in there, and the old picture has to
    // stay for the fade.
    const auto before = std::exchange(content, {});
    build(*std::exchange(final, {}));
    content->alpha = 0;
    move(content, {.alpha = 1, .time = 300ms});
    co_await move(before, {.alpha = 0, .time = 200ms, .delay = 200ms});
    before->remove();
}

Task XpBar::grow(int experience) {
    const auto now = range();
    if (!now) co_return;
    // With thresholds 0, 100 and 250, adding 60 to 80 fills the missing 20, levels up and puts 40
    // back into coming, which the next call shows as 40/150.
    const int missing = now->to - shown.experience;
    shown.experience += std::min(experience, missing);
    co_await fillTo(shown.experience, *now);
    if (experience < missing) co_return;
    if (opensCity()) {
        stopped = true;
        cityOpens();
    } else if (experience == missing) {
        stopped = true;
        next->child(0).as<Image>()->setFrame(art::game["xpicon3"]);
        nextLevel->setColor(brown);
        burst(*content, {end, 0});
    } else {
        co_await levelUp();
        // Added and not assigned, as more may have come in during the level-up.
        coming += experience - missing;
    }
}

// The range comes from the caller, because at an experience of 100 range() already gives 100 to
// 250, and the bar would show 0/150 instead of a full 100/100.
Task XpBar::fillTo(int value, Range range) {
    const int gained = value - range.from, whole = range.to - range.from;
    label->set(grouped(gained) + "/" + grouped(whole));
    co_await move(active().fill, {.x = fillX(gained, whole), .time = 500ms, .ease = Ease::inOut});
}

void XpBar::cityOpens() {
    city->child(0).as<Image>()->grey = 0;
    city->toFront();
    burst(*content, {end, 0});
    bump(city, 1.35f);
}

// The reached level jumps from the bar's end onto the player's badge.
Task XpBar::levelUp() {
    bump(next, 1.1f);
    co_await wait(200ms);
    auto reached = content->group({.x = end});
    const auto wreath = reached->image(art::game["xpicon3"]);
    reached->text(std::to_string(shown.level + 1), {.y = -4, .size = 70, .color = brown, .maxWidth = 96});
    burst(*content, {end, 0});
    co_await wait(200ms);
    wreath->setFrame(art::game["xpicon"]);
    ++shown.level;
    // The reached disc lies over this badge until it moves away, so the following number is in
    // place when the badge shows again.
    nextLevel->set(std::to_string(shown.level + 1));
    bump(reached, 1.1f);
    co_await wait(200ms);
    // Both fills are emptied, as lookAhead may switch to the other bar below.
    plain.fill->x = towardsCity.fill->x = -barWidth;
    co_await move(reached, {.x = badge->x, .time = 300ms, .ease = Ease::inOut});
    level->set(std::to_string(shown.level));
    reached->remove();
    bump(badge, 1.2f);
    burst(*content, {badge->x, 0});
    lookAhead();
    co_await wait(200ms);
}
