/*
 * Builds a shape from surfaces with clear() and add(), lets widen() derive a thicker one from it,
 * and paints either in a colour. Every step works on rows of width bytes without gaps, while
 * surfaces are walked by their own pitch, which may be larger.
 */
#include "engine/inside/coverage.h"

#include "engine/inside/texture.h"

#include <SDL_surface.h>
#include <algorithm>
#include <cmath>
#include <cstring>

namespace {
// To ink + share, where that is more. On copies the processor does it in one step.
void raiseEight(int16_t* values, const int16_t* ink, int16_t share) {
    int16_t held[8], more[8];
    std::memcpy(held, values, sizeof held);
    std::memcpy(more, ink, sizeof more);
    for (int i = 0; i < 8; ++i) held[i] = std::max(held[i], static_cast<int16_t>(more[i] + share));
    std::memcpy(values, held, sizeof held);
}
} // namespace

void Coverage::clear(int wide, int high) {
    width = wide, height = high;
    shares.assign(static_cast<size_t>(width) * height, 0);
}

void Coverage::add(const SDL_Surface& shape, int left, int top) {
    const int from = std::max(0, -left), to = std::min(shape.w, width - left);
    // Clipped to the area: with left at -3 the first three columns are skipped. Overlapping
    // letters add up and stop at 255, so 200 and 100 give 255 instead of wrapping around.
    for (int y = std::max(0, -top); y < std::min(shape.h, height - top); ++y) {
        const auto* more = static_cast<const uint8_t*>(shape.pixels) + y * shape.pitch;
        auto* row = shares.data() + (top + y) * width;
        for (int x = from; x < to; ++x) row[left + x] = static_cast<uint8_t>(std::min(255, row[left + x] + more[x]));
    }
}

// The pen is set down on every pixel of the edge. The more of that pixel is covered, the further out the edge lies, and the
// further the pen reaches.
void Coverage::widen(const Coverage& shape, int radius) {
    width = shape.width, height = shape.height, shares = shape.shares;
    // Rows of the pen are filled up to whole groups of eight for raiseEight(): radius 3 gives 7
    // columns in 8, radius 4 gives 9 in 16.
    const int side = 2 * radius + 1, stride = (side + 7) / 8 * 8;
    std::vector<int16_t> pen(static_cast<size_t>(stride) * side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < stride; ++x) {
            const double inside = radius - std::sqrt((x - radius) * (x - radius) + (y - radius) * (y - radius));
            // 255 well inside, 0 on the circle, -255 a pixel or more outside. Added to a share of
            // 255 this still covers fully at the radius and fades to nothing one pixel further;
            // the filled-up columns never raise anything.
            pen[y * stride + x] = static_cast<int16_t>(std::clamp(inside, -1.0, 1.0) * 255);
        }
    const int wide = width + stride;
    reached.assign(static_cast<size_t>(wide) * (height + side), 0); // with room around for the pen
    const auto full = [&](int x, int y) { return x >= 0 && x < width && y >= 0 && y < height && shares[y * width + x] == 255; };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const int16_t share = shares[y * width + x];
            // Empty pixels and those with four full neighbours need no pen. Beyond the border
            // nothing is full, so a shape that touches it has an edge there.
            if (share == 0 || (full(x - 1, y) && full(x + 1, y) && full(x, y - 1) && full(x, y + 1))) continue;
            int16_t* to = &reached[y * wide + x];
            for (const int16_t *ink = pen.data(), *end = ink + pen.size(); ink != end; ink += stride, to += wide)
                for (int step = 0; step < stride; step += 8) raiseEight(to + step, ink + step, share);
        }
    for (int y = 0; y < height; ++y) {
        auto* row = shares.data() + y * width;
        // The pen was set down with its corner at the pixel, so its centre lies radius further
        // right and down. Sums reach 510 and are cut to 255; skipped inner pixels keep at least
        // their own share.
        std::transform(row, row + width, &reached[(y + radius) * wide + radius], row,
                       [](int16_t own, int16_t around) { return static_cast<uint8_t>(std::clamp<int16_t>(around, own, 255)); });
    }
}

void Coverage::paint(SDL_Surface& paper, uint32_t color, int right, int down) const {
    const int from = std::max(0, right), to = std::min(width, width + right);
    for (int y = std::max(0, down); y < std::min(height, height + down); ++y) {
        auto* row = reinterpret_cast<uint32_t*>(static_cast<uint8_t*>(paper.pixels) + y * paper.pitch);
        const auto* covered = shares.data() + (y - down) * width;
        for (int x = from; x < to; ++x) {
            const uint8_t share = covered[x - right];
            if (share == 0) continue;
            const uint32_t ink = share == 255 ? color : dimmed(color, share);
            // Opaque ink replaces the paper. Otherwise the paper keeps what the ink's alpha
            // leaves: 127 of 255 under an alpha of 128.
            row[x] = ink >> 24 == 255 ? ink : ink + dimmed(row[x], 255 - (ink >> 24));
        }
    }
}
