#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/MainMenu/SetCharacter.h"
#include "tests/Classes/Online.h"

using namespace engine;

struct MainMenuOnline : Online {
    void SetUp() override
    {
        Online::SetUp();
        PlayerAnimate::initAnimationData();
        Global::In().initPlayerData();
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        pass(0);
    }
    static bool known(const char* key)
    {
        return UserDefaultNetDataCenter::getDataForKey(key).asBool();
    }
};

TEST_F(MainMenuOnline, TheDaysFirstVisitIsRemembered)
{
    EXPECT_FALSE(known("IsFirstLoginToday"));
    auto* menu = MainLayer5::create();
    scene->addChild(menu);
    menu->checkDisplaySurface5_network();
    pass(0.1f);
    EXPECT_TRUE(known("IsFirstLoginToday"));
}

TEST_F(MainMenuOnline, APromotionWaitsForTheMenu)
{
    Global::In().m_player->rankPoints = 400;
    UserDefaultNetDataCenter::setDataForKey("UpgradeRankLvlAnim", Value(true), {});
    pass(0);
    auto* menu = MainLayer5::create();
    scene->addChild(menu);
    pass(0);
    menu->checkDisplaySurface5_network();
    pass(1.2f);
    ASSERT_TRUE(find("bottom-Promotion"));
    EXPECT_FALSE(known("UpgradeRankLvlAnim"));
    tap("button");
    pass(2);
    EXPECT_FALSE(find("bottom-Promotion"));
    EXPECT_EQ(find("playGroundFrameSprite")->getOpacity(), 255);
}

TEST_F(MainMenuOnline, ACharacterIsKeptOnlyWhenTheServerHasIt)
{
    const auto player = Global::In().m_player;
    scene->addChild(SetCharacter::create());
    pass(1);
    tap("cilckPanel");
    Director::get().input().text("Ling");
    pass(0.1f);
    tap("ConfirmBtn");
    pass(1);
    tap("orange");
    tap("ConfirmBtn");
    pass(0.2f);
    EXPECT_FALSE(find("ConfirmBtn"));
    EXPECT_EQ(player->name + player->hairColor, "Lingorange");
    const Json kept = onServer("204");
    EXPECT_EQ(kept["Name"].asString() + kept["HairColor"].asString(), "Lingorange");
}
