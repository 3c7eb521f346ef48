#include "tests/server/OnServer.h"

#include "engine/data/CppSQLite3.h"

#include <set>

using engine::Json;

namespace {

constexpr int startTime = 1'700'000'000;

class Commands : public OnServer {
protected:
    void SetUp() override
    {
        server->setNextAccount(player);
        Player(server->port()).logIn("phone");
        server->setLuck(1);
    }

    Json ask(const std::string& command, const std::string& data = R"({"empty_member":0})")
    {
        return server->run(player, command, json(data));
    }
    Json data(const std::string& command, const std::string& question = R"({"empty_member":0})")
    {
        const Json reply = ask(command, question);
        EXPECT_EQ(reply["code"], Json(0)) << command << " " << question;
        return reply["data"];
    }
    int code(const std::string& command, const std::string& question)
    {
        return ask(command, question)["code"].asInt(-1);
    }
    int balance(const char* name) { return data("204")[name].asInt(); }
    // ID, Level, UseState, ActiveState, OwnState, UnlockState, BuyState
    Json socks(int id) { return data("720")["userSocksInfoModels"]["ms"][id]; }

    int ownedClothes()
    {
        int owned = 0;
        const Json kinds = data("720");
        for (const auto& [name, kind] : kinds.members())
            for (const Json& row : kind["ms"].elements())
                if (name != "userSkinInfoModels")
                    owned += row[4].asInt();
        return owned;
    }

    static constexpr int player = 1234567;
};

} // namespace

TEST_F(Commands, refuseWhatNoClientMeans)
{
    struct Refused {
        const char* command;
        const char* data;
        int code;
    };
    static const Refused table[] = {
        {"9999", "{}", 100},
        {"800", "[]", 100},
        {"203", R"({"Level":0})", 101},
        {"203", R"({"Name":["a"]})", 101},
        {"205", "{}", 100},
        {"206", "{}", 101},
        {"206", R"({"CoinsNum":-501})", 204},
        {"206", R"({"DiamondsNum":-21})", 201},
        {"206", R"({"TicketsNum":-3})", 202},
        {"206", R"({"BlocksNum":-5})", 205},
        {"206", R"({"CoinsNum":9999999999})", 101},
        {"302", R"({"holderId":0,"openChestType":0})", 303},
        {"302", R"({"holderId":3,"openChestType":0})", 301},
        {"302", R"({"holderId":5,"openChestType":0})", 101},
        {"303", R"({"chestId":8})", 306},
        {"301", R"({"chestId":-1})", 101},
        {"305", R"({"holderId":0,"openChestType":0})", 304},
        {"305", R"({"holderId":2,"openChestType":0})", 201},
        {"504", R"({"talent_id":0})", 203},
        {"504", R"({"talent_id":24})", 101},
        {"502", R"({"talents":[1]})", 101},
        {"503", R"({"talents":[[99,1]]})", 101},
        {"602", R"({"dataVec":[{"ID":0,"value":1,"name":"account"}]})", 101},
        {"702", R"({"id":3, "area":"own = 1 --"})", 101},
        {"711", R"({"req_name":"account"})", 101},
        {"712", R"({"UserSocksInfo":{"opt_type":2,"ID":99,"UseState":1}})", 101},
        {"712", R"({"account":{"opt_type":1,"ID":1}})", 101},
        {"903", R"({"taskType":18})", 101},
        {"1003", R"({"tournamentInfoModels":[{"teamId":32}]})", 101},
        {"1004", R"({"tournamentTeamInfoModels":[{"team":5,"ID":0,"teamid":0}]})", 101},
        {"1601", R"({"reqType":0,"tableName":"a; DROP TABLE kv"})", 101},
        {"1101", R"({"tables":[{"table":"account","matchKey":"id","data":[{"id":1}]}]})", 101},
        {"1101", R"({"tables":[{"table":"task","matchKey":"taskId","data":[{"taskId":1,
                     "num = 5 --":1}]}]})",
         101},
    };
    for (const Refused& refused : table)
        EXPECT_EQ(code(refused.command, refused.data), refused.code)
            << refused.command << " " << refused.data;
}

