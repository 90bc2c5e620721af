// Points, boxes and colours.
#pragma once
#include <algorithm>
#include <cstdint>

// Plain value types for a 2D scene: points, boxes, transforms and colours, each compared field by
// field with exact float equality. Y grows downwards, so a box's top is its smaller number. A
// Transform carries points from an object's own coordinates outwards; transforms chain with *, and
// a box goes through one by its four corners.
struct Point {
    float x = 0, y = 0;
    Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    Point operator*(float k) const { return {x * k, y * k}; }
    bool operator==(const Point&) const = default;
};

// Where an object's x and y lie within it: 0 is its left or top edge, 1 its right or bottom edge.
inline constexpr Point centre{0.5f, 0.5f}, left{0, 0.5f}, right{1, 0.5f}, top{0.5f, 0}, bottom{0.5f, 1};
inline constexpr Point topLeft{0, 0}, topRight{1, 0}, bottomLeft{0, 1}, bottomRight{1, 1};

struct Box {
    float left = 0, top = 0, right = 0, bottom = 0;
    float width() const { return right - left; }
    float height() const { return bottom - top; }
    Point middle() const { return {(left + right) / 2, (top + bottom) / 2}; }
    bool empty() const { return right <= left || bottom <= top; }
    // Left and top belong to the box, right and bottom don't, so a point on the edge between two
    // neighbours is in one of them.
    bool contains(Point p) const { return p.x >= left && p.x < right && p.y >= top && p.y < bottom; }
    // Boxes that don't meet give a reversed one: 0 to 1 and 2 to 3 give left 2, right 1. Ask
    // empty() before using its width, here -1.
    Box shared(const Box& o) const {
        return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
    }
    Box joined(const Box& o) const {
        // An empty box adds nothing. Otherwise a default one, a good start for a sum, would
        // stretch the result to the origin.
        if (empty()) return o;
        if (o.empty()) return *this;
        return {std::min(left, o.left), std::min(top, o.top), std::max(right, o.right), std::max(bottom, o.bottom)};
    }
    bool operator==(const Box&) const = default;
};

// Where an object's own coordinates end up: stretched, turned and moved.
struct Transform {
    float xx = 1, xy = 0, yx = 0, yy = 1, x = 0, y = 0;
    Point operator()(Point p) const { return {xx * p.x + xy * p.y + x, yx * p.x + yy * p.y + y}; }
    // The inner one acts first: (a * b)(p) is a(b(p)). Doubling times a move by 3 moves by 6.
    Transform operator*(const Transform& inner) const {
        const Point moved = (*this)({inner.x, inner.y});
        return {xx * inner.xx + xy * inner.yx,
                xx * inner.xy + xy * inner.yy,
                yx * inner.xx + yy * inner.yx,
                yx * inner.xy + yy * inner.yy,
                moved.x,
                moved.y};
    }
    Box around(const Box& box) const { // upright
        const Point a = (*this)({box.left, box.top}), b = (*this)({box.right, box.top}), c = (*this)({box.right, box.bottom}),
                    d = (*this)({box.left, box.bottom});
        return {std::min({a.x, b.x, c.x, d.x}), std::min({a.y, b.y, c.y, d.y}), std::max({a.x, b.x, c.x, d.x}),
                std::max({a.y, b.y, c.y, d.y})};
    }
    float area() const { return xx * yy - xy * yx; } // of what was one by one; 0 when it is squeezed to nothing
    // Doubling and a move by 6 take 1 to 8; the inverse has xx 0.5 and x -3, so 8 comes back to 1.
    Transform inverse() const {                      // nobody comes back from an area of 0
        const float k = 1 / area();
        return {yy * k, -xy * k, -yx * k, xx * k, (xy * y - yy * x) * k, (yx * x - xx * y) * k};
    }
    bool operator==(const Transform&) const = default;
};

struct Color {
    float r = 1, g = 1, b = 1;
    bool operator==(const Color&) const = default;
};
// Red is in the high byte: 0xff8000 gives 1, about 0.502 and 0. Bits above the lowest 24 are
// ignored.
constexpr Color rgb(uint32_t hex) {
    return {static_cast<float>(hex >> 16 & 255) / 255, static_cast<float>(hex >> 8 & 255) / 255,
            static_cast<float>(hex & 255) / 255};
}
inline constexpr Color white{1, 1, 1}, black{0, 0, 0};
