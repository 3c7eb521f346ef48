#include "Classes/Match/Simulation/AnimationTable.h"

#include "engine/base/Log.h"
#include "engine/skeleton/Skeleton.h"

AnimationTable makeAnimationTable(const std::vector<AnimationRow>& rows)
{
    AnimationTable table;
    for (const AnimationRow& row : rows) {
        if (row.typeID < 0 || row.typeID >= static_cast<int>(table.size())) {
            engine::log("animation %s has the unknown type %d", row.spineName.c_str(), row.typeID);
            continue;
        }
        table[row.typeID].push_back({row.spineName, GameAnimationType(row.typeID), row.locked});
    }
    return table;
}

void mixAnimations(engine::Skeleton& skeleton, const AnimationTable& table, GameAnimationType a,
                   GameAnimationType b, float seconds)
{
    for (const auto& from : table[static_cast<int>(a)]) {
        for (const auto& to : table[static_cast<int>(b)]) {
            skeleton.setMix(from.spineName, to.spineName, seconds);
            skeleton.setMix(to.spineName, from.spineName, seconds);
        }
    }
}

void mixAllAnimations(engine::Skeleton& skeleton, const AnimationTable& table)
{
    const struct {
        int firstA, lastA, firstB, lastB;
        float seconds;
    } mixes[] = {
        {0, 0, 1, 12, 0.3f},
        {13, 13, 4, 12, 0.3f},
        {9, 12, 14, 15, 0.05f},
        {9, 12, 16, 16, 0.1f},
    };
    for (const auto& mix : mixes)
        for (int a = mix.firstA; a <= mix.lastA; ++a)
            for (int b = mix.firstB; b <= mix.lastB; ++b)
                mixAnimations(skeleton, table, GameAnimationType(a), GameAnimationType(b),
                              mix.seconds);
    skeleton.setMix("move", "stand_Exhibition", 0.3f);
}
