#pragma once

#include <string_view>
#include <vector>

#include "Classes/Match/Simulation/MatchTypes.h"

class RandomCenter;

// The measured strokes of "gameData.json": for each of 19 heights of the shuttle, which impulse
// flies how far, and where on its way it is above the net.
struct ImpulseMap {
    static constexpr int lineCount = 19;
    // The heights at which the lines were measured, from a hit at x = 10.
    static constexpr int heights[lineCount] = {215, 265, 215, 265, 345, 380, 410, 440, 470, 500,
                                               500, 500, 420, 450, 480, 510, 540, 570, 600};

    struct Shot {
        float distance = 0;
        engine::Vec2 impulse;
        // High enough from here to before there.
        engine::Vec2 net1, net2;
    };
    // By distance.
    std::vector<Shot> lines[lineCount];

    // False, with nothing changed, when the text is not such a map.
    bool load(std::string_view json);
};

// Turns a wanted stroke into the impulse that plays it.
class ImpulseCaculate {
public:
    // The map and the random streams outlive it.
    ImpulseCaculate(Court court, const ImpulseMap& map, RandomCenter& random);

    // The distance becomes that of the stroke found. A miss is weak, or flies out.
    engine::Vec2 caculateImpulse(engine::Vec2 hit, float& distance, ActType act,
                                 HitAreaHeight height, HitQuality quality, bool miss);

    // -1 when no line suits.
    int getImpusleMapInex(engine::Vec2 hit, float distance, ActType act, HitAreaHeight height,
                          HitQuality quality);

private:
    engine::Vec2 getImpulse(engine::Vec2 hit, float& distance, ActType act, HitAreaHeight height,
                            HitQuality quality);
    engine::Vec2 getBadQualityImpluse(engine::Vec2 hit, float& distance, ActType act,
                                      HitAreaHeight height, HitQuality quality);

    Court court;
    const ImpulseMap& map;
    RandomCenter& random;
    int lineStream, badStream;
};
