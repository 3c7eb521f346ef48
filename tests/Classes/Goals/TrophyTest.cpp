#include "Classes/Career/CaculateTools.h"
#include "Classes/Character/Equip.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserTrophy.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "tests/Classes/Online.h"

#include <map>

namespace {

using Tools = TrophyFacadeTools;

TrophyDataManager& trophies()
{
    return TrophyDataManager::getInstance();
}

struct StageCase {
    const char* name;
    int count, stage, toCollect, score;
    bool ready;
};
const StageCase stageCases[] = {
    {"nothing reached", 9, 0, 0, 0, false},  {"just reached", 10, 0, 1, 0, true},
    {"two at once", 25, 0, 2, 0, true},      {"one of two collected", 25, 1, 1, 5, true},
    {"both collected", 25, 2, 0, 20, false}, {"all collected", 50, 3, 0, 60, false},
};

TEST(UserTrophy, AStageIsCollectedOnceItIsReached)
{
    UserTrophy trophy;
    trophy.stages = {{{10, 5}, {20, 15}, {50, 40}}};
    for (const StageCase& c : stageCases) {
        trophy.mCount = c.count;
        trophy.mStage = c.stage;
        EXPECT_EQ(trophy.getTotalCountOfPermittedYetNotCollected(), c.toCollect) << c.name;
        EXPECT_EQ(trophy.getTotalCollectedRewardScore(), c.score) << c.name;
        EXPECT_EQ(trophy.isReadyToCollect(), c.ready) << c.name;
    }
}

struct Trophies : Online {
    void SetUp() override
    {
        Online::SetUp();
        setLevel(10);
        data().initUserInfo_network();
        setLevel(10);
        UserDefaultNetDataCenter::preGetAllNetUserDefault({});
        TrophyDataManager::initData();
        pass(0.1f);
        Global::In().initPlayerData();
        Global::In().m_gameMode = GameMode::ranked;
    }
    void setLevel(int level)
    {
        onServer("203", R"({"Level":)" + std::to_string(level) + "}");
        data().setUserLevel(level);
    }
    int countOnServer(int type)
    {
        return onServer("1501")["userTrophyNets"][type - 1]["mCount"].asInt();
    }
    int stageOnServer(int type)
    {
        return onServer("1501")["userTrophyNets"][type - 1]["mStage"].asInt();
    }

