/*
 * Draws a ladder of three tiers with a fill and an arrow that rise as spins are made, along with a
 * title, a perks panel and a reset countdown. The player's spin count decides the drawing:
 * initPosi sets it up at rest, and climb animates the last step and then redraws at rest. shown
 * remembers the count that was last drawn, so updateTiers can ignore a call without change.
 */
#include "game/daily/wheel_tiers.h"

#include "base/files.h"
#include "engine/engine.h"
#include "engine/move.h"
#include "game/kit/fitted_text.h"
#include "game/kit/ink.h"
#include "game/kit/shine.h"
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "game/state/player.h"

#include <array>

namespace {
constexpr int spinsATier = 3, mostSpins = 6;
constexpr float columnX = 150, barHeight = 290, topY = -590; // heights count from the first tier's badge

// By the spins into a tier: how far the fill lies below its bar.
float fillY(int spins) { return barHeight * std::array{1.f, 0.59f, 0.2f, 0.f}.at(static_cast<size_t>(spins)); }
} // namespace

WheelTiers::WheelTiers(Group& parent) : view(parent.group()) {
    const Point middle = screen().middle();
    tierGrp = view->group({.x = columnX - 300, .y = middle.y + 420, .alpha = 0});
    // The ladder is a group of its own because initPosi empties it at each redraw; the arrow is
    // its sibling, so it survives and stays on top.
    ladder = tierGrp->group();
    tierGrp->image(art::dailySpin["tierprogresstext"], {.y = topY - 100});
    tierGrp->image(art::dailySpin["timerbase"], {.y = topY - 160});
    timerText = fitted(*tierGrp, "", {.y = topY - 162, .size = 28, .color = black, .maxWidth = 150, .translate = false});
    fitted(*tierGrp, "RESETS IN", {.y = topY - 204, .size = 28, .maxWidth = 240, .outline = ink::line});
    arrowProgress = tierGrp->image(art::dailySpin["arrowprogress"], {.x = 100});
    tierInfotab = view->image(art::dailySpin["tierperks"], {.y = screen().height * 0.45f, .anchor = right, .alpha = 0});
    tierInfotab->x = screen().right() + tierInfotab->width;
    topTextGrp = view->group({.x = middle.x, .y = middle.y - 680, .alpha = 0});
    // Needs the ladder and the arrow, so it comes after both have been made.
    initPosi(player().getTierValues());
    topTierText(false);
    createTimer();

    move(tierGrp, {.x = columnX, .alpha = 1, .time = 400ms, .ease = Ease::out});
    move(tierInfotab, {.x = screen().right(), .alpha = 1, .time = 400ms, .ease = Ease::out});
    move(topTextGrp, {.y = middle.y - 380, .alpha = 1, .time = 400ms, .ease = Ease::out});
}

// The long bar always lies above the tier that is being climbed from, the short one between the other two.
void WheelTiers::initPosi(int spins) {
    shown = spins;
    // Spins 0 to 2 are tier 1, 3 to 5 tier 2, and 6 is tier 3. The count within a tier restarts at
    // 0 on reaching 3, but at 6 it stays 3 to keep the last bar full: 4 gives tier 2 with one
    // spin, 6 gives tier 3 with three.
    const int tier = spins / spinsATier + 1, into = spins == mostSpins ? spinsATier : spins % spinsATier;
    const float secondY = tier == 1 ? -390 : -200, shortY = tier == 1 ? -492 : -100;
    barY = tier == 1 ? -195 : -395;

    ladder->removeChildren();
    ladder->image(art::dailySpin["tierprogress2base"], {.y = shortY});
    if (tier > 1) ladder->image(art::dailySpin["tierprogress2"], {.y = shortY});
    ladder->image(art::dailySpin["tierprogressbase"], {.y = barY});
    // The fill slides behind a fixed mask, so lowering it makes the bar look emptier; at height 0
    // it is full.
    const auto maskingGroup = ladder->group({.y = barY});
    maskingGroup->setMask(loadPicture(engine().files->packs / "images/mask/tierprogressmask.jpg"));
    tierProgress = maskingGroup->image(art::dailySpin["tierprogress1"], {.y = fillY(into)});

    ladder->image(art::dailySpin[tier == 1 ? "tierdown" : "tier1up"]);
    ladder->image(art::dailySpin[tier == 1 ? "tier2lock" : tier == 2 ? "tier2down" : "tier2up"], {.y = secondY});
    ladder->image(art::dailySpin[tier == 3 ? "tierd3down" : "tier3lock"], {.y = topY});
    // A move still under way would otherwise carry the arrow off the place set next.
    stopMoves(arrowProgress);
    arrowProgress->y = markerY(into);
}

