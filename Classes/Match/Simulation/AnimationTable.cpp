#include "Classes/Match/Simulation/AnimationTable.h"

#include "engine/base/Log.h"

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