    static void getItem(EquipType kind)
    {
        for (const auto& [ID, row] : data().getItems(kind).user)
            if (!row.OwnState && ID >= 3) {
                Equip item;
                item.init(kind, ID);
                item.ownThenUse_network({});
                return;
            }
    }
    void playMatch()
    {
        PreLoadAIWithPhysicalEnergy::saveAIId(5, 5, 5)->initLocalAIData();
        MatchResult result;
        result.mode = GameMode::ranked;
        result.leftSets = 2;
        result.player.strokes = 40;
        result.player.smashes = 6;
        result.player.skillUses = 2;
        result.player.walked = 12345;
        scene->addChild(MatchEnd::create(result));
        pass(2);
        newScene();
    }
    bool collect(int type)
    {
        bool collected = false;
        Tools::deltaAddStage_network(type, [&](bool success) { collected = success; });
        Tools::deltaAddStage_network(type, {}); // a second tap
        pass(0);
        return collected;
    }
};

// What the player does counts at both ends, and every trophy and score chest can be had.
TEST_F(Trophies, EachCanBeFinished)
{
    const auto buy = [](EquipType kind) { return [kind] { getItem(kind); }; };
    const std::map<int, std::function<void()>> events = {
        {Tools::days,
         [this] {
             MainLayer5* menu = MainLayer5::create();
             scene->addChild(menu);
             menu->checkDisplaySurface5_network();
             pass(0.1f);
             newScene();
         }},
        {Tools::openedChests,
         [] {
             OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(4, {});
         }},
        {Tools::spentCoins, [] { data().addCoin_network(-10, "test", {}); }},
        {Tools::spentDiamonds, [] { data().addDaimond_network(-1, "test", {}); }},
        {Tools::matches, [this] { playMatch(); }},
        {Tools::playerLevel, [] { CaculateTools::caculateExpWithLevel(100'000); }},
        {Tools::rank, [] { data().addRank_network(200, {}); }},
        {Tools::skins, buy(EquipType::Skin)},
        {Tools::rackets, buy(EquipType::Racket)},
        {Tools::shirts, buy(EquipType::Shirt)},
        {Tools::pants, buy(EquipType::Pants)},
        {Tools::shoes, buy(EquipType::Shoes)},
        {Tools::socks, buy(EquipType::Socks)},
        {Tools::heads, buy(EquipType::Head)},
    };
    for (const auto& [type, happen] : events) {
        const int before = countOnServer(type);
        happen();
        pass(0.1f);
        EXPECT_GT(countOnServer(type), before) << type;
    }
    const std::pair<int, int> ofTheMatch[] = {
        {Tools::wins, 1},     {Tools::skillUses, 2}, {Tools::smashes, 6},    {Tools::winsInARow, 1},
        {Tools::strokes, 40}, {Tools::way, 123},     {Tools::teamOutfits, 1}};
    for (const auto& [type, count] : ofTheMatch)
        EXPECT_EQ(countOnServer(type), count) << type;

    int score = 0;
    for (int type = 1; type <= 26; ++type) {
        UserTrophy* trophy = trophies().getUserTrophyWithType(type);
        ASSERT_TRUE(trophy) << type;
        EXPECT_EQ(trophy->mCount, countOnServer(type)) << type;
        for (int stage = 0; stage < UserTrophy::stageCount; ++stage) {
            const UserTrophy::Stage& goal = trophy->stages[std::size_t(stage)];
            EXPECT_GT(goal.targetCount, 0) << type;
            if (trophy->mCount < goal.targetCount) {
                EXPECT_FALSE(collect(type)) << type << " isn't reached";
                Tools::setCountWithMaxValue(type, goal.targetCount, {});
                pass(0);
            }
            EXPECT_TRUE(collect(type)) << type;
            EXPECT_EQ(stageOnServer(type), stage + 1) << type;
            score += goal.rewardScore;
        }
        EXPECT_FALSE(collect(type)) << type << " is finished";
        EXPECT_EQ(trophy->mCount, countOnServer(type)) << type;
    }
    EXPECT_EQ(trophies().getTotalScore(), score);
    EXPECT_GE(score, trophies().getStaticTrophyChestVector().back().targetScore);
    EXPECT_EQ(trophies().getTotalCountOfPermittedYetNotCollectedRewardInAllGroup(), 0);

    // The next start finds the same.
    TrophyDataManager::initData();
    TrophyDataManager::initData();
    pass(0.1f);
    EXPECT_EQ(trophies().getTotalScore(), score);
}

TEST_F(Trophies, OnlyWhatTheServerTookCounts)
{
    ASSERT_TRUE(server->addFault("1502 code 100"));
    bool success = true;
    Tools::deltaAddCount_network(Tools::smashes, 50, [&](bool taken) { success = taken; });
    pass(0.1f);
    EXPECT_FALSE(success);
    EXPECT_EQ(trophies().getUserTrophyWithType(Tools::smashes)->mCount, 0);
}

TEST_F(Trophies, NothingCountsBelowTheirLevelButOldItemsCountOnceLater)
{
    setLevel(4);
    Tools::deltaAddCount_network(Tools::smashes, 50, {});
    getItem(EquipType::Racket);
    pass(0.1f);
    EXPECT_EQ(countOnServer(Tools::smashes), 0);
    EXPECT_EQ(countOnServer(Tools::rackets), 0);

    setLevel(5);
    for (int start = 0; start < 2; ++start) {
        bool ended = false;
        Tools::oldPlayerUploadOnce([&](bool) { ended = true; });
        pass(0.1f);
        EXPECT_TRUE(ended);
        EXPECT_EQ(countOnServer(Tools::rackets), 1);
        EXPECT_EQ(countOnServer(Tools::pants), 0);
        EXPECT_EQ(countOnServer(Tools::playerLevel), 5);
    }
}

TEST_F(Trophies, WhatLiesInChestsCounts)
{
    const auto owned = [] {
        int all = 0;
        for (const EquipType kind : {EquipType::Racket, EquipType::Head, EquipType::Shirt,
                                     EquipType::Pants, EquipType::Socks, EquipType::Shoes})
            for (const auto& [ID, row] : data().getItems(kind).user)
                all += row.OwnState;
        return all;
    };
    const auto counted = [this] {
        int all = 0;
        for (int type = Tools::rackets; type <= Tools::heads; ++type)
            all += countOnServer(type);
        return all;
    };
    const int given = owned();
    for (int chests = 0; chests < 10; ++chests)
        OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(4, {});
    pass(1);
    EXPECT_GT(owned(), given);
    EXPECT_EQ(counted(), owned() - given);

    // Somebody whose chests were opened before that.
    for (int type = Tools::rackets; type <= Tools::heads; ++type)
        Tools::deltaAddCount_network(type, -countOnServer(type), {});
    UserDefaultNetDataCenter::setDataForKey("oldPlayerShouldUploadAchiveOnce", engine::Value(false),
                                            {});
    pass(0.1f);
    Tools::oldPlayerUploadOnce({});
    pass(0.1f);
    EXPECT_EQ(counted(), owned() - given);
}

} // namespace
