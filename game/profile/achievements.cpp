/*
 * Fills a scrolling list with one row for each city and shows above it how many are completed.
 * Both looks of a row are built once, one upon the other, and update() only switches between them
 * and refreshes the bars and the count. The place in the list comes from the bookmarks and goes
 * back there when the tab is destroyed.
 */
#include "game/profile/achievements.h"

#include "game/kit/new_button.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

namespace {
constexpr BuildingBar::Look barLook{"achievementprogressbase", "achievementprogressbar",
                                    "images/mask/achievementprogressmask.jpg"};
constexpr Box area{-706, -396, 634, 436}; // of the list
constexpr float rowStep = 120, barX = 230, rewardX = 540;
constexpr int usualTreasure = 5;
} // namespace

Achievements::Achievements(Popup& window, Bookmarks& bookmarks)
    : Tab(window, "achievementtitle", "Achievements"), bookmarks(bookmarks) {
    const auto badge = view->group({.x = 500, .y = -446});
    badge->image(art::profile["achievementcount"]);
    achievementCountText = badge->text("", {.y = -3, .size = 32, .color = ink::brown});

    // The content ends where the last row does: each row takes 120, and 10 are left free at the
    // top.
    list = scrollView(*view, {.x = area.left,
                              .y = area.top,
                              .width = area.width(),
                              .height = area.height(),
                              .contentWidth = area.width(),
                              .contentHeight = rowStep * rules::cityCount + 10,
                              .horizontal = false});
    for (int city = 1; city <= rules::cityCount; ++city) addRow(city);
    list->scrollTo(bookmarks.achievements, 0ms);
    // The up arrow has way -1 and moves the list by -720, six rows. The window is 832 high and
    // shows nearly seven, so about one row stays in sight as a landmark.
    for (const float way : {-1.0f, 1.0f})
        pressable(*view, art::profile[way < 0 ? "arrowup" : "arrowdown"], {area.right + 42, 26 + way * 356},
                  [this, way] { list->scrollTo(list->offset() + Point{0, way * 6 * rowStep}, 300ms); });
}

void Achievements::addRow(int city) {
    // The row's y is its middle: 70 for city 1, 190 for city 2.
    const auto row = list->content->group({.x = area.width() / 2, .y = rowStep * (static_cast<float>(city) - 0.5f) + 10});
    // The words come already translated or are plain numbers, so the text must not translate them
    // again.
    const auto write = [](Group& parent, std::string_view words, float x, Point anchor, float room) {
        parent.text(words,
                    {.x = x, .y = -4, .size = 42, .anchor = anchor, .maxWidth = room, .translate = false, .outline = ink::line});
    };
    const auto open = row->group(), completed = row->group();
    open->image(art::profile["achievementlist"]);
    open->image(art::profile["achievementbingotoken"], {.x = rewardX - 36, .y = -4});
    // Written once, when the row is built; update() doesn't touch it. A city without a known count
    // shows 5.
    write(*open, std::to_string(player().getCityTreasureCount(city).value_or(usualTreasure)), rewardX + 14, left, 80);
    completed->image(art::profile["achievementlistcomplete"]);
    completed->image(art::profile["tick"], {.x = barX, .y = -3});
    write(*completed, translated("Claimed"), rewardX, centre, 190);
    write(
        *row,
        fmt::format(fmt::runtime(translated("{city} City Completion")), fmt::arg("city", translated(player().getCityName(city)))),
        -624, left, 660);
    // The bar hangs in the open look and so disappears with it.
    rows.push_back({city, open, completed, BuildingBar(*open, {barX, -2}, barLook, city)});
}

void Achievements::opened() {
    logProfileEvent("achievements_tab", {{"achievementsCompleted", player().getAchievementsCompleted()}});
}

void Achievements::update() {
    for (Row& row : rows) {
        // A negative count marks a city whose treasure is taken. With all buildings up but the
        // treasure still there, the count is 5 and the row stays open with a full bar.
        row.completed->visible = player().getCollectionCountArray(row.city) < 0;
        row.open->visible = !row.completed->visible;
        row.bar.update();
    }
    achievementCountText->set(fmt::format("{}/{}", player().getAchievementsCompleted(), rules::cityCount));
}
