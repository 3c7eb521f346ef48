/*
 * Collects the height bands in which strokes can hit, and prices a stroke by its quality.
 */
#include "Classes/Match/Simulation/MatchData.h"

#include <algorithm>

void HitAreas::widenBand(HitAreaHeight height, const engine::Rect& zone)
{
    if (zone.height == 0)
        return;
    Band& band = bands.at(static_cast<int>(height));
    const float low = zone.minY() + Court::ground, high = zone.maxY() + Court::ground;
    // A high of 0 marks an unset band, which takes the first zone whole; later zones only stretch
    // it.
    band =
        band.high == 0 ? Band{low, high} : Band{std::min(band.low, low), std::max(band.high, high)};
}

float Participant::strokeCost(float cost, HitQuality quality) const
{
    return isBad(quality) || quality == HitQuality::none ? cost + addedByBad
                                                         : cost * (1 - savedByGood);
}
