/*
 * Picks the first suggestion that fits, in a fixed order: the daily spin if it is due, the
 * tournament, a card for one token in London, and otherwise the time left until the spin.
 */
#include "game/round/free_ways.h"

#include "game/shell/plural.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "rules/card_prices.h"

#include <cmath>

std::array<std::string, 2> freeWay() {
    auto& who = player();
    const double untilReward = secondsFrom(field(who.getExtraData(), "daily_spin_timer")).value_or(0) - who.getUTCTime();
    if (untilReward <= 0) return {translated("FREE_Daily Spin"), translated("Daily Spin")}; // as the lobby's icon says it

    constexpr double forAllRounds = 20 * 60; // the tournament's day may end before they are played
    const int rounds = who.getDTRoundsLeft();
    // An unknown timer counts as 1200 seconds and passes; a known one of 1199 does not.
    const bool tournament = who.getCurrentLevel() > 1 && who.getDailyTourTimer().value_or(forAllRounds) >= forAllRounds;
    if (tournament && rounds > 0)
        return {translated("Daily Tournament"),
                fmt::format("{} {}", rounds, counted(who.getDTIsFree() ? "free rounds left" : "rounds left", rounds))};

    constexpr int london = 1;
    static_assert(rules::roomCost(london) == 1, "as the text says");
    if (who.getActiveCity() != london && who.getCredits().value_or(0) >= 1)
        return {translated("London"), translated("1 card for 1 token")};
    // Rounded up, so that the last 0.4 seconds read as one second and not as zero.
    return {translated("Free tokens in"), clockTime(static_cast<int64_t>(std::ceil(untilReward)))};
}
