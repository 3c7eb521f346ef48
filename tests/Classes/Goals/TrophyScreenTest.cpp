#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Goals/MenuTrophy.h"
#include "tests/Classes/Online.h"

namespace {

struct TrophyScreen : Online {
    void SetUp() override
    {
        Online::SetUp();
        data().setUserLevel(10);
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        TrophyDataManager::initData();
        pass(0.1f);
        for (const int type : {TrophyFacadeTools::matches, TrophyFacadeTools::playerLevel})
            TrophyFacadeTools::setCountWithMaxValue(type, 200, {});
        pass(0.1f);
        scene->addChild(MenuTrophy::create());
        pass(0.5f);
    }
    std::string words(const char* name)
    {
        auto* text = dynamic_cast<engine::Text*>(find(name));
        return text ? text->getString() : "no " + std::string(name);
    }
    int chestsCollected()
    {
        return UserDefaultNetDataCenter::getDataForKey("TrophyChest_CollectedID").asInt();
    }
    int chestsOpened()
    {
        return TrophyDataManager::getInstance()
            .getUserTrophyWithType(TrophyFacadeTools::openedChests)
            ->mCount;
    }
};

TEST_F(TrophyScreen, ScoreIsCollectedAndOpensOneChest)
{
    auto* tab = nodeNamed<engine::Button>(find("ButtonTrophyGames"), "ButtonContainer");
    EXPECT_FALSE(tab->isEnabled()) << "it opens where something is ready";
    EXPECT_EQ(words("ProgressText"), "0/20");
    tap("RightBtn");
    pass(0.5f);
    EXPECT_EQ(chestsOpened(), 0) << "not enough score";
    EXPECT_TRUE(find("ListView")) << "but what it takes shows";
    tap("CloseBtn");
    EXPECT_FALSE(find("ListView"));

    tap("ButtonCollectReward");
    pass(1);
    tap("ButtonCollectReward");
    pass(1);
    EXPECT_EQ(words("ProgressText"), "20/20");
    tap("ButtonCollectReward");
    pass(1);
    EXPECT_EQ(words("ProgressText"), "20/20") << "gold isn't reached";

    ASSERT_TRUE(server->addFault("301 code 100"));
    tap("RightBtn");
    pass(0.5f);
    EXPECT_EQ(chestsCollected(), -1) << "a refused chest stays there";
}

TEST_F(TrophyScreen, AChestIsOpenedOnce)
{
    tap("ButtonCollectReward");
    pass(1);
    tap("ButtonCollectReward");
    pass(1);
    tap("RightBtn");
    tap("RightBtn");
    pass(1);
    EXPECT_EQ(chestsCollected(), 1);
    EXPECT_EQ(chestsOpened(), 1);
    EXPECT_EQ(words("ProgressText"), "20/50");
}

TEST_F(TrophyScreen, ATappedTrophyUnfoldsInPlace)
{
    const engine::Vec2 before = middleOf(find("TextTitle"));
    tap("SpriteMedal");
    EXPECT_TRUE(find("BronzeNode")->isShown());
    EXPECT_FLOAT_EQ(middleOf(find("TextTitle")).y, before.y);
    tap("SpriteMedal");
    EXPECT_FALSE(find("BronzeNode")->isShown());
}

} // namespace
