#pragma once

#include <array>

#include "engine/base/Geometry.h"

// The words in which a match is played. The numbers are those of the design tables, so that a value
// read from one can be cast.

// What a participant is told to do. Inputs never act on a participant directly: they queue one of
// these for its side.
enum class ActType : int {
    moveLeft = -1,
    stop = 0,
    moveRight = 1,
    hitShort = 3,
    hitLong = 4,
    smash = 5,
    useAgility = 6,
    useStrongSmash = 7,
    useMulti = 8,
    useTechnic = 9,
    useEndurance = 10,
    useSlowDown = 11,
    setWon = 12,
    matchWon = 13,
    matchLost = 14,
};

// A running act gives way only to one of a higher category.
constexpr int categoryOf(ActType act)
{
    const int value = static_cast<int>(act);
    return value <= 1 ? 0 : value <= 5 ? 1 : value <= 11 ? 2 : 3;
}

struct ActControl {
    ActControl() = default;
    explicit ActControl(ActType act) : act(act), category(categoryOf(act)) {}

    ActType act = ActType::stop;
    int category = 0;
};

// Left is the player's side.
enum class StandSide : int { left = 1, right = -1 };
constexpr StandSide otherSide(StandSide side)
{
    return side == StandSide::left ? StandSide::right : StandSide::left;
}
// 1 on the left, -1 on the right: the direction in which that side hits.
constexpr int sign(StandSide side)
{
    return static_cast<int>(side);
}

enum class HitAreaHeight : int { low, middle, high, smash };
enum class HitQuality : int { badBack, badFront, good, perfect, none };
constexpr bool isBad(HitQuality quality)
{
    return quality == HitQuality::badBack || quality == HitQuality::badFront;
}

enum class SkillType : int { agility, technic, endurance, strongSmash, multi, slowDown };

// A value for each height and quality of a stroke.
template <class T> struct StrokeTable {
    std::array<std::array<T, 4>, 4> values{};

    T& at(HitAreaHeight height, HitQuality quality)
    {
        return values.at(static_cast<int>(height)).at(static_cast<int>(quality));
    }
    const T& at(HitAreaHeight height, HitQuality quality) const
    {
        return values.at(static_cast<int>(height)).at(static_cast<int>(quality));
    }
};

// Where things are on the court, for a screen of the given width. The court keeps its size and lies
// in the middle.
struct Court {
    float width = 1136;

    static constexpr float ground = 190;

    constexpr float net() const { return width / 2; }
    // The screen's share on each side beyond the smallest one.
    float spare() const { return (width - 1136) / 2; }
    // From the screen's edge to the baseline.
    float margin() const { return spare() + 45; }
};
