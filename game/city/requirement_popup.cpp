/*
 * Lays out the price card beside a building and keeps it in step with what the player can pay. The
 * constructor creates both states at once, black counts with red copies over them and a Build
 * button with a grey twin. After that refresh() only switches visibility, from a BuildingCost made
 * anew on each call, and shrink() takes the card away.
 */
#include "game/city/requirement_popup.h"

#include "game/city/city_art.h"
#include "game/kit/audio_manager.h"
#include "game/kit/fitted_text.h"
#include "game/shell/regional.h"

namespace {
constexpr Color red = rgb(0xFF1F30);
constexpr float column = 76, buttonY = 88, fromBuilding = 20;

// An icon with its count under it.
Ref<Group> need(Group& parent, float x, const Frame& icon, int count, Color color) {
    const auto view = parent.group({.x = x});
    if (color == red) view->circle({.y = -38, .radius = 40, .color = rgb(0xFF6478)}); // red banknotes look like a chest
    view->image(icon, {.y = -38, .scale = 1.25f});
    fitted(*view, "x" + grouped(count), {.y = 18, .size = 36, .color = color, .maxWidth = 165, .translate = false});
    return view;
}

Task blink(Ref<Group> marks) {
    // Runs without an end, so it has to be started in the scope of the group that it blinks.
    for (bool on = true;; on = !on) co_await move(marks, {.alpha = on ? 1 : 0, .time = 500ms});
}
} // namespace

RequirementPopup::RequirementPopup(Group& page, int city, int building, Point at, std::function<void()> onBuild)
    : building(building), city(city) {
    // Its corner is at the building, and it opens towards the middle of the screen.
    const Point half = art::cityBuild.size("requirement_base") * 0.5f;
    // Past the middle of the screen the sign turns. For a building at x 900 on a screen 1000 wide,
    // across is -1, and the card's centre lies half its width to the left.
    const float across = at.x > screen().middle().x ? -1 : 1, down = at.y > screen().middle().y ? -1 : 1;
    buildPopupGroup = page.group({.x = at.x, .y = at.y + down * fromBuilding, .scale = 0, .alpha = 0.1f});
    move(buildPopupGroup, {.scale = 1, .alpha = 1, .time = 150ms});
    const auto view = buildPopupGroup->group({.x = across * half.x, .y = down * half.y});
    view->image(art::cityBuild["requirement_base"])->onTouch([](const Touch&) { return true; });
    view->text("Requirement", {.y = -108, .size = 35, .color = black, .maxWidth = 280});

    const BuildingCost cost(city, building);
    // Below a million the columns stand at -76 and 76; from a million on at -84 and 60.
    const float aside = cost.cash < 1'000'000 ? 0 : 16; // long prices need room
    need(*view, -column - aside / 2, collectionIcon(city), cost.items, black);
    need(*view, column - aside, art::cityBuild["cash"], cost.cash, black);
    // Both red copies blink through the alpha of this one group, in step, which leaves the visible
    // flag of each free for refresh().
    const auto marks = view->group({.alpha = 0});
    lackingItems = need(*marks, -column - aside / 2, collectionIcon(city), cost.items, red);
    lackingCash = need(*marks, column - aside, art::cityBuild["cash"], cost.cash, red);
    marks->scope().start(blink(marks));

    buildBtn = newButton(*view, {.up = art::cityBuild["req_buildup"],
                                 .down = art::cityBuild["req_builddown"],
                                 .y = buttonY,
                                 .onRelease = std::move(onBuild),
                                 .txt = {.text = "Build", .size = 50, .outlineColor = ink::green},
                                 .sound = sounds::BTN_BUILD});
    greyBtn = greyButton(*view, "req_buildup_grey", {0, buttonY}, {.text = "Build", .size = 50});
    refresh();
}

bool RequirementPopup::refresh() const {
    // A closed popup has none of the refs that are used below.
    if (!buildPopupGroup) return false;
    const BuildingCost cost(city, building);
    // Compared before the flags are overwritten; afterwards there would be no difference left to
    // report.
    const bool changed = lackingItems->visible != cost.lacksItems || lackingCash->visible != cost.lacksCash;
    buildBtn->visible = cost.affordable;
    greyBtn->visible = !cost.affordable;
    lackingItems->visible = cost.lacksItems;
    lackingCash->visible = cost.lacksCash;
    return changed;
}

void RequirementPopup::shrink() const {
    // Off first, so that a press on the shrinking card can't start onBuild.
    buildBtn->setEnabled(false);
    // The callback holds its own Ref to the group, so this object may be replaced before the
    // animation ends.
    move(buildPopupGroup, {.scale = 0, .alpha = 0, .time = 150ms}).then([view = buildPopupGroup] { view->remove(); });
}