TEST_F(Commands, itemsAreOwnedWornAndUpgraded)
{
    const Json all = data("720");
    EXPECT_EQ(all.size(), 7u);
    // The highest id counts, not the rows: ids have gaps.
    EXPECT_EQ(all["userPantsInfoModels"]["sz"], Json(29));
    EXPECT_EQ(all["userPantsInfoModels"]["ms"].size(), 12u);
    EXPECT_EQ(all["userSkinInfoModels"]["ms"][0], json("[0,1,1,1,1,1]"));
    EXPECT_EQ(socks(1), json("[1,1,0,1,0,1,0]"));

    // Bought and put on, though the row says otherwise; the long-term tasks count it.
    const std::string bought = R"({"UserSocksInfo" : {"opt_type":4,"ID":1,"Level":9,"UseState":0,
        "ActiveState":1,"OwnState":1,"UnlockState":1,"BuyState":1}})";
    for (int time = 0; time < 2; ++time)
        data("712", bought);
    EXPECT_EQ(socks(1), json("[1,1,1,1,1,1,1]"));
    EXPECT_EQ(socks(0)[2], Json(0));
    EXPECT_EQ(data("901", R"({"isNewDay":0})")["taskInfoModels"][11]["curNum"], Json(1));

    data("712", R"({"UserSocksInfo":{"opt_type":3,"ID":1,"Level":2,"OwnState":0}})");
    data("712", R"({"UserSocksInfo":{"opt_type":3,"ID":1,"Level":1}})");
    data("712", R"({"UserSocksInfo":{"opt_type":2,"ID":1,"UseState":0}})");
    EXPECT_EQ(socks(1), json("[1,2,0,1,1,1,1]"));
    EXPECT_EQ(socks(0)[2], Json(1));
    data("713", R"({"UserSocksInfo":[2,3],"UserHeadInfo":[]})");
    EXPECT_EQ(socks(3)[3], Json(1));

    data("712", R"({"UserSkillInfo":{"opt_type": 0, "ID":0, "SkillPoints":5}})");
    const Json skills = data("711", R"({"req_name":"UserSkillInfo"})")["userInfoModels"];
    EXPECT_EQ(skills.size(), 6u);
    EXPECT_EQ(skills[0]["SkillPoints"], Json(5));
    EXPECT_EQ(skills[5]["Level"], Json(1));
}

TEST_F(Commands, aChestWaitsUnlocksAndPays)
{
    EXPECT_EQ(data("303", R"({"chestId":1})"),
              json(R"({"holderId":0,"hasChest":true,"startOpenTime":0,"chestId":1,
                       "isUnlocked":true,"diamondNum":0})"));
    EXPECT_EQ(data("303", R"({"chestId":1})")["holderId"], Json(1));
    EXPECT_EQ(code("303", R"({"chestId":1})"), 305);

    EXPECT_EQ(data("307", R"({"holderId":0,"tSeconds":1800})")["status"], Json(false));
    const char* const first = R"({"holderId":0,"openChestType":0})";
    const char* const second = R"({"holderId":1,"openChestType":0})";
    EXPECT_EQ(data("304", first)["startOpenTime"], Json(startTime));
    EXPECT_EQ(code("304", second), 100); // one at a time
    engine::advanceWallClock(5999);      // of two hours
    EXPECT_EQ(data("304", first)["startOpenTime"], Json(startTime));
    data("307", R"({"holderId":0,"tSeconds":600})");

    // 601 seconds are left, and each ten minutes cost a diamond.
    const Json opening = data("302", first);
    EXPECT_EQ(opening["costDiamonds"], Json(2));
    EXPECT_EQ(balance("DiamondsNum"), 20 - 2 + opening["diamondsNum"].asInt());
    EXPECT_EQ(balance("CoinsNum"), 500 + opening["coinsNum"].asInt());
    EXPECT_EQ(data("306")["userChestInfoModels"][0]["hasChest"], Json(false));

    data("304", second);
    engine::advanceWallClock(7200 - 5);
    EXPECT_EQ(data("302", second)["costDiamonds"], Json(0));

    // Started by a clock that was a year ahead
    constexpr double year = 365 * 86400;
    data("303", R"({"chestId":1})");
    engine::advanceWallClock(year);
    data("304", first);
    engine::advanceWallClock(-year);
    Player(server->port()).logIn("phone");
    engine::advanceWallClock(3600);
    EXPECT_EQ(data("302", first)["costDiamonds"], Json(6));
}

