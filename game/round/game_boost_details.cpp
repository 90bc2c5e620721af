/*
 * Draws six icons and tells whether a boost works. The answer of isActive() has two sources: what
 * worked when the panel was built is kept in begun for the whole round, and anything later is
 * looked up with the player at each question. Lighting an icon is display only and does not change
 * that answer.
 */
#include "game/round/game_boost_details.h"

#include "engine/engine.h"
#include "game/kit/texture_manager.h"
#include "game/shell/config.h"
#include "game/state/player.h"

namespace {
constexpr float dim = 0.5f, gap = 10;

struct BoostIcon {
    rules::Boost boost;
    const char* frame;
};
// In the order of their places.
constexpr BoostIcon boostIcons[]{{rules::doubleXp, "2xxpicon"},
                                 {rules::daubAlert, "doubalert"},
                                 {rules::autoDaub, "autodoubicon"},
                                 {rules::autoBingo, "autobingoicon"}};
} // namespace

GameBoostDetails::GameBoostDetails(Group& parent, const GameDetails& round) : isTour(round.isTour) {
    auto panel = parent.group({.y = screen().height * 0.4f});
    const auto base = panel->image(art::game["boosterbase"]);
    const Point size = art::game.size(boostIcons[0].frame);
    int placed = 0;
    const auto icon = [&](const std::string& frame, bool lit = false) {
        // Two columns and three rows, filled from the left: placed = 3 gives half a step to the
        // right and y = 0, the middle row, and placed = 4 starts the row below it.
        const float x = (placed % 2 - 0.5f) * (size.x + gap), y = (placed / 2 - 1) * (size.y + gap);
        ++placed;
        return panel->image(art::game[frame], {.x = x - 8, .y = y - 4, .alpha = lit ? 1 : dim});
    };
    // Boosts count from 1, the arrays from 0. The same answer is stored in begun and lights the
    // icon, so the two agree at the start.
    for (const auto& [boost, frame] : boostIcons) boosts[boost - 1] = icon(frame, begun[boost - 1] = worksNow(boost));
    payout = icon("2xpayouticon");
    chest = icon("treasureboxicon" + (round.active > 1 ? std::to_string(round.active) : ""));
    chests = panel->text("", {.x = chest->x + 30, .y = chest->y + 30, .size = 40, .translate = false, .outline = 0.15f});

    const float place = config.isIphoneX() ? base->width - 30 : base->width / 2;
    panel->x = -base->width;
    move(panel, {.x = place, .time = 500ms});
    player().timersChanged.listen(scope, [this] { // what was bought just before the round may arrive in it
        for (const auto& [boost, frame] : boostIcons)
            if (worksNow(boost)) activate(boost);
    });
}

bool GameBoostDetails::worksNow(rules::Boost boost) const {
    // In the tournament autoDaub and autoBingo are refused even while their time is running; the
    // other boosts work as usual.
    const bool againstTheRules = isTour && (boost == rules::autoDaub || boost == rules::autoBingo);
    return !againstTheRules && player().getBoosterActive(boost);
}

void GameBoostDetails::light(const Ref<Image>& icon) {
    if (icon->alpha == 1) return;
    scope.after(300ms, [icon] {
        // The size is read before the icon grows by 10, so that it shrinks back to exactly what it
        // was.
        icon->alpha = 1;
        const float width = icon->width, height = icon->height;
        icon->width += 10, icon->height += 10;
        move(icon, {.width = width, .height = height, .time = 300ms});
    });
}

void GameBoostDetails::incrementBox() {
    ++_count;
    chest->alpha = 1;
    // The text reads _count when it is written, not when it is ordered: with two boxes 100 ms
    // apart, both calls write x2.
    scope.after(300ms, [this] { chests->set(fmt::format("x{}", _count)); });
}
