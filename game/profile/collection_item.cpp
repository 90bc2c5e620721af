/*
 * Fills a paged grid with one card per city and reports the player's collections when the tab is
 * opened. The pager calls addCity for every cell it builds and keeps the function it returns,
 * which brings that cell's building bar up to date at each refresh. The page to start on is read
 * from the shared bookmarks, and the destructor writes the last one back to them.
 */
#include "game/profile/collection_item.h"

#include "game/kit/fitted_text.h"
#include "game/profile/building_bar.h"
#include "game/state/player.h"

namespace {
constexpr BuildingBar::Look barLook{"collectionprogressbase", "collectionprogressbar", "images/mask/collectionprogressmask.jpg",
                                    "Completed"};

// Items count from 0 and cities from 1, so item 0 is city 1.
PagerOptions::Refresh addCity(Group& cell, size_t item) {
    const int city = static_cast<int>(item) + 1;
    const auto card = cell.image(art::profile["collectioncity" + std::to_string(city)], {.y = -34});
    fitted(cell, player().getCityName(city), {.y = card->y - card->height / 2 + 36, .size = 38, .maxWidth = card->width - 50});
    const float below = card->y + card->height / 2 + 38;
    cell.image(art::profile["collectionicon1"], {.x = -134, .y = below});
    // The bar moves into the closure, which the pager keeps as long as the page.
    return [bar = BuildingBar(cell, {32, below}, barLook, city)]() mutable { bar.update(); };
}
} // namespace

CollectionItem::CollectionItem(Popup& window, Bookmarks& bookmarks)
    : Tab(window, "collectiontitle", "City Completion"), bookmarks(bookmarks), pager(*view, {.y = 22,
                                                                                             .count = rules::cityCount,
                                                                                             .columns = 3,
                                                                                             .page = bookmarks.cityPage,
                                                                                             .step = {430, 404},
                                                                                             .pageWidth = 1300,
                                                                                             .fill = addCity}) {}

void CollectionItem::opened() {
    Record more = Record::object();
    // Anything but a list leaves the key out of the event.
    if (const Record& held = field(player().getProfileData(), "collections"); held.is_array())
        more["collections"] = writeRecord(held);
    logProfileEvent("collection_tab", more);
}
