#pragma once

#include "Classes/Versus/Rules/VersusRules.h"

#include <optional>

// The numbers count rows of the hit areas.
enum class EN_HitAreaHeight : int { low, middle, high, smash };
enum class EN_HitQuality : int { badBack, badFront, good, perfect };

enum class EN_CHARACTER_ENDURANCE_STATE : int { normal, tired, exhausted };

// Whoever swings, as far as it matters to whether he meets the shuttle.
struct Hitter {
    Side side = Side::left;
    FixedPoint_Vec2 feet;
    bool isHisTurn = false;
    EN_CHARACTER_ENDURANCE_STATE endurance = EN_CHARACTER_ENDURANCE_STATE::normal;
};

// How the racket meets the shuttle.
struct Contact {
    EN_HitAreaHeight height{};
    EN_HitQuality quality{};
    std::int64_t stepRatio = 65536;
};

const FixedPoint_HitAreaInfo& getHitArea(const VersusRules& rules, EN_HitAreaHeight height,
                                         EN_HitQuality quality);
// An area around a player's feet; the right one's is mirrored.
FixedPoint_Rect placeArea(const FixedPoint_Rect& area, Side side, FixedPoint_Vec2 feet);

// None when the racket misses.
std::optional<Contact> checkCollision_normalHit(const VersusRules& rules, const Hitter& hitter,
                                                FixedPoint_Vec2 shuttle);
std::optional<Contact> checkCollision_jumpSmash(const VersusRules& rules, const Hitter& hitter,
                                                FixedPoint_Vec2 shuttle);

// The swing that fits the place where the shuttle will be; none when that isn't known.
int predictAnim_normalHit(const VersusRules& rules, const Hitter& hitter,
                          const std::optional<FixedPoint_Vec2>& shuttle);
