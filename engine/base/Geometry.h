/*
 * Small value types for points, areas, tints and flat affine maps. A Transform carries points
 * through apply() and whole rectangles through cover(), and transforms are chained by multiplying
 * them. Equality is exact, so values reached by different arithmetic may not compare equal.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// Design units; y goes up, and the origin is at the bottom left.
struct Vec2 {
    float x = 0, y = 0;

    Vec2 operator+(Vec2 b) const { return {x + b.x, y + b.y}; }
    Vec2 operator-(Vec2 b) const { return {x - b.x, y - b.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float minX() const { return x; }
    float minY() const { return y; }
    float maxX() const { return x + width; }
    float maxY() const { return y + height; }
    // The edges belong to the rectangle, so a point on a shared edge lies in both neighbours, and
    // intersects() likewise counts touching. With a negative width or height it contains nothing.
    bool contains(Vec2 p) const { return p.x >= x && p.x <= maxX() && p.y >= y && p.y <= maxY(); }
    bool intersects(const Rect& b) const
    {
        return x <= b.maxX() && b.x <= maxX() && y <= b.maxY() && b.y <= maxY();
    }
    bool operator==(const Rect&) const = default;
};

struct Color {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    // Tinted by another one; white changes nothing.
    Color operator*(Color tint) const
    {
        // Multiplied as int, then rounded down: 128 with 128 gives 16384 / 255 = 64, while 255
        // leaves the other value as it is.
        const auto share = [](int x, int y) { return std::uint8_t(x * y / 255); };
        return {share(r, tint.r), share(g, tint.g), share(b, tint.b), share(a, tint.a)};
    }
    bool operator==(const Color&) const = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First inner, then this.
    Transform operator*(const Transform& inner) const
    {
        // The order matters: a move by 10 times a scaling by 2 takes x from 1 to 12, the other way
        // round to 22.
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // The upright rectangle around what becomes of this one.
    Rect cover(Rect inner) const
    {
        const Vec2 corners[] = {apply({inner.x, inner.y}), apply({inner.maxX(), inner.y}),
                                apply({inner.x, inner.maxY()}),
                                apply({inner.maxX(), inner.maxY()})};
        // Starts from a real corner, because starting from 0 would stretch the result to the
        // origin.
        Vec2 low = corners[0], high = corners[0];
        for (const Vec2 corner : corners) {
            low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
            high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
        }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    bool invertible() const { return a * d - b * c != 0; }
    Transform inverse() const
    {
        // Call it only when invertible() holds, for a det of 0 would divide by zero. Scaling by 2
        // with tx 10 gives 0.5 and -5, which takes 12 back to 1.
        const float det = a * d - b * c;
        const float ia = d / det, ib = -b / det, ic = -c / det, id = a / det;
        return {ia, ib, ic, id, -(ia * tx + ic * ty), -(ib * tx + id * ty)};
    }
    bool operator==(const Transform&) const = default;
};

} // namespace engine
