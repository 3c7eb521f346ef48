/*
 * Test fixture that runs one empty scene and turns taps, drags and waiting into calls on the
 * shared Director. SetUp points the package root at a fresh temporary folder and starts the scene;
 * a test fills the folder with write() and moves time on with frames() or the touch helpers.
 * TearDown shuts the director down before the folder member is deleted.
 */
#pragma once

#include "TemporaryFolder.h"
#include "engine/files/Files.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "engine/scenefile/SceneFile.h"

#include <gtest/gtest.h>

// A running scene of 1136 x 640 without a picture, whose frames the test steps by hand.
class Stage : public testing::Test {
protected:
    void SetUp() override
    {
        using namespace engine;
        files().setPackageRoot(folder.path);
        forgetScenes();
        auto& director = Director::get();
        director.setView(View::createOffscreen({1136, 640}, false));
        director.setDesignSize({1136, 640});
        scene = Scene::create();
        director.replaceScene(scene);
        frames(1);
    }
    void TearDown() override
    {
        engine::Director::get().shutDown();
        engine::forgetScenes();
    }

    void frames(int count)
    {
        for (int i = 0; i < count; ++i)
            engine::Director::get().turn(1 / 60.0f);
    }
    void finger(engine::TouchPhase phase, engine::Vec2 place, int id = 0)
    {
        engine::Director::get().input().touch(id, phase, place);
        // One frame after each event, so that a drag is spread over time.
        frames(1);
    }
    void tap(engine::Vec2 place)
    {
        finger(engine::TouchPhase::began, place);
        finger(engine::TouchPhase::ended, place);
    }
    void drag(engine::Vec2 from, engine::Vec2 to)
    {
        finger(engine::TouchPhase::began, from);
        // From 0 to 100 the finger passes 10, 20 and so on, one frame each.
        for (int i = 1; i <= 10; ++i)
            finger(engine::TouchPhase::moved, from + (to - from) * (float(i) / 10));
        // Held still, so that nothing glides on.
        frames(20);
        finger(engine::TouchPhase::ended, to);
    }
    void write(const std::string& name, const std::string& text)
    {
        engine::files().write(folder.path + name, text);
    }

    TemporaryFolder folder;
    // Not owned; the director lets go of it in TearDown.
    engine::Scene* scene = nullptr;
};
