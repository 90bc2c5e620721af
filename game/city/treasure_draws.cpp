/*
 * Reads a treasure's contents from the server's record and splits each amount into steps. Each
 * pickTreasureDraw() then reveals one step of one kind, until all caps are reached.
 */
#include "game/city/treasure_draws.h"

#include "rules/looks.h"

#include <algorithm>

namespace {
using enum Balance;

// A negative amount counts as none.
int held(const Record& rewards, std::string_view name) { return std::max(0, whole(rewards, name)); }
} // namespace

Treasure::Treasure(const Record& rewards)
    : amounts{held(rewards, "token"), held(rewards, "cash"), held(rewards, "powerUps")}, dailyToken(held(rewards, "dailyToken")),
      frame(rules::cityLook(whole(rewards, "frameId"))), avatar(rules::cityLook(whole(rewards, "avatarId"))),
      daub(rules::cityLook(whole(rewards, "dauberId"))) {}

// Half of the draws are cash, a quarter each tokens and power-ups.
TreasureDraws::TreasureDraws(const Amounts& amounts, int treasureSize) {
    constexpr std::array order{cash, tokens, powerUps};
    const int64_t size = treasureSize;
    // Each share is rounded, so the sum can be too high: size 10 gives 5, 3 and 3, and cash gives
    // one back, which leaves 4, 3 and 3.
    std::array shares{(size + 1) / 2, (size + 2) / 4, (size + 2) / 4};
    const int64_t excess = shares[0] + shares[1] + shares[2] - size; // from rounding
    const auto giver = std::find_if(shares.begin(), shares.end(), [&](int64_t share) { return share > excess; });
    if (excess > 0 && giver != shares.end()) *giver -= excess;

    for (size_t i = 0; i < order.size(); ++i) {
        const int64_t cap = amounts[order[i]], draws = std::max<int64_t>(shares[i], 1);
        // Rounded up, so that the planned draws suffice: 100 in 3 draws has step 34 and shows 34,
        // 68, 100.
        kinds[index(order[i])] = {.cap = cap, .step = (cap + draws - 1) / draws};
    }
}

Balance TreasureDraws::pickTreasureDraw(int chance) {
    const auto order = chance <= 33   ? std::array{tokens, cash, powerUps}
                       : chance <= 66 ? std::array{cash, tokens, powerUps}
                                      : std::array{powerUps, cash, tokens};
    for (const Balance which : order) {
        Kind& kind = kinds[index(which)];
        // A kind that is used up passes its draw to the next in order.
        if (kind.revealed >= kind.cap) continue;
        kind.revealed = std::min(kind.cap, kind.revealed + kind.step);
        return which;
    }
    return none;
}
