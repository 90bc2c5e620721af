// The player's levels.
#pragma once
#include <array>

namespace rules {

inline constexpr int levelCount = 115;

// The experience at which each level begins: experience[level - 1]. Slow and even up to level 40, steep from there.
inline constexpr auto experience = [] {
    std::array<int, levelCount> starts{};
    for (int level = 2; level <= levelCount; ++level) {
        const int steep = level - 40;
        starts[level - 1] = steep <= 0 ? 50 + 25 * level * (level - 1) : 39050 + 1372 * steep + 1300 * steep * steep;
    }
    return starts;
}();
static_assert(experience[1] == 100 && experience[4] == 550 && experience[39] == 39050 && experience[114] == 7454450);

} // namespace rules
