#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Scenes/DressingRoom/MenuTrain5.h"
#include "engine/ui/Scrolling.h"
#include "tests/Classes/Online.h"

using namespace engine;

// A player with some money and pieces in front of his rackets: the second one costs 400 coins, and
// an upgrade of the first 2 pieces and 60 coins.
struct DressingRoom : Online {
    MenuTrain5* room = nullptr;
    static constexpr int racket = 1, worn = 0;

    void SetUp() override
    {
        Online::SetUp();
        Global::In().initPlayerData();
        give("CoinsNum", 1000);
        give("BlocksNum", 10);
        open(EquipType::Racket, worn);
    }
    void give(const char* what, int amount)
    {
        onServer("203", R"({")" + std::string(what) + "\":" + std::to_string(amount) + "}");
        data().setUserInfo(0, what, amount);
    }
    // With something new
    void open(EquipType kind, int ID)
    {
        preferences().setInt("newEquipType", static_cast<int>(kind));
        preferences().setInt("newEquipID", ID);
        room = MenuTrain5::create(nullptr);
        scene->addChild(room);
        pass(0.3f);
    }
    Node* cell(int index) { return findOfKind<ListView>(room, "listView")->getItem(index); }
    void press(Node* inside, const char* name) { press(findByName(inside, name)); }
    void press(Node* node)
    {
        ASSERT_TRUE(node);
        Director::get().input().touch(0, TouchPhase::began, middleOf(node));
        Director::get().input().touch(0, TouchPhase::ended, middleOf(node));
    }
    static Equip item(int ID)
    {
        Equip item;
        item.init(EquipType::Racket, ID);
        return item;
    }
    // Both ends in one text, so that they are compared, too.
    std::string money()
    {
        const UserInfo here = data().getUserInfo();
        const Json there = onServer("204");
        EXPECT_EQ(there["CoinsNum"].asInt(), here.CoinsNum);
        EXPECT_EQ(there["BlocksNum"].asInt(), here.BlocksNum);
        return std::to_string(here.CoinsNum) + " " + std::to_string(here.BlocksNum);
    }
    // [ID, Level, UseState, ActiveState, OwnState, ..]
    Json racketOnServer(int ID) { return onServer("720")["userRacketInfoModels"]["ms"][ID]; }
};

TEST_F(DressingRoom, TwoTapsBuyOnceAndPutItOn)
{
    press(cell(racket), "itemSelectButton");
    pass(0);
    press(cell(racket), "itemBuyButton");
    press(cell(racket), "itemBuyButton");
    pass(0.1f);
    press(cell(racket), "itemBuyButton");
    pass(1);
    EXPECT_EQ(money(), "600 10");
    EXPECT_TRUE(item(racket).isOwned());
    EXPECT_TRUE(item(racket).getUseState());
    EXPECT_FALSE(item(worn).getUseState());
    EXPECT_EQ(Global::In().m_player->worn(EquipType::Racket).getEquipID(), racket);
    EXPECT_EQ(racketOnServer(racket)[2].asInt(), 1);
    EXPECT_EQ(racketOnServer(racket)[4].asInt(), 1);
}

TEST_F(DressingRoom, ARefusedPurchaseTakesAndGivesNothing)
{
    ASSERT_TRUE(server->addFault("712 code 100"));
    press(cell(racket), "itemSelectButton");
    pass(0);
    press(cell(racket), "itemBuyButton");
    pass(1);
    EXPECT_EQ(money(), "1000 10");
    EXPECT_FALSE(item(racket).isOwned());
    // And it can be tried again.
    server->clearFaults();
    press(cell(racket), "itemBuyButton");
    pass(1);
    EXPECT_TRUE(item(racket).isOwned());
}

TEST_F(DressingRoom, WhatIsTooDearIsNotAskedFor)
{
    give("CoinsNum", 399);
    press(cell(racket), "itemSelectButton");
    pass(0);
    press(cell(racket), "itemBuyButton");
    pass(1);
    EXPECT_EQ(money(), "399 10");
    EXPECT_TRUE(server->asked("206").empty());
    declineOffer();
    give("CoinsNum", 400);
    press(cell(racket), "itemBuyButton");
    pass(1);
    EXPECT_EQ(money(), "0 10");
}

