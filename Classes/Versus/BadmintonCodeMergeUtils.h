#pragma once

#include "engine/scene/Layer.h"

// Where the match between two phones meets the rest of the game.
// NOT_BUILT_YET: that match; its scene is empty, and nothing leads to it.
class BadmintonCodeMergeUtils {
public:
    static engine::Scene* createGameScene() { return engine::Scene::create(); }
};