TEST_F(Commands, chestsPayWhatTheirRowsSay)
{
    engine::CppSQLite3DB design;
    ASSERT_TRUE(design.open(std::string(PACKAGE_DIR) + "/ResourcesV300/razoruvor.ur"));
    const int least = design.execScalar("SELECT minimumOutputCount FROM PropCoins WHERE "
                                        "propCoinsId = 1"),
              most = design.execScalar("SELECT maximumOutPutCount FROM PropCoins WHERE "
                                       "propCoinsId = 1");
    const int ownedBefore = ownedClothes();
    std::set<int> coins;
    int pieces = 0, items = 0, coinsPaid = 0, piecesPaid = 0;
    for (int i = 0; i < 100; ++i) {
        const Json opening = data("301", R"({"chestId":0})");
        coins.insert(opening["coinsNum"].asInt());
        coinsPaid += opening["coinsNum"].asInt();
        ASSERT_LE(opening["specificEquips"].size(), 3u);
        for (const Json& item : opening["specificEquips"].elements()) {
            piecesPaid += item["blocksNum"].asInt();
            (item["transToBlocks"].asBool() ? pieces : items) += 1;
        }
    }
    EXPECT_GE(*coins.begin(), least);
    EXPECT_LE(*coins.rbegin(), most);
    EXPECT_GT(coins.size(), 20u);
    EXPECT_GE(pieces, 100);
    EXPECT_GT(items, 5);
    EXPECT_EQ(balance("CoinsNum"), 500 + coinsPaid);
    EXPECT_EQ(balance("BlocksNum"), 4 + piecesPaid);
    EXPECT_EQ(ownedClothes(), ownedBefore + items);
}

TEST_F(Commands, talentsAreLearntAndMarkedInTheMenusOrder)
{
    data("203", R"({"Level":30})");
    data("206", R"({"TicketsNum":100,"DiamondsNum":100})");
    // 0 and 8 are of one type: the menu has 1, then 8 and 0 as they were learnt, then the others.
    for (const int id : {1, 8, 0})
        data("504", R"({"talent_id":)" + std::to_string(id) + "}");
    EXPECT_EQ(code("504", R"({"talent_id":0})"), 100);
    EXPECT_EQ(balance("TicketsNum"), 102 - 5);
    std::string marks = R"({"talents":[0,1,0)";
    for (int i = 3; i < 24; ++i)
        marks += ",0";
    data("502", marks + "]}");
    const Json talents = data("501");
    EXPECT_EQ(talents.size(), 24u);
    EXPECT_EQ(talents[8], json("[1,1]"));
    EXPECT_EQ(talents[0], json("[0,1]"));
    EXPECT_EQ(talents[1], json("[0,1]"));
    data("503", R"({"talents":[[0, 1],[8, 0]]})");
    EXPECT_EQ(data("501")[0], json("[1,1]"));
    EXPECT_EQ(data("501")[8], json("[0,1]"));
}

