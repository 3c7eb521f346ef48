#include "Classes/Core/CommonUtils.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "engine/base/Value.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/GameData.h"

TEST(CommonUtils, ValuesBecomeSafeLiterals)
{
    const std::pair<engine::Value, const char*> cases[] = {
        {engine::Value(-7), "-7"},
        {engine::Value(true), "1"},
        {engine::Value(4000000000u), "4000000000"},
        {engine::Value(0.5f), "0.500000"},
        {engine::Value("O'Neil"), "'O''Neil'"},
        {engine::Value(engine::ValueVector{}), ""},
    };
    for (const auto& [value, expected] : cases)
        EXPECT_EQ(CommonUtils::getSqlStringFromValue(value), expected);
}

TEST(CommonUtils, TimesAndPrices)
{
    EXPECT_EQ(CommonUtils::getLocalizedTimeString_daysOrSeconds(86400), "24:00:00");
    EXPECT_EQ(CommonUtils::getLocalizedTimeStringWithTimeInSeconds(3661), "01:01:01");
    for (const auto& [coins, diamonds] : {std::pair{0, 0}, {1, 1}, {25, 1}, {26, 2}})
        EXPECT_EQ(CommonUtils::getNeededDiamondsCountToBuyCoins(coins), diamonds);
    EXPECT_EQ(CommonUtils::getLeafJsonStringFromContainerJsonStringWithKey(
                  R"({"code": 0, "data": {"a": [1, 2]}})", "data"),
              R"({"a":[1,2]})");
    EXPECT_EQ(CommonUtils::getLeafJsonStringFromContainerJsonStringWithKey("[1]", "data"), "");
}

using Wardrobe = GameData;

TEST_F(Wardrobe, OnlyWhatIsOwnedIsWornAndOneOfAKind)
{
    Global::In().initPlayerData();
    CharacterData& player = *Global::In().m_player;
    Equip hat;
    hat.init(EquipType::Head, 3);
    EXPECT_FALSE(CommonUtils::makePlayerWearEquip_local(hat));
    EXPECT_EQ(player.worn(EquipType::Head).getEquipID(), 0);
    hat.own_local();
    EXPECT_TRUE(CommonUtils::makePlayerWearEquip_local(hat));
    EXPECT_TRUE(CommonUtils::makePlayerWearEquip_local(hat)) << "again";
    EXPECT_EQ(player.worn(EquipType::Head).getEquipID(), 3);
    EXPECT_EQ(data().execScalar("SELECT ID FROM UserHeadInfo WHERE UseState = 1;"), 3);
    EXPECT_EQ(data().execScalar("SELECT count(*) FROM UserHeadInfo WHERE UseState = 1;"), 1);
}

TEST(NodeNamed, MakesOneStandInHoweverOftenItIsAsked)
{
    const engine::Ptr<engine::Node> root = engine::Node::create();
    root->addChild(engine::Node::create(), 0, "label");
    auto* first = nodeNamed<engine::Text>(root.get(), "label");
    ASSERT_TRUE(first);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(nodeNamed<engine::Text>(root.get(), "label"), first);
    EXPECT_EQ(root->getChildren().size(), 2u);
}
