/*
 * Tells whether boosts and VIP are in force by comparing end times with the clock of days.
 */
#include "game/state/boosts.h"

#include <cmath>

bool Boosts::getBoosterActive(int kind) const {
    if (kind < 1 || kind > static_cast<int>(rules::boosts.size())) return false;
    if (getVIP() && rules::comesWithVip(kind)) return true;
    // The end is in ms, the clock in seconds: 90000 becomes 90, plus the grace. An end of 0 means
    // no boost.
    const double ends = std::round(number(records.getActiveBoostTime(), rules::boosts[kind - 1]));
    return ends > 0 && std::round(days.getUTCTime()) < std::round(ends / 1000 + rules::boostGrace);
}

// What ends leaves nothing to the next membership.
void Boosts::setVIP(bool flag, double until) {
    // Read before vip and vipEnds change, since getVIP() uses both.
    const bool ended = vip && !getVIP();
    if (ended || !flag) resetLastFreeCards();
    vip = flag;
    vipEnds = until;
}

bool Boosts::getAutoPowerUp() {
    if (!preferences.has("autoPower")) setAutoPowerUp(true);
    return asFlag(preferences.get("autoPower"), true);
}
