#pragma once

#include "engine/scene/Layer.h"

// The season's map of matches.
// NOT_BUILT_YET: that map; there is nothing to count.
class LevelActivityUtils {
public:
    static void resetSomeDataWhenNewDayBegins() {}
    static engine::Scene* createSceneOfLevelActivityMain() { return engine::Scene::create(); }
};

// Its stamina.
// NOT_BUILT_YET: that stamina; none can be bought.
class LevelPhysicalPowerByQv {
public:
    static LevelPhysicalPowerByQv& getInstance()
    {
        static LevelPhysicalPowerByQv instance;
        return instance;
    }
    static void destroyInstance() {}
    void resetBuyPPTimes() {}
};
