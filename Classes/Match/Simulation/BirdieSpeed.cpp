/*
 * Carries a multiplier from stroke to stroke, so calls must come in the order of play; a smash
 * puts it back to 1.
 */
#include "Classes/Match/Simulation/BirdieSpeed.h"

float BirdieSpeed::caculateSpeed(ActType act, HitAreaHeight height, HitQuality quality, bool threat)
{
    const float normal = areas.speed.at(height, quality);
    if (act == ActType::smash) {
        multiplier = 1;
        last = HitQuality::none;
        return normal;
    }

    const bool continues =
        isBad(last) ? isBad(quality) : last != HitQuality::none && !isBad(quality);
    // A good stroke after a perfect one keeps the multiplier without adding to it.
    if (!continues)
        multiplier = 1;
    else if (last != HitQuality::perfect || quality == HitQuality::perfect)
        multiplier += areas.addedSpeed.at(height, quality);

    const float most = areas.maxSpeed.at(height, quality);
    const float least = areas.minSpeed.at(height, quality);
    if (multiplier > most)
        multiplier = most;
    else if (multiplier < least)
        multiplier = least;
    // Applied after the clamp and kept: at a limit of 1.5 a threat reaches 1.65.
    if (threat)
        multiplier *= 1.1f;
    last = quality;
    return multiplier * normal;
}
