/*
 * Opens the reconnect windows; one flag carries the loss of eight cards to a later call, which
 * clears it, free card or not.
 */
#include "game/round/lost_line.h"

#include "game/kit/reconnect_ui.h"
#include "game/state/player.h"

#include <utility>

static bool eightWereLost = false;

void tellOfLostLine(size_t cards, bool wasAway) {
    eightWereLost = cards == 8;
    reconnectUI().create(!wasAway);
}

void tellOfFreeGame() {
    const bool free = whole(player().getSpecials(), "card") > 0;
    if (std::exchange(eightWereLost, false) && free) reconnectUI().reconnectEightCardUI();
}
