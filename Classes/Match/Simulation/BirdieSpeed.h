#pragma once

#include "Classes/Match/Simulation/MatchData.h"

// How fast the shuttle flies from stroke to stroke. Good strokes in a row speed a rally up; a smash
// or a bad stroke after a good one starts it again.
class BirdieSpeed {
public:
    explicit BirdieSpeed(const HitAreas& areas) : areas(areas) {}

    // The stroke's speed; 1 is normal. A threat may exceed the stroke's limit.
    float caculateSpeed(ActType act, HitAreaHeight height, HitQuality quality, bool threat);

private:
    const HitAreas& areas;
    float multiplier = 1;
    HitQuality last = HitQuality::none;
};
