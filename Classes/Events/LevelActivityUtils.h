#pragma once

#include "engine/scene/Layer.h"

#include <functional>

// The season's map of matches.
// NOT_BUILT_YET: that map; there is nothing to count.
class LevelActivityUtils {
public:
    static void resetSomeDataWhenNewDayBegins() {}
    static engine::Scene* createSceneOfLevelActivityMain() { return engine::Scene::create(); }
    static void replaceSceneToLevelActivityMain() {}
};

// The player's way through it.
// NOT_BUILT_YET: that way; it has not begun.
class LevelActivityDataManager {
public:
    static void checkTimeAndInit_network(const std::function<void(bool success)>& done)
    {
        if (done)
            done(true);
    }
    static bool isReachedUserLevel() { return false; }
    static bool isWithinTimeRangeOfPlayLevels() { return false; }
    // The one that is played next
    static int getCurrentLevelIndex() { return 1; }
    static int getLeftedSeconds_PlayableBegin() { return 0; }
    static int getLeftedSeconds_PlayableOver() { return 0; }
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
