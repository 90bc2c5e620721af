/*
 * Decides after a purchase what fills the wait, and runs it. openNext takes a turn, checks whether
 * its window may come, and starts one of the private stories in the scope. The story opens its
 * window in the parent and reports back through the answers; the notice and the dimmed screen are
 * left for the destructor to clear.
 */
#include "game/round/waiting_offers.h"

#include "engine/engine.h"
#include "game/daily/power_up_spinner.h"
#include "game/kit/texture_manager.h"
#include "game/kit/veil.h"
#include "game/offers/ads_in_app_popup.h"
#include "game/shell/config.h"
#include "game/state/player.h"
#include "game/store/worthwhile.h"

WaitingOffers::~WaitingOffers() {
    engine().holdPicture(); // with what was open
    scope.close();
    notice->remove();
    lighten(dim);
}

// The wheel has its turns first, then the popup, then both counts start again. With 2 wheels and 1
// popup, and counts that rise by one, the turns run wheel, wheel, popup, wheel. In a simulator the
// popup's part is left out.
WaitingOffers::Turn WaitingOffers::takeTurn() {
    auto& who = player();
    who.getIsPurchased(); // from now on the payers' numbers hold
    const auto [wheels, popups] = who.getAlterNativeData();
    if (who.getSpinCount() >= wheels && who.getInviteCount() < popups && !config.isSimulator()) {
        who.setInviteCount();
        return Turn::popup;
    }
    if (who.getSpinCount() >= wheels) { // both had their turns
        who.resetSpin();
        who.resetInvite();
    }
    who.setSpinCount();
    return Turn::wheel;
}

void WaitingOffers::openNext(Millis left) {
    constexpr Millis forBoth = 11s; // the notice, and the wheel until it closes
    // Taken before the checks below, so a turn counts even when they open nothing.
    const auto turn = takeTurn();
    const bool known = player().getSHOWFortuneWheel(), lacks = player().getPowerUpsCount() <= player().outOfPowerupCountFun();
    if (turn == Turn::popup) return scope.start(runOutOffer());
    if (!usesPowerUps() || !(known || lacks) || !player().mayCome(Uninvited::wheel)) return;
    player().nowComes(Uninvited::wheel);
    // The notice is worth its time only to a player new to the wheel: with 8 seconds left the
    // wheel opens at once, with 20 the introduction comes first.
    scope.start(known || left < forBoth ? turnWheel() : introduceWheel());
}

Task WaitingOffers::runOutOffer() {
    if (!AdsInAppPopup::hasUseForOne()) co_return;
    if (player().mayCome(Uninvited::offer)) dim = shade(*parent, 0.5f);
    // A copy on the story's own frame, because the members are gone once finished() has run.
    const Answers kept = answers; // the last of them ends this object
    if (co_await AdsInAppPopup::createPopup(parent, {.leave = kept.leave, .gone = kept.gone})) kept.finished();
}

// The first time, to a player who has hardly any power-ups left.
Task WaitingOffers::introduceWheel() {
    notice = parent->group();
    darken(*notice, veils::deep)->y -= art::cardSelection.size("Nextround_bar").y; // the countdown stays in sight
    const auto middle = screen().middle();
    const auto grow = [&](const char* words, float y, float size) {
        const auto text = notice->text(words, {.x = middle.x,
                                               .y = middle.y + y,
                                               .size = size,
                                               .color = rgb(0xFFD94A),
                                               .maxWidth = screen().width * 0.7f,
                                               .alpha = 0.2f});
        return move(text, {.scale = 1.3f, .alpha = 1, .time = 250ms});
    };
    if (player().getPowerUpsCount() == 0) co_await grow("You are out of powerups.", -60, 55);
    // Not awaited, so this line grows while the wait below already runs; the line before it is
    // awaited and finishes first.
    grow("Try the fortune spinner and get items worth upto", 40, 45);
    co_await wait(2500ms);
    leaveDusk(notice, veils::deep);
    notice->remove();
    co_await turnWheel();
}

Task WaitingOffers::turnWheel() {
    // Noted before the wheel opens, so that later turns go to it without the introduction.
    player().setSHOWFortuneWheel(1);
    const Answers kept = answers;
    if (co_await PowerUpSpinner::spinnerTab(parent, {.embedded = true, .onSpinStart = kept.leave})) kept.finished();
}
