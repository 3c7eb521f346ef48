#include "Classes/Core/CommonUtils.h"
#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "Classes/Economy/ShopSystemTimer.h"
#include "Classes/Scenes/Shop/MenuShop.h"
#include "Classes/Scenes/Shop/TaskFreeVideoChestNode.h"
#include "engine/base/Events.h"
#include "tests/Classes/Economy/Purse.h"

namespace {

using FreeChests = ChestVideoFreeDataManager;

struct Shop : Purse {
    void open(MenuShop::EN_SCROLL_POSITION_WHEN_ENTER_SHOP position)
    {
        scene->addChild(MenuShop::create(position));
        pass(0.5f);
    }
    void tapIn(const std::string& card, const std::string& button)
    {
        const engine::Vec2 place =
            middleOf(engine::findByName(engine::findByName(scene, card), button));
        for (const auto phase : {engine::TouchPhase::began, engine::TouchPhase::ended})
            engine::Director::get().input().touch(0, phase, place);
    }
    void TearDown() override
    {
        ShopSystemTimer::destroyInstance();
        FreeChests::destroyInstance();
        Purse::TearDown();
    }
};

TEST_F(Shop, TwoTapsBuyOnceAndAPoorPlayerIsLedToDiamonds)
{
    own(0, 290);
    open(MenuShop::coins);
    tapIn("coins1", "buyBtn");
    tapIn("coins1", "buyBtn");
    pass(0.3f); // the answer is there
    tapIn("coins1", "buyBtn");
    pass(1.5f);
    expectBoth(3000, 170, 0);
    tapIn("coins1", "buyBtn");
    pass(1.5f);
    tapIn("coins1", "buyBtn");
    pass(1.5f);
    expectBoth(6000, 50, 0);
    const engine::Node* card = find("diamonds5");
    EXPECT_NEAR(card->convertToWorldSpace({0, 0}).x, 0, 30);
}

TEST_F(Shop, FreeChestsComeOneAfterTheOther)
{
    phone->answer("hasVideoWithPage", true);
    FreeChests& chests = FreeChests::getInstance();
    int taken = 0;
    const auto take = [&] {
        // Two videos at once would be one too many.
        for (int twice = 0; twice < 2; ++twice)
            chests.takeNext_network([&](bool success) { taken += success; });
        pass(0.3f);
    };
    for (const int minutes : {5, 30, 120, 240}) {
        EXPECT_EQ(chests.getState(), FreeChests::ready);
        take();
        EXPECT_EQ(chests.getState(), FreeChests::waiting);
        EXPECT_NEAR(chests.getSecondsLeft(), minutes * 60, 3);
        take(); // too early
        engine::advanceWallClock(minutes * 60);
        NetTimerCenter::getInstance().startOrResumeTimerWithTimeFromNet(engine::secondsSince1970());
    }
    take();
    EXPECT_EQ(taken, 5);
    EXPECT_EQ(chests.getState(), FreeChests::allTaken);
    take();
    EXPECT_EQ(taken, 5);
}

TEST_F(Shop, TheTaskPanelsChestIsPaleOnlyWithoutAVideo)
{
    auto* node = dynamic_cast<TaskFreeVideoChestNode*>(
        engine::loadScene("ANIMATIONS/T/TaskFreeVideoChest.csb"));
    ASSERT_TRUE(node);
    scene->addChild(node);
    node->initAfterLoadFromCsb();
    for (const bool hasVideo : {true, false, true}) {
        phone->answer("hasVideoWithPage", hasVideo);
        node->shopSystemTimer_refresh();
        for (int look = 0; look < 4; ++look) {
            pass(0.4f);
            for (const char* part : {"VieoChestNode", "film"})
                EXPECT_EQ(find(part)->getOpacity(), hasVideo ? 255 : 110) << part;
        }
    }
    node->removeFromParent();
}

TEST_F(Shop, AChestThatNobodyShowsMarksTheShop)
{
    int marks = 0;
    engine::CustomEvents::get().add("EVENT_checkExclamtionOnShopButton",
                                    [&](const engine::CustomEvent& event) {
                                        marks += *static_cast<bool*>(event.data) ? 1 : -1;
                                    });
    ShopSystemTimer::getInstance().startOrResumeScheduler();
    pass(3);
    EXPECT_EQ(marks, 1);
    open(MenuShop::tickets); // he sees it
    pass(3);
    EXPECT_EQ(marks, 0);
}

} // namespace
