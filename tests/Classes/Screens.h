#pragma once

#include "Classes/Core/Notices.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/PopUpConfirmLayer.h"
#include "Classes/Scenes/Goals/TaskProgressTipsManager.h"
#include "Classes/Scenes/Goals/TrophyProgressTipsManager.h"
#include "Classes/Start/CsbNodeRegistMgr.h"
#include "Classes/Start/ShownNotices.h"
#include "engine/audio/Audio.h"
#include "engine/base/MainThread.h"
#include "engine/host/HostCalls.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "tests/Classes/GameData.h"

// The game's own screens over a new player's data, on a phone whose answers the test sets.
struct Screens : GameData {
    engine::StandInHost* phone = new engine::StandInHost();
    engine::Scene* scene = nullptr;

    void SetUp() override
    {
        engine::playNoSound();
        engine::setHost(std::unique_ptr<engine::Host>(phone));
        GameData::SetUp();
        engine::files().setSearchPaths({"ResourcesV300"});
        CsbNodeRegistMgr::registCsbNodes();
        showNotices();
        engine::Director& director = engine::Director::get();
        director.setView(engine::View::createOffscreen({1136, 640}, false));
        director.setDesignSize({1136, 640});
        newScene();
    }
    void TearDown() override
    {
        engine::Director::get().shutDown();
        engine::forgetScenes();
        notices = {};
        TaskProgressTipsManager::destroyInstance();
        TrophyProgressTipsManager::destroyInstance();
        GameData::TearDown();
        ADSdk::destroyInstance();
        engine::setHost(nullptr);
    }

    // From the next frame on.
    void show(engine::Scene* next)
    {
        scene = next;
        engine::Director::get().replaceScene(next);
    }
    void newScene()
    {
        show(engine::Scene::create());
        pass(0);
    }
    static void pass(float seconds)
    {
        for (float done = 0; done <= seconds; done += 1 / 60.0f)
            engine::Director::get().turn(1 / 60.0f);
    }
    static engine::Vec2 middleOf(engine::Node* node)
    {
        const engine::Size size = node->getContentSize();
        return node->convertToWorldSpace({size.width / 2, size.height / 2});
    }
    // As a finger would: a covered or disabled button stays untouched.
    void tap(const std::string& name)
    {
        engine::Node* node = find(name);
        ASSERT_TRUE(node) << name;
        const engine::Vec2 place = middleOf(node);
        engine::Director::get().input().touch(0, engine::TouchPhase::began, place);
        pass(0);
        engine::Director::get().input().touch(0, engine::TouchPhase::ended, place);
        pass(0);
    }
    // The pop-up that offers what the player lacks.
    void declineOffer()
    {
        pass(0.5f);
        engine::Node* node = find("Center_Panel");
        while (node && !dynamic_cast<PopUpConfirmLayer*>(node))
            node = node->getParent();
        ASSERT_TRUE(node);
        node->removeFromParent();
        pass(0);
    }
    engine::Node* find(const std::string& name) { return engine::findByName(scene, name); }
};
