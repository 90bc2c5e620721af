/*
 * Shows a city's buildings as a bar with a label, both read from the player at each update(). A
 * negative count stands for a finished city and is drawn as full.
 */
#include "game/profile/building_bar.h"

#include "game/kit/ink.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

BuildingBar::BuildingBar(Group& parent, Point at, const Look& look, int city)
    : view(parent.group({.x = at.x, .y = at.y})), whenFull(look.whenFull), city(city) {
    bar.addMaskToProgress(
        {.group = view, .texture = art::profile, .backFrameName = look.back, .frameName = look.fill, .maskPath = look.mask});
    // Made after the bar, whose width it needs.
    label = view->text("", {.y = -2, .size = 36, .maxWidth = bar.progress->width - 20, .outline = ink::line});
}

void BuildingBar::update() {
    constexpr int all = rules::buildingCount;
    const int count = player().getCollectionCountArray(city), built = count < 0 ? all : count;
    bar.updateProgress({.playerProgress = built, .maximumProgress = all});
    // A count of 3 gives "3/5"; 5 or -1 gives the full text, or "5/5" if there is none.
    label->set(built == all && !whenFull.empty() ? translated(whenFull) : fmt::format("{}/{}", built, all));
}