TEST_F(DressingRoom, WhoLeavesBeforeTheAnswerHasHisItemAllTheSame)
{
    press(cell(racket), "itemSelectButton");
    pass(0);
    press(cell(racket), "itemBuyButton");
    Director::get().turn(1 / 60.0f);
    room->removeFromParent();
    pass(1);
    EXPECT_EQ(money(), "600 10");
    EXPECT_TRUE(item(racket).getUseState());
    EXPECT_EQ(Global::In().m_player->worn(EquipType::Racket).getEquipID(), racket);
}

TEST_F(DressingRoom, TwoTapsUpgradeOnce)
{
    press(room, "upgradeButton");
    press(room, "upgradeButton");
    pass(0.1f);
    press(room, "upgradeButton");
    pass(1);
    EXPECT_EQ(money(), "940 8");
    EXPECT_EQ(item(worn).getEquipLevel(), 2);
    EXPECT_EQ(racketOnServer(worn)[1].asInt(), 2);
}

TEST_F(DressingRoom, ABoughtSkillIsTakenUp)
{
    data().setUserSkillBaseInfo(1, "UnlockState", 1);
    room->onEquipHolderClicked(MenuTrain5::skillPage);
    pass(0.3f);
    press(find("Skill-Technic"), "itemSelectButton");
    pass(0);
    press(find("Skill-Technic"), "itemBuyButton");
    press(find("Skill-Technic"), "itemBuyButton");
    pass(1);
    EXPECT_EQ(money(), "200 10");
    EXPECT_EQ(Global::In().m_player->skill.getID(), 1);
    EXPECT_EQ(
        onServer("711", R"({"req_name":"UserSkillInfo"})")["userInfoModels"][1]["UseState"].asInt(),
        1);
}

TEST_F(DressingRoom, AnUpgradedSkillCountsForItsTrophy)
{
    give("Level", 5); // trophies are open
    TrophyDataManager::initData();
    pass(0.1f);
    data().setUserSkillBaseInfo(0, "SkillPoints", 100);
    room->onEquipHolderClicked(MenuTrain5::skillPage);
    pass(0.3f);
    press(room, "upgradeButton");
    pass(1);
    Skill skill;
    skill.init(0);
    EXPECT_EQ(skill.getCurrLevel(), 2);
    EXPECT_EQ(TrophyDataManager::getInstance()
                  .getUserTrophyWithType(TrophyFacadeTools::skillUpgrades)
                  ->mCount,
              1);
}

TEST_F(DressingRoom, ATalentIsLearntOnceForItsPrice)
{
    give("Level", 5);
    give("TicketsNum", 3);
    TalentDataManager& talents = TalentDataManager::getInstance();
    talents.initFromDataBase();
    pass(0.1f);
    const float before = Global::In().m_player->getParticipant().endurance;
    room->onTalentClicked();
    pass(0.5f);
    press(find("top_talent_cell"), "button");
    press(find("top_talent_cell"), "button");
    pass(1);
    EXPECT_EQ(talents.getCountOfLearnedTalents(), 1);
    EXPECT_EQ(data().getUserInfo().TicketsNum, 2);
    EXPECT_EQ(onServer("204")["TicketsNum"].asInt(), 2);
    EXPECT_GT(Global::In().m_player->getParticipant().endurance, before);

    // Too poor for a talent: nothing is asked.
    give("TicketsNum", 0);
    press(find("top_talent_cell"), "BackgroundButton");
    pass(0);
    press(find("top_talent_cell"), "button");
    pass(0.5f);
    EXPECT_EQ(server->asked("504").size(), 1u);
    declineOffer();
    // The list of learnt ones, and away.
    press(find("ExchangeSceneButton"));
    pass(0.5f);
    EXPECT_EQ(talents.getTalentDataType(), TalentDataManager::learned);
    room->removeFromParent();
    EXPECT_EQ(talents.getTalentDataType(), TalentDataManager::unlearned);
}

