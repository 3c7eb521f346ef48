#pragma once

#include <cstdint>

// Numbers of a match between two phones: integers that count 65536ths. Both phones compute with
// them alike, to the last bit, whatever their processor or compiler; so nothing in this folder may
// use a float, a clock, or luck of its own.

// Wraps like the processor does, where a signed product would be undefined.
constexpr std::int64_t mulFixed(std::int64_t a, std::int64_t b)
{
    const auto product = static_cast<std::uint64_t>(a) * static_cast<std::uint64_t>(b);
    return static_cast<std::int64_t>(product) >> 16;
}
// Towards zero. The divisor is never 0.
constexpr std::int64_t divFixed(std::int64_t a, std::int64_t b)
{
    return static_cast<std::int64_t>(static_cast<std::uint64_t>(a) << 16) / b;
}
// From a whole number.
constexpr std::int64_t toFixed(std::int64_t whole)
{
    return whole * 65536;
}

struct FixedPoint_Vec2 {
    std::int64_t x = 0, y = 0;

    bool operator==(const FixedPoint_Vec2&) const = default;
    constexpr FixedPoint_Vec2 operator+(const FixedPoint_Vec2& other) const
    {
        return {x + other.x, y + other.y};
    }
    constexpr FixedPoint_Vec2 operator-(const FixedPoint_Vec2& other) const
    {
        return {x - other.x, y - other.y};
    }
};

struct FixedPoint_Size {
    std::int64_t width = 0, height = 0;
};

// Closed: a point on an edge is inside.
struct FixedPoint_Rect {
    FixedPoint_Vec2 origin; // the corner with the smallest x and y
    FixedPoint_Size size;

    constexpr std::int64_t getMinX() const { return origin.x; }
    constexpr std::int64_t getMidX() const { return origin.x + size.width / 2; }
    constexpr std::int64_t getMaxX() const { return origin.x + size.width; }
    constexpr std::int64_t getMinY() const { return origin.y; }
    constexpr std::int64_t getMidY() const { return origin.y + size.height / 2; }
    constexpr std::int64_t getMaxY() const { return origin.y + size.height; }
    constexpr bool contains(const FixedPoint_Vec2& point) const
    {
        return getMinX() <= point.x && point.x <= getMaxX() && getMinY() <= point.y &&
               point.y <= getMaxY();
    }
};
