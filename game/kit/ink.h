// White words on coloured art have an outline in the dark of what they stand on:
//
//   view->text("Continue", {.outline = ink::line, .outlineColor = ink::green});
#pragma once
#include "base/geometry.h"

namespace ink {
inline constexpr float line = 0.15f; // of the size of the letters
inline constexpr Color panel = rgb(0x1E1450), blue = rgb(0x0A2B70), violet = rgb(0x2F0E66), green = rgb(0x0B4A20),
                       gold = rgb(0x713004), red = rgb(0x5E0820);
inline constexpr Color brown = rgb(0x873B21); // of plain words on cream and gold
} // namespace ink
