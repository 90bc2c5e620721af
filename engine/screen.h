// The visible area. Landscape, at least 1920 by 1080 units, longer on long phones, higher on tablets. Layouts hang on its
// edges and its centre. Full-screen layers reach a unit past every edge.
#pragma once
#include "base/geometry.h"

struct Screen {
    float width = 1920, height = 1080;
    float left() const { return 0; }
    float top() const { return 0; }
    float right() const { return width; }
    float bottom() const { return height; }
    Point middle() const { return {width / 2, height / 2}; }

    // The content area of a screen with these pixels, read once at the start.
    static Screen forPixels(float pixelsWide, float pixelsHigh) {
        const float longer = std::max(pixelsWide, pixelsHigh), shorter = std::min(pixelsWide, pixelsHigh);
        const float r = longer / std::max(shorter, 1.0f);
        return {1920 * std::max(1.0f, r / 1.78f), 1080 * std::max(1.0f, 1.78f / r)};
    }
};