TEST_F(Commands, tasksAndTrophiesCount)
{
    data("902", R"({"updateTaskInfoModels":[{"taskType":1,"num":3,"isAdd":true},
        {"taskType":1,"num":2,"isAdd":1},{"taskType":2,"num":4,"isAdd":0},
        {"taskType":2,"num":3,"isAdd":false},{"taskType":2,"num":-3,"isAdd":true}]})");
    for (int level = 1; level <= 5; ++level)
        data("903", R"({"taskType":2})");
    EXPECT_EQ(code("903", R"({"taskType":2})"), 100);
    const Json tasks = data("901", R"({"isNewDay":false})")["taskInfoModels"];
    EXPECT_EQ(tasks.size(), 18u);
    EXPECT_EQ(tasks[1], json(R"({"totalLevel":5,"taskLevel":1,"curNum":5,"allFinished":0})"));
    EXPECT_EQ(tasks[2], json(R"({"totalLevel":5,"taskLevel":5,"curNum":4,"allFinished":1})"));
    const Json tomorrow = data("901", R"({"isNewDay":1})")["taskInfoModels"];
    EXPECT_EQ(tomorrow[1]["curNum"], Json(0));
    EXPECT_EQ(tomorrow[2]["curNum"], Json(4));

    data("1502", R"({"ID":26,"deltaCount":7,"deltaStage":1})");
    data("1502", R"({"ID":26,"deltaCount":-9,"deltaStage":3})");
    const Json trophies = data("1501", R"({"reqType":1})")["userTrophyNets"];
    EXPECT_EQ(trophies.size(), 26u);
    EXPECT_EQ(trophies[25], json(R"({"ID":26,"mCount":0,"mStage":3})"));

    data("1602", R"({"tableName":"A_1","reqType":0,
                     "userLevelInfos":[{"ID":2,"FinishState":2,"ProgressReward":1}]})");
    EXPECT_EQ(data("1601", R"({"reqType":0,"tableName":"A_1"})")["userLevelInfos"],
              json(R"([{"ID":0,"FinishState":0,"ProgressReward":0},
                       {"ID":1,"FinishState":0,"ProgressReward":0},
                       {"ID":2,"FinishState":2,"ProgressReward":1}])"));
}

TEST_F(Commands, cupsKeepTheirRows)
{
    data("602", R"({"dataVec":[{"ID":0,"value":700,"name":"AiID"},{"ID":0,"value":4,"name":"Pos"},
                               {"ID":4,"value":0,"name":"Pos"}]})");
    data("604", R"({"dataVec":[{"ID":4,"value":9}]})"); // that place, not that team
    Json teams = data("601")["userCountryTeamModels"];
    EXPECT_EQ(teams.size(), 16u);
    EXPECT_EQ(teams[0], json(R"({"ID":0,"ranking":0,"integral":9,"AiID":700,"Pos":4})"));
    data("603", R"({"emptyName":0})");
    EXPECT_EQ(data("601")["userCountryTeamModels"][0]["integral"], Json(0));
    data("702", R"({"id":5, "area":"EAST"})");
    EXPECT_EQ(data("701")["userTeamUnlockModels"][2],
              json(R"({"ID":5,"TeamName":"Spain","WEST":0,"SEA":0,"EAST":1,"WORLD":0,
                       "isUnlock":0})"));

    EXPECT_EQ(data("1001")["tournamentInfoModels"].size(), 32u);
    EXPECT_EQ(data("1001")["tournamentInfoModels"][31]["scoreRounds"].size(), 7u);
    const char* const entrant = R"({"teamId":3,"nameId":40,"rank":7,"male":1,"enemyId":4,
                                    "scoreRounds":[1,2,3,0,0,0,0]})";
    data("1003", R"({"tournamentInfoModels":[)" + std::string(entrant) + "]}");
    EXPECT_EQ(data("1001")["tournamentInfoModels"][3], json(entrant));
    data("1004", R"({"tournamentTeamInfoModels":[{"team":8,"ID":1,"teamid":30}]})");
    const Json knockouts = data("1002")["tournamentTeamInfoModels"];
    EXPECT_EQ(knockouts.size(), 30u);
    EXPECT_EQ(knockouts[17], json(R"({"team":8,"ID":1,"teamid":30})"));
}

TEST_F(Commands, anOpponentIsWholeAlsoWhenHeIsMissing)
{
    for (const int id : {512, -7}) {
        const std::string text = std::to_string(id);
        const Json opponent = data("1202", R"({"AIBehaviourID":)" + text + R"(,"AIPropertyID":)" +
                                               text + R"(,"AIPropertyDressID":)" + text + "}");
        EXPECT_EQ(opponent["aiBehaviour"].size(), 17u);
        EXPECT_TRUE(opponent["aiBehaviour"]["hitMoveMin"].isInteger());
        EXPECT_TRUE(opponent["aiBehaviour"].has("SmashHitRate"));
        EXPECT_EQ(opponent["aiProperty"].size(), 19u);
        EXPECT_NE(opponent["aiProperty"]["GoodBallCostEndurance"].asDouble(), 0);
        EXPECT_EQ(opponent["aiPropertyDress"].size(), 15u);
        EXPECT_FALSE(opponent["aiPropertyDress"]["nickName"].asString().empty());
    }
    EXPECT_EQ(data("1201", R"({"localDBVersion":376})")["latestDBVersion"], Json(376));
}

