#include "engine/scenefile/Timeline.h"

#include "../Stage.h"

using namespace engine;

namespace {

class TimelineTest : public Stage {
protected:
    void SetUp() override
    {
        Stage::SetUp();
        write("a.csb", "scene 1136 640\n"
                       "node ball  at 0 0\n"
                       "node lamp\n"
                       "node edge  at 1000 0  pin right\n"
                       "animation go 0 10\n"
                       "animation back 20 30\n"
                       "track ball at\n  0 0 0\n  10 100 0\n  20 100 0\n  30 0 0\n"
                       "track lamp visible\n  0 0\n  5 1\n"
                       "track edge at\n  0 1000 0\n  10 900 0\n"
                       "event 0 start\nevent 4 shot\n");
        root = loadScene("a.csb");
        scene->addChild(root);
        timeline = Timeline::create("a.csb");
    }
    float x(const char* name) { return findByName(root, name)->getPositionX(); }
    Node* root = nullptr;
    Ptr<Timeline> timeline;
};

TEST_F(TimelineTest, CallsBackAfterTheLastFrameAndMayPlayOnFromThere)
{
    root->runAction(timeline);
    int ends = 0;
    timeline->setLastFrameCallback([&] {
        ++ends;
        EXPECT_FLOAT_EQ(x("ball"), ends == 1 ? 100 : 0);
        if (ends == 1)
            timeline->play("back", false);
    });
    timeline->play("go", false);
    frames(9);
    EXPECT_EQ(ends, 0);
    frames(2);
    EXPECT_EQ(ends, 1);
    EXPECT_GE(timeline->getCurrentFrame(), 20);
    frames(12);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(timeline->isPlaying());
}

TEST_F(TimelineTest, LoopsCallBackEachPassAndEventsFireOnceAPass)
{
    root->runAction(timeline);
    int ends = 0;
    std::string events;
    timeline->setLastFrameCallback([&] { ++ends; });
    timeline->setFrameEventCallback([&](const std::string& name) { events += name + " "; });
    timeline->play("go", true);
    frames(25);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(events, "start shot start shot start shot ");
}

TEST_F(TimelineTest, UnknownAnimationsEndSoThatScreensGoOn)
{
    root->runAction(timeline);
    int ends = 0;
    timeline->setLastFrameCallback([&] { ++ends; });
    timeline->play("Missing", true);
    frames(3);
    EXPECT_EQ(ends, 0);
    timeline->play("Missing", false);
    EXPECT_EQ(ends, 0);
    frames(3);
    EXPECT_EQ(ends, 1);
}

TEST_F(TimelineTest, HoldsAFrameAtOnceAndRunsAgainAfterAStop)
{
    timeline->gotoFrameAndPause(5); // before it runs
    root->runAction(timeline);
    EXPECT_FLOAT_EQ(x("ball"), 50);
    root->stopAllActions();
    timeline->play("back", false);
    root->runAction(timeline);
    frames(12);
    EXPECT_FLOAT_EQ(x("ball"), 0);
}

TEST_F(TimelineTest, PinnedNodesMoveBesideTheirEdge)
{
    root->setContentSize({1336, 640});
    doLayout(root);
    root->runAction(timeline);
    timeline->gotoFrameAndPause(10);
    EXPECT_FLOAT_EQ(x("edge"), 1100);
}

TEST_F(TimelineTest, LeavesWhatItOnlySetToTheCode)
{
    root->runAction(timeline);
    timeline->gotoFrameAndPlay(6, 20, false);
    Node* lamp = findByName(root, "lamp");
    EXPECT_TRUE(lamp->isVisible());
    lamp->setVisible(false);
    frames(5);
    EXPECT_FALSE(lamp->isVisible());
}

TEST_F(TimelineTest, SurvivesTheRemovalOfItsNodeByItsCallback)
{
    root->runAction(timeline);
    timeline->setLastFrameCallback([&] { root->removeFromParent(); });
    timeline->play("go", true);
    timeline = nullptr;
    frames(12);
    EXPECT_TRUE(scene->getChildren().empty());
}

} // namespace