TEST_F(DressingRoom, ALearntTalentThatWasLookedAtIsNoNewsAfterTheNextLoginEither)
{
    give("Level", 5);
    give("TicketsNum", 3);
    TalentDataManager& talents = TalentDataManager::getInstance();
    talents.initFromDataBase();
    pass(0.1f);
    // He looks at it one day, and learns it on another.
    room->onTalentClicked();
    pass(0.5f);
    room->onEquipHolderClicked(0);
    pass(0.5f);
    room->onTalentClicked();
    pass(0.5f);
    press(find("top_talent_cell"), "button");
    pass(1);
    EXPECT_TRUE(talents.isAnyLeanedTalentsHasNotBeenClicked());
    press(find("ExchangeSceneButton"));
    pass(0.5f);
    room->onEquipHolderClicked(0);
    pass(0.5f);
    talents.initFromDataBase();
    pass(0.1f);
    EXPECT_EQ(talents.getCountOfLearnedTalents(), 1);
    EXPECT_FALSE(talents.isAnyLeanedTalentsHasNotBeenClicked());
}

TEST_F(DressingRoom, ATapBesideThePageChoosesNothing)
{
    give("Level", 5);
    TalentDataManager::getInstance().initFromDataBase();
    pass(0.1f);
    const std::pair<int, const char*> pages[] = {
        {static_cast<int>(EquipType::Head), "equipDescText"},
        {MenuTrain5::skillPage, "skillDescText"},
        {MenuTrain5::talentPage, "DescriptionText"}};
    for (const auto& [page, text] : pages) {
        if (page == MenuTrain5::talentPage)
            room->onTalentClicked();
        else
            room->onEquipHolderClicked(page);
        pass(0.5f);
        const auto* shown = dynamic_cast<Text*>(find(text));
        const std::string chosen = shown->getString();
        Director::get().input().touch(0, TouchPhase::began, {1100, 320});
        Director::get().input().touch(0, TouchPhase::ended, {1100, 320});
        pass(0);
        EXPECT_NE(shown->getString(), chosen) << text;
    }
}

TEST_F(DressingRoom, OpensWithWhatIsNew)
{
    room->removeFromParent();
    open(EquipType::Shoes, 2);
    EXPECT_EQ(room->getPage(), static_cast<int>(EquipType::Shoes));
    EXPECT_TRUE(dynamic_cast<GearCell*>(cell(2))->isSelected());
    EXPECT_EQ(preferences().getInt("newEquipType"), 8);
}

TEST_F(DressingRoom, WhatCanBeUpgradedIsSaidOnItsOwnPageOnly)
{
    room->removeFromParent();
    preferences().setBool("equipUpgradeTrainShowed", false);
    open(EquipType::Racket, -1);
    room->clearSelected();
    press(cell(worn), "itemSelectButton");
    pass(0.1f);
    EXPECT_TRUE(findByName(room, "TipsText"));
    room->onEquipHolderClicked(MenuTrain5::skillPage);
    pass(0);
    EXPECT_FALSE(findByName(room, "TipsText"));
}

TEST_F(DressingRoom, SaysWhatIsNewInsideTheList)
{
    const int last = data().getItems(EquipType::Shoes).base.rbegin()->first;
    for (const int ID : {0, 1, 2, last}) {
        room->removeFromParent();
        open(EquipType::Shoes, ID);
        const auto* list = findOfKind<ListView>(room, "listView");
        const Node* bubble = findByName(room, "frame");
        ASSERT_TRUE(bubble);
        const Size size = bubble->getContentSize(), all = list->getContentSize();
        const Vec2 low = list->convertToNodeSpace(bubble->convertToWorldSpace({}));
        EXPECT_GE(low.x, 0) << ID;
        EXPECT_GE(low.y, 0) << ID;
        EXPECT_LE(low.x + size.width, all.width) << ID;
        EXPECT_LE(low.y + size.height, all.height) << ID;
    }
}