TEST_F(Commands, anOldSaveIsTakenOverOnce)
{
    data("1101", R"({"tables":[{"table":"UserInfo","matchKey":"ID","data":[{"ID":0,"Name":"Zoë",
        "Level":12,"CoinsNum":7000,"MedalNum":3}]}]})");
    data("1101", R"({"tables":[{"table":"UserSocksInfo","matchKey":"ID","data":[{"ID":0,
        "UseState":0},{"ID":4,"Level":3,"UseState":1,"OwnState":1,"BuyState":1.0}]}]})");
    data("1101", R"({"tables":[{"table":"UserChestInfo","matchKey":"holderId","data":[
        {"holderId":1,"isUnlocked":1,"diamondNum":0,"hasChest":1,"chestId":2,
         "startOpenTime":1999999999},
        {"holderId":2,"isUnlocked":1,"diamondNum":0,"hasChest":0,"chestId":-1,
         "startOpenTime":0}]}]})");
    data("401", R"({"userDataNeedToUpload":false})");
    EXPECT_EQ(code("1101", R"({"tables":[]})"), 100);
    EXPECT_EQ(data("204")["ID"], Json(player));
    EXPECT_EQ(data("204")["Name"], Json("Zoë"));
    EXPECT_EQ(balance("CoinsNum"), 7000);
    EXPECT_EQ(socks(4), json("[4,3,1,0,1,1,1]"));
    EXPECT_EQ(socks(0)[2], Json(0));
    const Json slots = data("306")["userChestInfoModels"];
    EXPECT_EQ(slots[1]["chestId"], Json(2));
    EXPECT_EQ(slots[1]["startOpenTime"], Json(1'700'000'000)) << "the phone's clock was ahead";
    EXPECT_EQ(slots[2]["isUnlocked"], Json(true));
    EXPECT_EQ(slots[2]["hasChest"], Json(false));
}

TEST_F(Commands, anOldSaveTakesNothingFromTheAccount)
{
    data("203", R"({"Level":12,"RanksNum":900})");
    data("303", R"({"chestId":4})");
    data("702", R"({"id":3,"area":"WEST"})");
    for (int level = 1; level < 4; ++level)
        data("903", R"({"taskType":3})");
    data("1101", R"({"tables":[{"table":"UserInfo","matchKey":"ID","data":[{"ID":0,"Level":999,
        "RanksNum":100}]}]})");
    data("1101", R"({"tables":[{"table":"UserChestInfo","matchKey":"holderId","data":[
        {"holderId":0,"isUnlocked":1,"hasChest":1,"chestId":2,"startOpenTime":100}]}]})");
    data("1101", R"({"tables":[{"table":"UserTeamUnlock","matchKey":"ID","data":[
        {"ID":3,"isUnlock":0,"WEST":0,"SEA":1,"EAST":0,"WORLD":0}]}]})");
    data("1101", R"({"tables":[{"table":"task","matchKey":"taskId","data":[
        {"taskId":3,"taskLevel":2,"curNum":7,"allFinished":0}]}]})");
    EXPECT_EQ(balance("RanksNum"), 900);
    EXPECT_EQ(balance("Level"), 100) << "the last that the tables know";
    const Json slots = data("306")["userChestInfoModels"];
    EXPECT_EQ(slots[0]["chestId"], Json(4));
    EXPECT_EQ(slots[1]["chestId"], Json(2)) << "the save's finds another place";
    const Json task = data("901", R"({"isNewDay":0})")["taskInfoModels"][3];
    EXPECT_EQ(task["taskLevel"], Json(4));
    EXPECT_EQ(task["curNum"], Json(7));
    const Json team = data("701")["userTeamUnlockModels"][0];
    EXPECT_EQ(team["WEST"], Json(1));
    EXPECT_EQ(team["SEA"], Json(1));
}
