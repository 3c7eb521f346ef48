#pragma once

#include "engine/scene/Director.h"

// Where a node stands among the running scene's children.
enum class EN_LOCAL_ZORDER_RUNNING_SCENE : int { common = 0, promotion = 210 };

class RunningSceneMgr {
public:
    static void addNodeToRunningScene(engine::Node* node, EN_LOCAL_ZORDER_RUNNING_SCENE z)
    {
        if (engine::Scene* scene = engine::Director::get().getRunningScene())
            scene->addChild(node, static_cast<int>(z));
    }
};
