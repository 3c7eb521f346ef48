#include "Classes/Scenes/Common/LoadEffect.h"

#include "engine/files/Files.h"
#include "engine/scenefile/SceneFile.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

// Two animations of a few frames, in a scene file of its own.
class LoadEffectTest : public testing::Test {
protected:
    void SetUp() override
    {
        engine::files().setPackageRoot(folder.path);
        ASSERT_TRUE(engine::files().write(folder.path + "Spark.csb", scene));
        effect = LoadEffect::create("Spark.csb");
        ASSERT_TRUE(effect);
        engine::drainAutoreleased();
    }
    void TearDown() override
    {
        effect.reset();
        engine::drainAutoreleased();
        engine::forgetScenes();
        engine::files().reset();
    }
    void frames(int count)
    {
        for (int i = 0; i < count && effect; ++i)
            engine::Node::stepAllActions(1 / 60.0f);
    }
    static const char* const scene;
    TemporaryFolder folder;
    engine::Ptr<LoadEffect> effect;
};

const char* const LoadEffectTest::scene = R"(scene 100 100
node glow  at 10 10
  node spark  at 1 1
animation start 0 4
animation loop 10 14
track glow at
  0  10 10
  14 20 20
)";

TEST_F(LoadEffectTest, playsWhatWaitsAfterTheFirst)
{
    EXPECT_EQ(effect->getContentSize(), (engine::Size{100, 100}));
    effect->onEnter();
    effect->playThenLoop("start", "loop");
    EXPECT_EQ(effect->getCurAnimation(), "start");
    frames(3);
    EXPECT_EQ(effect->getCurAnimation(), "start");
    frames(30);
    EXPECT_EQ(effect->getCurAnimation(), "loop");
    // It follows at the end of the pass.
    effect->pushFrames("start", false);
    EXPECT_EQ(effect->getCurAnimation(), "loop");
    frames(8);
    EXPECT_EQ(effect->getCurAnimation(), "start");
}

TEST_F(LoadEffectTest, aNewAnimationForgetsWhatWaited)
{
    effect->onEnter();
    effect->playThenLoop("start", "loop");
    effect->play("start");
    frames(30);
    EXPECT_EQ(effect->getCurAnimation(), "start");
    effect->stopAt(12);
    EXPECT_EQ(effect->getCurAnimation(), "");
}

TEST_F(LoadEffectTest, leavesItsParentAfterTheCallback)
{
    const engine::Ptr<engine::Node> parent(engine::Node::create());
    parent->onEnter();
    parent->addChild(effect.get());
    int ends = 0;
    effect->setEndCallBack([&] {
        ++ends;
        EXPECT_EQ(effect->getParent(), parent.get());
    });
    effect->playThenDelete("start");
    frames(30);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(effect->getParent(), nullptr);
}

TEST_F(LoadEffectTest, coloursAllBelowTheRoot)
{
    effect->setEffectColor({255, 0, 0, 255});
    EXPECT_EQ(engine::findByName(effect.get(), "spark")->getColor(),
              (engine::Color{255, 0, 0, 255}));
    EXPECT_EQ(effect->getRoot()->getColor(), engine::Color{});
    EXPECT_EQ(LoadEffect::create("Nothing.csb"), nullptr);
}

} // namespace
