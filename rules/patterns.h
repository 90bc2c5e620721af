// What wins a card: a row, a column, a diagonal or the four corners.
#pragma once
#include "rules/balls.h"

#include <array>

namespace rules {

using Daubs = std::array<bool, cells>; // on a card, in the order of its cells

inline bool isBingo(const Daubs& daubs) {
    const auto line = [&](int first, int step) {
        for (int cell = 0; cell < 5; ++cell)
            if (!daubs[static_cast<size_t>(first + cell * step)]) return false;
        return true;
    };
    for (int i = 0; i < 5; ++i)
        if (line(i * 5, 1) || line(i, 5)) return true;
    return line(0, 6) || line(4, 4) || (daubs[0] && daubs[4] && daubs[20] && daubs[24]);
}

} // namespace rules
