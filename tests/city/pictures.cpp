// The cities' pictures against the places that the game knows.
#include "rules/cities.h"
#include "tests/support/picture.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <vector>

namespace {
struct Pixel {
    int x, y;
};
struct Edge { // across the rim of a dark shape
    Pixel inside, outside;
};

float brightness(Color color) { return color.r + color.g + color.b; }

// Walks over every second pixel and looks two pixels to each side. Where a dark pixel has a
// neighbour that is not dark, the pair spans the rim: the point two steps back and the one two
// steps on, four pixels apart. The margin of two keeps all these reads inside the shape.
std::vector<Edge> rimOf(const Pixels& shape) {
    const auto dark = [&](int x, int y) {
        // Compares the sum of the three channels only, with some tolerance for blended pixels.
        return shape.isOpaque(x, y) && std::abs(brightness(shape.at(x, y)) - brightness(rgb(0x262058))) < 0.1f;
    };
    std::vector<Edge> rim;
    for (int y = 2; y < shape.height() - 2; y += 2)
        for (int x = 2; x < shape.width() - 2; x += 2) {
            if (!dark(x, y)) continue;
            for (const Pixel step : {Pixel{2, 0}, {-2, 0}, {0, 2}, {0, -2}})
                if (!dark(x + step.x, y + step.y)) rim.push_back({{x - step.x, y - step.y}, {x + step.x, y + step.y}});
        }
    return rim;
}

// Greatest where the rim lies on the building's dark outline.
float contrast(const Pixels& city, const std::vector<Edge>& rim, Pixel corner) {
    // The corner carries a point of the shape over into the city's picture.
    const auto light = [&](Pixel at) { return brightness(city.at(corner.x + at.x, corner.y + at.y)); };
    float sum = 0;
    for (const Edge& edge : rim) sum += light(edge.outside) - light(edge.inside);
    // The mean makes small and large shapes comparable. Without any rim this is 0 / 0, and since
    // no comparison with NaN holds, such a shape fails the test.
    return sum / static_cast<float>(rim.size());
}
} // namespace

TEST(CityPictures, every_dark_shape_lies_on_its_building) {
    for (int number = 1; number <= rules::cityCount; ++number) {
        const auto name = fmt::format("build/packs/images/allcities/city{0}/city{0}", number);
        const Pixels city(name + ".jpg");
        ASSERT_EQ(city.width(), rules::pictureSize.x);
        ASSERT_EQ(city.height(), rules::pictureSize.y);
        for (int building = 1; building <= rules::buildingCount; ++building) {
            SCOPED_TRACE(fmt::format("city {}, building {}", number, building));
            const Pixels shape(fmt::format("{}_b{}.png", name, building));
            const auto rim = rimOf(shape);
            const Point place = rules::buildingPlaces[building - 1];
            // The places are middles, so half the shape's size is taken off: a shape 200 wide at x
            // = 500 starts at 400.
            const Pixel corner{static_cast<int>(place.x) - shape.width() / 2, static_cast<int>(place.y) - shape.height() / 2};
            const float inPlace = contrast(city, rim, corner);
            EXPECT_GT(inPlace, 0.1f);
            // A shift of three pixels in any of the four directions must fit worse, which pins the
            // place down more tightly than the threshold alone.
            for (const Pixel off : {Pixel{3, 0}, {-3, 0}, {0, 3}, {0, -3}})
                EXPECT_GT(inPlace, contrast(city, rim, {corner.x + off.x, corner.y + off.y}));
        }
    }
}
