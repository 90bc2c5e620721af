// The weekly leagues: leagues[id - 1]. A player belongs to the first league whose highest count isn't passed.
#pragma once
#include <array>
#include <string_view>

namespace rules {

struct League {
    int lowest, highest;        // bingos in the week
    int powerUps, tokens, cash; // the reward at its end
};

inline constexpr int leagueCount = 5;
// Part of the names of frames, as in "bronze_icon".
inline constexpr std::array<std::string_view, leagueCount> leagueNames{"bronze", "silver", "gold", "platinum", "diamond"};
inline constexpr std::array<League, leagueCount> leagues{{
    {1, 10, 0, 0, 5000},
    {11, 25, 0, 20, 10000},
    {26, 50, 10, 50, 20000},
    {51, 75, 30, 75, 30000},
    {75, 1000, 50, 100, 50000},
}};

} // namespace rules
