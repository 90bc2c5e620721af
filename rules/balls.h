// The balls, and the cells of a card: 15 numbers for each of its five columns.
#pragma once
#include <algorithm>
#include <string>

namespace rules {

inline constexpr int balls = 75;
inline constexpr int cells = 25, freeCell = 12; // from top to bottom, column by column; the free one counts as daubed

// The letter over a number's column: "b", "i", "n", "g" or "o".
inline std::string columnOf(int number) { return std::string(1, "bingo"[std::clamp((number - 1) / 15, 0, 4)]); }

} // namespace rules
