#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/WelcomeLayer_async.h"
#include "tests/Classes/DataStore/OldTables.h"
#include "tests/Classes/Online.h"

namespace {

// Somebody comes back after years, with the save that lay on his phone.
struct ComesBack : Online {
    void comeBack(const std::string& oddity = "")
    {
        data().closeDataBase();
        std::filesystem::remove(folder.path + "razoruvor.ur");
        engine::CppSQLite3DB save;
        ASSERT_TRUE(save.open(folder.path + "razoruvor.ur"));
        save.execDML(oldTables);
        save.close();
        engine::preferences().setInt("goldNum", 3210);
        GameDataManager::getInstance().setVersionCode(212);
        engine::files().addSearchPath("ResourcesV300");
        CommonUtils::subThreadFunc_handleDatabase();
        ASSERT_EQ(GameDataVersionController::getInstance().getProblem(), DataProblem::none);
        for (const std::string& sql : split(oddity, ";"))
            GameDataBaseManager::getInstance().myExecDML(sql);
        JsonConfig::rankDatas.clear(); // the start reads them

        show(createScene(WelcomeLayer_async::create()));
        for (int i = 0; i < 200 && engine::preferences().getBool("userDataNeedToUpload"); ++i)
            pass(0.05f);
        EXPECT_FALSE(engine::preferences().getBool("userDataNeedToUpload"));
        pass(1);
    }
};

} // namespace

TEST_F(ComesBack, AndHisAccountHasWhatHeHad)
{
    comeBack();
    EXPECT_EQ(onServer("204")["CoinsNum"].asInt(), 3210);
    EXPECT_EQ(onServer("204")["Level"].asInt(), 6);
    EXPECT_EQ(onServer("204")["Name"].asString(), "O'Lin");
    EXPECT_EQ(onServer("1501")["userTrophyNets"][TrophyFacadeTools::rank - 1]["mCount"].asInt(),
              getRankLvl(onServer("204")["RanksNum"].asInt()));
    EXPECT_GE(onServer("204")["TicketsNum"].asInt(), 2) << "a new account's, which are more";
}

TEST_F(ComesBack, AndNobodyElseGetsIt)
{
    comeBack();
    // The game ended before it had noted that the save arrived.
    engine::preferences().setBool("userDataNeedToUpload", true);
    for (const char* next : {"another", "phone"}) {
        WWebSocketUtils::cleanSomeDataWhenRelogin();
        HttpDataManager::resetWhenSwitchAccount();
        HttpDataManager::setHttpCallbackData({server->address(), "cn", 101});
        phone->answer("getUniquePsuedoID", std::string(next));
        ASSERT_TRUE(logIn());
        player = HttpDataManager::getUniqueUserId();
        show(createScene(WelcomeLayer_async::create()));
        pass(3);
        EXPECT_EQ(coins(), next == std::string("phone") ? 3210 : 500);
    }
    EXPECT_FALSE(engine::preferences().getBool("userDataNeedToUpload"));
}

namespace {

// His account was played on another phone.
struct HasPlayedSince : ComesBack {
    void playTo(int level)
    {
        onServer("203", R"({"LevelExp":3,"RanksNum":900,"DiamondsNum":77,"Name":"Ling","Level":)" +
                            std::to_string(level) + "}");
        onServer("401", R"({"totalMatchV3X":50,"tournamentPlayRound":3,"curWorldCupStage":1})");
        onServer("303", R"({"chestId":4})");
        ASSERT_TRUE(logIn());
        engine::preferences().setBool("noAD", true);
        engine::preferences().setInt("totalMatchV3X", 12);
        engine::preferences().setInt("winGameV3X", 12);
        engine::preferences().setInt("tournamentPlayRound", 1);
        comeBack();
    }
    void expectBoth()
    {
        const engine::Json record = onServer("204");
        EXPECT_EQ(record["RanksNum"].asInt(), 900) << "not the save's 180";
        EXPECT_EQ(record["DiamondsNum"].asInt(), 77);
        EXPECT_EQ(record["CoinsNum"].asInt(), 3210);
        EXPECT_EQ(onServer("306")["userChestInfoModels"][0]["chestId"].asInt(), 4);
        EXPECT_EQ(onServer("306")["userChestInfoModels"][1]["chestId"].asInt(), 2);
        EXPECT_EQ(onServer("720")["userSkinInfoModels"]["ms"][2][4].asInt(), 1) << "Christmas";
        EXPECT_EQ(onServer("406", R"({"noAD":false,"totalMatchV3X":0,"winGameV3X":0,)"
                                  R"("tournamentPlayRound":-1,"curWorldCupStage":-1})")
                      .write(),
                  R"({"noAD":true,"totalMatchV3X":50,"winGameV3X":12,)"
                  R"("tournamentPlayRound":3,"curWorldCupStage":1})");
    }
};

} // namespace

TEST_F(HasPlayedSince, LessFarThanBefore)
{
    playTo(5);
    expectBoth();
    EXPECT_EQ(onServer("204")["Level"].asInt(), 6);
    EXPECT_EQ(onServer("204")["Name"].asString(), "O'Lin");
}

TEST_F(HasPlayedSince, FurtherThanBefore)
{
    playTo(20);
    expectBoth();
    EXPECT_EQ(onServer("204")["Level"].asInt(), 20);
    EXPECT_EQ(onServer("204")["LevelExp"].asInt(), 3);
    EXPECT_EQ(onServer("204")["Name"].asString(), "Ling");
}

// Nobody could ever mend it, and no start would go on.
TEST_F(ComesBack, ThoughSomeOfHisSaveCantBe)
{
    engine::preferences().setInt("tournamentPlayRound", 4);
    comeBack("ALTER TABLE UserHeadInfo ADD COLUMN Shine int DEFAULT 3;"
             "UPDATE UserInfo SET DiamondsNum = 2147483647, Name = '" +
             std::string(63, 'x') +
             "é!';"
             "INSERT INTO TournamentTeam VALUES (16, 0, -1), (1, 0, 5);"
             "INSERT INTO TournamentInfo VALUES (40, 3, 5, 1, 1, 1, 1, 1, 1, 1, 1, 1), "
             "(1, 3, 5, 2, -1, 1, 1, 1, 1, 1, 1, 1)");
    const engine::Json record = onServer("204");
    EXPECT_EQ(record["Level"].asInt(), 6);
    EXPECT_EQ(record["DiamondsNum"].asInt(), 2'000'000'000);
    EXPECT_EQ(record["Name"].asString(), std::string(63, 'x'));
    EXPECT_EQ(onServer("1001")["tournamentInfoModels"][1]["nameId"].asInt(), 3);
}

// That is a newcomer's, and the next match would write it over his own.
TEST_F(ComesBack, AndNeverPlaysWithTheRecordFromBefore)
{
    server->addFault("201:1 set code 402");
    engine::preferences().setString("social_user_info", "his");
    comeBack();
    scene = engine::Director::get().getRunningScene();
    EXPECT_TRUE(find("OfflineBtn")) << "he logs in again";
    EXPECT_EQ(engine::preferences().getString("social_user_info"), "his") << "to the same account";
}
