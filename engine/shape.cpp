// Rectangles, round ones too, and circles. Their edges fade out over one pixel, so they are smooth at any size.
#include "engine/inside/painter.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {
constexpr int STEPS = 12; // of a quarter circle
// Each corner has STEPS + 1 points, both ends of its curve included: 52 in all. Sharp corners have
// them too, all in one place, so that rings with different bends still match point by point.
constexpr int AROUND = 4 * (STEPS + 1);

// Points around a box with round corners, clockwise from the middle of its left edge's top end.
std::array<Point, AROUND> outline(const Box& box, float corner) {
    // Worked out once: cosine and sine from 0 to 90 degrees. The four corners below swap or flip
    // the two, so that each goes on clockwise from the one before.
    static const auto quarter = [] {
        std::array<Point, STEPS + 1> points;
        for (int i = 0; i <= STEPS; ++i) {
            const float angle = std::numbers::pi_v<float> / 2 * i / STEPS;
            points[i] = {std::cos(angle), std::sin(angle)};
        }
        return points;
    }();
    corner = std::clamp(corner, 0.0f, std::min(box.width(), box.height()) / 2);
    std::array<Point, AROUND> points;
    for (int i = 0; i <= STEPS; ++i) {
        const Point way = quarter[i] * corner;
        const int n = STEPS + 1;
        points[i] = {box.left + corner - way.x, box.top + corner - way.y};
        points[n + i] = {box.right - corner + way.y, box.top + corner - way.x};
        points[2 * n + i] = {box.right - corner + way.x, box.bottom - corner + way.y};
        points[3 * n + i] = {box.left + corner - way.y, box.bottom - corner + way.x};
    }
    return points;
}

Box smaller(const Box& box, float by) { return {box.left + by, box.top + by, box.right - by, box.bottom - by}; }

// Alpha is blended from one ring to the next, which is what fades an edge. A negative inset lies
// outside the box.
struct Ring {
    float inset; // from the box's edge
    float alpha;
};

// Bands between rings, from the outside to the inside; the last ring may be filled.
void draw(Painter& painter, const Box& box, float corner, Color color, std::initializer_list<Ring> rings, bool filled) {
    // Room for four rings, the most that Shape::draw() passes; more would write past the end of
    // both arrays.
    std::array<Corner, 4 * AROUND> corners;
    std::array<int, 4 * AROUND * 6> order;
    int count = 0, triangles = 0;
    for (const auto& ring : rings) {
        const int first = count;
        // The bend shrinks along with the box, so the curves keep a common middle: corner 10 at
        // inset 2 becomes 8. outline() raises what falls below 0 to 0.
        for (const Point& point : outline(smaller(box, ring.inset), corner - ring.inset))
            corners[count++] = {point, color, ring.alpha};
        if (first == 0) continue;
        for (int i = 0; i < AROUND; ++i) {
            const int next = (i + 1) % AROUND, outside = first - AROUND;
            for (int at : {outside + i, outside + next, first + next, outside + i, first + next, first + i})
                order[triangles++] = at;
        }
    }
    // A fan from the last ring's first point covers its inside with 50 triangles, which works
    // because the outline is convex.
    if (filled)
        for (int i = 1; i + 1 < AROUND; ++i)
            for (int at : {count - AROUND, count - AROUND + i, count - AROUND + i + 1}) order[triangles++] = at;
    painter.triangles({corners.data(), size_t(count)}, {order.data(), size_t(triangles)});
}
} // namespace

void Shape::draw(Painter& painter) {
    const Box box = ownBox();
    if (box.empty()) return;
    // At 2 pixels to a unit this is 0.25 units. The lower limit keeps a scale of 0 from dividing
    // by zero.
    const float half = 0.5f / std::max(painter.pixelsPerUnit(), 0.001f); // of a pixel
    const float bend = round ? std::min(width, height) / 2 : corner;
    // A plain box that isn't turned itself needs no fading edges: two triangles do.
    if (bend <= 0 && stroke <= 0 && rotation == 0) {
        const std::array<Corner, 4> corners{{{{box.left, box.top}, color},
                                             {{box.right, box.top}, color},
                                             {{box.right, box.bottom}, color},
                                             {{box.left, box.bottom}, color}}};
        return painter.triangles(corners, std::array{0, 1, 2, 0, 2, 3});
    }
    // With stroke 4 and half 0.25 the filling fades in between 3.25 and 3.75, while the line is
    // full up to 3.75 and gone at 4.25. So the filling is complete where the line begins to fade,
    // and nothing behind shines through.
    const float edge = stroke > 0 ? stroke - 2 * half : 0; // the line's inner edge lies over the filling
    if (std::min(width, height) > 2 * stroke) ::draw(painter, box, bend, color, {{edge - half, 0}, {edge + half, 1}}, true);
    if (stroke > 0)
        ::draw(painter, box, bend, strokeColor, {{-half, 0}, {half, 1}, {stroke - half, 1}, {stroke + half, 0}}, false);
}

// The cut-off corners of a box still count as hit; only a round shape measures the distance from
// its middle.
bool Shape::hit(Point own) const {
    const Box box = ownBox();
    if (!round) return box.contains(own);
    const Point way = own - box.middle();
    return std::hypot(way.x, way.y) <= width / 2;
}

Ref<Shape> Group::rect(RectOptions options) {
    auto made = make<Shape>();
    made->x = options.x, made->y = options.y, made->width = options.width, made->height = options.height;
    made->color = options.color, made->corner = options.corner;
    made->stroke = options.stroke, made->strokeColor = options.strokeColor;
    made->anchor = options.anchor;
    made->rotation = options.rotation, made->alpha = options.alpha, made->visible = options.visible;
    return made;
}

Ref<Shape> Group::circle(CircleOptions options) {
    auto made = rect({.x = options.x,
                      .y = options.y,
                      .width = 2 * options.radius,
                      .height = 2 * options.radius,
                      .color = options.color,
                      .alpha = options.alpha,
                      .visible = options.visible});
    made->round = true;
    return made;
}
