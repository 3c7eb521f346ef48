#pragma once

#include "engine/scene/Layer.h"

// The ways to the season's map.
// NOT_BUILT_YET: that map; its scene is empty, and nothing leads to it.
class LevelActivityUtils {
public:
    static void resetSomeDataWhenNewDayBegins() {}
    static engine::Scene* createSceneOfLevelActivityMain() { return engine::Scene::create(); }
    static void replaceSceneToLevelActivityMain() {}
};
