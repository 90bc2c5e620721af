// What somebody has reached on a board: of a day's tournament, or of a week's league.
#pragma once
#include <cstdint>
#include <string>
#include <tuple>

namespace server {

struct Score {
    std::string uid;
    int points = 0;
    int64_t at = 0;                                        // since when, in ms since 1970
    static bool isBetter(const Score& a, const Score& b) { // of two equal ones the earlier
        if (a.points != b.points) return a.points > b.points;
        return std::tie(a.at, a.uid) < std::tie(b.at, b.uid);
    }
};

} // namespace server
