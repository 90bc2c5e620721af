#include "game/state/boosts.h"

#include <cmath>

bool Boosts::getBoosterActive(int kind) const {
    constexpr int grace = 3540; // a boost serves rounds for 59 minutes after its time
    if (kind < 1 || kind > static_cast<int>(tables::boosts.size())) return false;
    if (getVIP() && kind != tables::autoDaub) return true;
    const double ends = std::round(number(records.getActiveBoostTime(), tables::boosts[kind - 1]));
    return ends > 0 && std::round(days.getUTCTime()) < std::round(ends / 1000 + grace);
}

// What ends leaves nothing to the next membership.
void Boosts::setVIP(bool flag, double until) {
    const bool ended = vip && !getVIP();
    if (ended || !flag) resetLastFreeCards();
    vip = flag;
    vipEnds = until;
}

bool Boosts::getAutoPowerUp() {
    if (!preferences.has("autoPower")) setAutoPowerUp(true);
    return asFlag(preferences.get("autoPower"), true);
}
