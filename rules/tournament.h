// The daily tournament's sets of rounds, of which the best one counts.
#pragma once
#include "base/record.h"

#include <vector>

namespace rules {

inline constexpr int roundsASet = 5;

// What each set has brought, from the cash of the day's rounds.
inline std::vector<int> scoresOfSets(const Record& rounds) {
    std::vector<int> scores;
    int played = 0;
    for (const Record& cash : rounds) {
        if (played++ % roundsASet == 0) scores.push_back(0);
        scores.back() = asWhole(int64_t{scores.back()} + asWhole(cash));
    }
    return scores;
}

} // namespace rules
