#include "game/round/lost_line.h"

#include "game/kit/reconnect_ui.h"
#include "game/round/eight_cards.h"

void tellOfLostLine(size_t cards, bool wasAway) {
    if (cards == 8 && EightCards::makeGood()) reconnectUI().reconnectEightCardUI();
    else reconnectUI().create(!wasAway);
}