float WheelTiers::markerY(int spins) const {
    // The ends meet the badges: in tier 1, barY is -195, so the arrow goes from 0 to -390, the
    // second badge. Later it goes from -200 to -590, the top one. The count must be 0 to 3, as at
    // throws beyond that.
    return barY + std::array{195.f, 45.f, -60.f, -195.f}.at(static_cast<size_t>(spins));
}

void WheelTiers::updateTiers() {
    // A return to zero is not climbed; the listener in createTimer redraws that case.
    if (const int spins = player().getTierValues(); spins != shown && spins > 0) scope.start(climb(spins));
}

Task WheelTiers::climb(int spins) {
    // Here a finished tier counts as 3, not 0: the third spin gives 3 and the fourth 1. That lets
    // the bar fill completely before initPosi moves on to the next tier.
    const int into = (spins - 1) % spinsATier + 1;
    // Starts one spin lower whatever was drawn before, so a jump from 1 to 3 shows only the step
    // from 2 to 3.
    initPosi(spins - 1);
    move(tierProgress, {.y = fillY(into), .time = 1s});
    move(arrowProgress, {.y = markerY(into), .time = 1s});
    co_await wait(1s);
    topTierText(spins == spinsATier);
    if (spins == spinsATier) co_await wait(500ms);
    initPosi(spins);
    // The arrow has been placed anew by now, so the burst appears at the badge just reached: -200
    // after the third spin, -590 after the sixth.
    if (into == spinsATier) burst(*tierGrp, {0, arrowProgress->y});
}

void WheelTiers::topTierText(bool upgraded) {
    const int tier = player().getTier();
    topTextGrp->removeChildren();
    topTextGrp->image(art::dailySpin["topbar"]);
    // The upgrade banner gives way to the usual title after two seconds; in tier 3 the redraw
    // shows the banner again, so it stays.
    if (upgraded) scope.after(2s, [this] { topTierText(false); });
    if (upgraded || tier == 3) {
        // The clamp keeps the name within the two banners for tiers 2 and 3, even if the player's
        // tier still reads 1.
        topTextGrp->image(art::dailySpin[fmt::format("upgradetotier{}", std::clamp(tier, 2, 3))]);
        return;
    }
    topTextGrp->image(art::dailySpin[fmt::format("tier{}title", tier)], {.y = -22});
    fitted(*topTextGrp, "UPGRADE YOUR TIER FOR EXTRA REWADS & MORE BENEFITS", {.y = 24, .size = 34, .maxWidth = 880});
}

void WheelTiers::moveTierInfo(bool away) {
    // The panel is anchored at its right edge, so a shift by its full width puts it just off the
    // screen.
    move(tierInfotab, {.x = screen().right() + (away ? tierInfotab->width : 0), .time = 600ms});
}

void WheelTiers::createTimer() {
    if (player().getDailyTourTimer().value_or(0) <= 0) return;
    countdown = scope.every(1s, [this] {
        const auto left = static_cast<int>(player().getDailyTourTimer().value_or(0));
        // 3725 seconds show as 01 hours and 02 minutes. Clamping at zero keeps the last tick,
        // whose value is negative, from printing a minus sign before the text is hidden.
        timerText->set(fmt::format("{:02}{}  {:02}{}", std::max(0, left) / 3600, translated("H_left"),
                                   std::max(0, left) / 60 % 60, translated("M_left")));
        if (left >= 0) return;
        countdown.cancel();
        timerText->visible = false;
    });
    player().turned.listen(scope, [this] {
        // Acts only when the count has dropped back to zero while spins are still drawn; the
        // redraw sets shown to 0, so later calls do nothing.
        if (!shown || player().getTierValues() > 0) return;
        initPosi(0);
        topTierText(false);
    });
}
