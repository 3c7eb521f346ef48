/*
 * Sends the game's requests to a scripted server and checks both sides: the JSON text that was
 * asked and what the caller's callback is handed. A test first sets the reply with server.answer,
 * then calls a sender, then lets time run with pass, and only then reads its results. The
 * callbacks write into locals of the test by reference, so that wait has to come before those
 * locals go out of scope. One table covers the wording of many requests at once; the later tests
 * deal with replies, above all with rows and numbers that must not reach the game.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_Equip_Common.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_GetAIData.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_MixedProtocol.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_TournamentInfo.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserLevelInfo.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserSkillInfo.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserTrophy.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_openChestSystem.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_talentSystem.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_task.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_worldCupSystem.h"
#include "server/Commands.h"
#include "tests/Classes/AnsweringServer.h"

using Done = std::function<void(bool)>;

namespace {

using Chests = SocketSendMsgUtils_openChestSystem;
using Cup = SocketSendMsgUtils_worldCupSystem;
using Items = SocketSendMsgUtils_Equip_Common;
using Tasks = SocketSendMsgUtils_task;

// Whatever else a reply holds.
auto only(const Done& done)
{
    // Takes however many arguments a sender passes after the verdict, so one adapter fits
    // callbacks of different shapes. done is copied into the lambda because the answer comes after
    // the caller's own object may be gone. It may also be empty, and calling an empty
    // std::function directly would throw, hence the way through answer.
    return [done](bool success, const auto&...) { answer(done, success); };
}

// One request with the text expected of it. data is compared character by character, so the order
// of members and the absence of spaces count as well as the values.
struct Question {
    const char *command, *data;
    std::function<void(const Done&)> send;
};

// Numbers in the calls mostly differ from each other so that swapped arguments show up in the
// text. Where a command stands twice, the entries use different forms of its sender or different
// input.
const Question questions[] = {
    {"203", R"({"Level":7})",
     [](const Done& done) {
         SocketSendMsgUtils_basicUserInfo::sendMsg_setBasicUserInfo("x", {{"Level", 7}}, done);
     }},
    {"203", R"({"Sex":2,"BodyColor":"white","HairColor":"black","Name":"A \"b\" 羽"})",
     [](const Done& done) {
         // The quotes within the name must arrive escaped, while the character beyond ASCII goes
         // out as it is.
         SocketSendMsgUtils_basicUserInfo::sendMsg_setBasicUserInfo(
             "x", NetModelSpace::PlayerLooks{2, "white", "black", "A \"b\" 羽"}, done);
     }},
    {"204", R"({"empty_member":0})",
     [](const Done& done) {
         // A request without arguments still sends an object with one filler member, not an empty
         // body.
         SocketSendMsgUtils_basicUserInfo::sendMsg_getBasicUserInfo("x", only(done));
     }},
    {"303", R"({"chestId":4})",
     [](const Done& done) { Chests::sendMsg_insertChest("x", 4, only(done)); }},
    {"304", R"({"holderId":2,"openChestType":0})",
     [](const Done& done) { Chests::sendMsg_startUnlockChest("x", 2, only(done)); }},
    {"305", R"({"holderId":2,"openChestType":0})",
     [](const Done& done) { Chests::sendMsg_unlockChestSlot("x", 2, only(done)); }},
    {"306", R"({"empty_member":0})",
     [](const Done& done) { Chests::sendMsg_getUserChestInfoModelsArray("x", only(done)); }},
    {"307", R"({"holderId":2,"tSeconds":1800})",
     [](const Done& done) { Chests::sendMsg_speedOpenChest("x", 2, 1800, done); }},
    {"504", R"({"talent_id":3})",
     [](const Done& done) {
         SocketSendMsgUtils_talentSystem::sendMsg_learnTalent("x", 3, only(done));
     }},
    {"602", R"({"id":1,"value":2,"name":"ranking"})",
     [](const Done& done) { Cup::sendMsg_UserCountryTeam_setSqlData("x", "ranking", 2, 1, done); }},
    {"604", R"({"id":1,"value":2})",
     [](const Done& done) { Cup::sendMsg_UserCountryTeam_setScore("x", 2, 1, done); }},
    {"711", R"({"req_name":"UserHeadInfo"})",
     [](const Done& done) {
         Items::sendMsg_EquipCommon_getModelsArrayOfSingleUserEquipTable("x", "UserHeadInfo",
                                                                         only(done));
     }},
    {"712", R"({"UserHeadInfo":{"opt_type":2,"ID":1,"UseState":1}})",
     [](const Done& done) {
         // The enum value picks the table's name, here UserHeadInfo, which becomes the key around
         // the changed field.
         Items::sendMsg_EquipCommon_setToServer("x", Items::EN_EQUIP_TABLE_NAME::head, 1,
                                                "UseState", 1, done);
     }},
    {"800", R"({"306":{"a":1},"401":{}})",
     [](const Done& done) {
         // The parts are handed over as 401, then 306, yet are expected with 306 first. Each
         // part's text is put in as a JSON object, not as a quoted string.
         SocketSendMsgUtils_MixedProtocol::sendMsg_MixedProtocol(
             "x", {{"401", "{}"}, {"306", R"({"a":1})"}}, only(done));
     }},
    {"602", R"({"dataVec":[{"ID":0,"value":512,"name":"AiID"},{"ID":0,"value":7,"name":"Pos"}]})",
     [](const Done& done) {
         // In a list each row starts with its ID, followed by value and name. The single form
         // above takes them the other way round: name, value 2, then id 1.
         Cup::sendMsg_UserCountryTeam_setSqlData("x", {{0, 512, "AiID"}, {0, 7, "Pos"}}, done);
     }},
    {"603", R"({"emptyName":0})",
     [](const Done& done) { Cup::sendMsg_UserCountryTeam_clearData("x", done); }},
    {"604", R"({"dataVec":[{"ID":3,"value":9}]})",
     [](const Done& done) {
         // Here too the ID comes first: {3, 9} is ID 3 with value 9, whereas the single form takes
         // the value before the id.
         Cup::sendMsg_UserCountryTeam_setScore("x", {{3, 9}}, done);
     }},
    {"702", R"({"id":5,"area":"WEST"})",
     [](const Done& done) { Cup::sendMsg_UserTeamUnlock_setUnlock("x", "WEST", 5, done); }},
    {"712",
     R"({"UserShoesInfo":{"opt_type":1,"ID":5,"Level":1,"UseState":0,"ActiveState":1,"OwnState":1,"UnlockState":1,"BuyState":0}})",
     [](const Done& done) {
         // The numbers fill the members in the order of the expected text: opt_type 1, ID 5, Level
         // 1, UseState 0, ActiveState 1, OwnState 1, UnlockState 1, BuyState 0.
         Items::sendMsg_EquipCommon_setToServer("x", Items::EN_EQUIP_TABLE_NAME::shoes,
                                                {1, 5, 1, 0, 1, 1, 1, 0}, done);
     }},
    {"712", R"({"UserSkillInfo":{"opt_type":3,"ID":2,"Level":4}})",
     [](const Done& done) {
         SocketSendMsgUtils_UserSkillInfo::sendMsg_UserSkillInfo_setToServer("x", 2, "Level", 4,
                                                                             done);
     }},
    {"713", R"({"UserHeadInfo":[3,7],"UserSkinInfo":[2]})",
     [](const Done& done) {
         // Skins are given first but heads come first in the text, so the order of the tables
         // doesn't depend on the caller. The IDs within a table keep theirs.
         Items::sendMsg_EquipCommon_setToServerForActiveStates(
             "x", {{"UserSkinInfo", {2}}, {"UserHeadInfo", {3, 7}}}, done);
     }},
    {"713", R"({"UserSkillInfo":[]})",
     [](const Done& done) {
         // An empty list is still sent under its table's name instead of being left out.
         SocketSendMsgUtils_UserSkillInfo::sendMsg_UserSkillInfo_setToServerForActiveStates("x", {},
                                                                                            done);
     }},
    {"902", R"({"updateTaskInfoModels":[{"taskType":8,"num":1,"isAdd":1}]})",
     [](const Done& done) {
         // The bool true has to go out as the number 1.
         Tasks::sendMsg_updateTaskInfo("x", {{8, 1, true}}, done);
     }},
    {"903", R"({"taskType":8})",
     [](const Done& done) { Tasks::sendMsg_setNextTargetTaskInfo("x", 8, done); }},
    {"1003",
     R"({"tournamentInfoModels":[{"teamId":1,"nameId":2,"rank":3,"male":1,"enemyId":5,"scoreRounds":[2,0]}]})",
     [](const Done& done) {
         // The fourth number is male and the fifth enemyId. The list of rounds goes out as long as
         // it was given, here with two entries.
         SocketSendMsgUtils_TournamentInfo::sendMsg_updateTournamentInfo(
             "x", {{1, 2, 3, 1, 5, {2, 0}}}, done);
     }},
    {"1004", R"({"tournamentTeamInfoModels":[{"team":16,"ID":1,"teamid":31}]})",
     [](const Done& done) {
         SocketSendMsgUtils_TournamentTeamInfo::sendMsg_updateTournamentTeamInfo("x", {{16, 1, 31}},
                                                                                 done);
     }},
    {"1502", R"({"ID":9,"deltaCount":0,"deltaStage":1})",
     [](const Done& done) {
         // A delta of 0 is written too, so both deltas are present in every such request.
         SocketSendMsgUtils_UserTrophy::sendMsg_UserTrophy_deltaAdd("x", 9, 0, 1, done);
     }},
    {"1602",
     R"({"tableName":"t","reqType":0,"userLevelInfos":[{"ID":5,"FinishState":1,"ProgressReward":0}]})",
     [](const Done& done) {
         SocketSendMsgUtils_UserLevelInfo::sendMsg_UserTrophy_updateModels("x", "t", {{5, 1, 0}},
                                                                           done);
     }},
};

} // namespace

// Sends each question under both result codes, once with a listener and once without.
TEST_F(Answered, EveryRequestSaysWhatTheServerReadsAndHearsItsVerdict)
{
    for (const Question& request : questions) {
        SCOPED_TRACE(std::string(request.command) + request.data);
        // Comparing with a std::string looks at the characters; two const char* would be compared
        // by address. The batch is exempt from the lookup because its number isn't among the
        // server's commands.
        const bool isBatch = request.command == std::string("800"); // of the others
        EXPECT_TRUE(isBatch || server::findCommand(request.command))
            << "the game's server has no such command";
        // The body says true both times, so only the code can make the difference: 0 has to be
        // heard as success, 100 as failure.
        for (const int code : {0, 100}) {
            server.answer(request.command, R"({"status":true})", code);
            std::vector<bool> verdicts;
            request.send([&](bool success) { verdicts.push_back(success); });
            pass(0.1f);
            // An empty callback must neither crash nor keep the request from being sent. The text
            // checked below is that of this second request, as it is the last one asked.
            request.send({}); // nobody waits
            pass(0.1f);
            EXPECT_EQ(server.asked(request.command).back(), request.data);
            // A vector of one bool: the listener must have been called exactly once, with the
            // verdict that belongs to the code.
            EXPECT_EQ(verdicts, std::vector{code == 0});
        }
    }
}

TEST_F(Answered, ItemsComeBackWholeFromTheRowsThatTheServerLists)
{
    // A row starts with its place in a list of sz entries. Of the heads, 3 and -1 lie outside 0 to
    // 2 and are dropped, and [0,9] is too short, so only the row for place 2 is used. Skin rows
    // have six numbers, one fewer than those of heads, since they carry no level.
    server.answer("720", R"({"userHeadInfoModels":{"sz":3,"ms":[[2,1,1,0,1,1,1],[3,9,1,1,1,1,1],
                                                                [-1,9,1,1,1,1,1],[0,9]]},
                             "userSkinInfoModels":{"sz":2,"ms":[[1,1,0,1,1,0]]}})");
    Items::AllUserItems items;
    // Asks once and returns the verdict. items is overwritten by whatever came along, so the
    // references taken from it below are read only before the next call.
    const auto ask = [&] {
        bool received = false;
        Items::sendMsg_EquipCommon_getModelsArrayOfAllUserEquipTables(
            "x", [&](bool success, const Items::AllUserItems& rows) {
                received = success;
                items = rows;
            });
        pass(0.1f);
        return received;
    };
    ASSERT_TRUE(ask());
    const auto& heads = items[0];
    ASSERT_EQ(heads.size(), 3u);
    EXPECT_EQ(heads[0].Level, 0) << "a row that is too short counts as none";
    // No row came for place 1, yet the entry exists and has its own place as its ID.
    EXPECT_EQ(heads[1].ID, 1);
    EXPECT_EQ(heads[2].Level, 1);
    EXPECT_EQ(heads[2].ActiveState, 0);
    EXPECT_EQ(heads[2].BuyState, 1);
    const auto& skins = items[5];
    ASSERT_EQ(skins.size(), 2u);
    // No row came for this skin either; its level is then 10, unlike the 0 of a head.
    EXPECT_EQ(skins[0].Level, 10);
    EXPECT_EQ(skins[1].UseState, 1);
    EXPECT_EQ(skins[1].UnlockState, 1);
    EXPECT_TRUE(items[1].empty());
    // sz decides how long the list gets, so a negative or huge one has to fail the whole request
    // rather than be used.
    for (const char* size : {"-1", "2000000000"}) {
        server.answer("720", R"({"userPantsInfoModels":{"sz":)" + std::string(size) + "}}");
        EXPECT_FALSE(ask()) << size;
    }
}

TEST_F(Answered, TalentsAreToldApartByTheirPlace)
{
    std::vector<NetModelSpace::UserTalentInfo> talents;
    // The ID is the place in the reply's list. The 5 at place 1 is no row and is skipped without
    // moving the others up, which leaves 0, 2, 3 and 4. A reply that is no list gives no talents
    // but still counts as success.
    for (const auto& [reply, IDs] :
         {std::pair{"[[1,1],5,[0,1],[true,true],[]]", std::vector{0, 2, 3, 4}},
          std::pair{"{}", std::vector<int>()}}) {
        server.answer("501", reply);
        SocketSendMsgUtils_talentSystem::sendMsg_getAllTalentModelsArray(
            "x", [&](bool success, const auto& received) {
                EXPECT_TRUE(success);
                talents = received;
            });
        pass(0.1f);
        ASSERT_EQ(talents.size(), IDs.size());
        for (std::size_t i = 0; i < IDs.size(); ++i) {
            EXPECT_EQ(talents[i].ID, IDs[i]);
            // Of the four rows only [1,1] is active, and only [1,1] and [0,1] are owned.
            // [true,true] yields neither, as true isn't taken for the number 1, and the empty row
            // yields neither as well.
            EXPECT_EQ(talents[i].ActiveState, i == 0);
            EXPECT_EQ(talents[i].OwnState, i < 2);
        }
    }
}

// Whoever asks may use what comes back as a place in his lists.
TEST_F(Answered, ImpossibleRowsStayOutside)
{
    // Stage 4 and the count of -1 rule out IDs 3 and 7, while stage 3 still passes. Members that
    // are missing, as with ID 12, are no reason to drop a row.
    server.answer("1501", R"({"userTrophyNets":[{"ID":12},{"ID":3,"mStage":4},{"ID":7,"mCount":-1},
                                                {"ID":5,"mStage":3}]})");
    std::vector<int> trophies;
    SocketSendMsgUtils_UserTrophy::sendMsg_UserTrophy_getAllModelsArray(
        "x", [&](bool, const auto& rows) {
            for (const auto& row : rows)
                trophies.push_back(row.ID);
        });

    // 31 tasks are offered where the game has room for 18. The first one's levels of 9 and 7 are
    // too high, but they are brought down to 5 instead of costing the row.
    std::string tasks = R"({"taskInfoModels":[{"totalLevel":9,"taskLevel":7})";
    for (int i = 0; i < 30; ++i)
        tasks += ",{}";
    server.answer("901", tasks + "]}");
    Tasks::Tasks received;
    Tasks::sendMsg_getAllTaskInfo("x", true, [&](bool, const auto& rows) { received = rows; });

    server.answer("306",
                  R"({"userChestInfoModels":[{"holderId":4},{"holderId":5},{"holderId":-1}]})");
    std::size_t slots = 0;
    Chests::sendMsg_getUserChestInfoModelsArray(
        "x", [&](bool, const auto& rows) { slots = rows.size(); });

    server.answer("601", R"({"userCountryTeamModels":[{"ID":15,"Pos":15},{"ID":16},{"Pos":99}]})");
    std::size_t teams = 0;
    Cup::sendMsg_UserCountryTeam_getAllModelsArray(
        "x", [&](bool, const auto& rows) { teams = rows.size(); });
    // All four requests are sent before this wait, so what their callbacks fill in may be read
    // only from here on.
    pass(0.2f);
    // 12 came before 5 in the reply, so the rows are handed over in the order of their IDs.
    EXPECT_EQ(trophies, (std::vector{5, 12}));
    ASSERT_EQ(received.size(), 18u);
    EXPECT_EQ(received[0].totalLevel, 5);
    EXPECT_EQ(received[0].taskLevel, 5);
    EXPECT_EQ(received[1].taskLevel, 1);
    EXPECT_EQ(slots, 1u);
    EXPECT_EQ(teams, 1u);
}

TEST_F(Answered, APriceIsPaidOnlyOnceTheServerTookIt)
{
    // accepted is what the server would reply; success and enough are what the caller must hear,
    // and left is the purse afterwards.
    struct Case {
        const char* name;
        int coins, amount;
        bool accepted, success, enough;
        int left;
    };
    // 100 - 100 leaves 0, which is still allowed. 100 - 101 would leave -1, so that case fails
    // although the server would have agreed. enough tells the two failures apart: it stays true
    // when the server refuses.
    const Case cases[] = {{"paid", 100, -100, true, true, true, 0},
                          {"refused", 100, -100, false, false, true, 100},
                          {"too little", 100, -101, true, false, false, 100}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        server.answer("206", c.accepted ? R"({"status":true})" : R"({"status":false})");
        data().getUserInfoPtr_forNetwork()->CoinsNum = c.coins;
        // The list of requests grows from case to case, so only the difference counts.
        const std::size_t before = server.asked("206").size();
        bool answered = false;
        data().addCoin_network(c.amount, "test", [&](bool success, bool enough) {
            answered = true;
            EXPECT_EQ(success, c.success);
            EXPECT_EQ(enough, c.enough);
        });
        pass(0.1f);
        EXPECT_TRUE(answered);
        // As a number enough is 1 or 0: one request if the coins suffice, none if they don't.
        EXPECT_EQ(server.asked("206").size() - before, std::size_t(c.enough));
        EXPECT_EQ(data().getUserInfo().CoinsNum, c.left);
    }
}

TEST_F(Answered, AChestPaysWhatTheServerSays)
{
    server.answer(
        "302",
        R"({"costDiamonds":3,"coinsNum":50,"specificEquips":[{"equipId":1,"equipType":6}]})");
    NetModelSpace::OpenChest content;
    // content is replaced on failure too, which lets the checks below see what a refused reply
    // hands over.
    const auto open = [&] {
        bool opened = false;
        Chests::sendMsg_openChestAtMenuChestScene("_e0_1", 0, [&](bool success, const auto& got) {
            opened = success;
            content = got;
        });
        pass(0.1f);
        return opened;
    };
    ASSERT_TRUE(open());
    EXPECT_EQ(content.costDiamonds, 3);
    // The reply doesn't mention transToBlocks, so it has to be false. at throws if the list is
    // empty, where [] would be undefined.
    EXPECT_FALSE(content.specificEquips.at(0).transToBlocks);
    // Equip type 6 was accepted above and 7 is the first beyond it. One bad value refuses the
    // whole reply, and the 0 shows that neither the -5 nor the 50 of the earlier chest gets
    // through.
    for (const char* wrong : {R"({"coinsNum":-5})", R"({"specificEquips":[{"equipType":7}]})"}) {
        server.answer("302", wrong);
        EXPECT_FALSE(open()) << wrong;
        EXPECT_EQ(content.coinsNum, 0);
    }
}

TEST_F(Answered, AnOpponentBeyondAllMeasureIsRefused)
{
    // An unknown member such as other does no harm. 2000000000 would fit into an int, so it is
    // refused for its size and not because it can't be read.
    for (const auto& [reply, accepted] :
         {std::pair{R"({"aiBehaviour":{"ID":3,"reactMin":0.25},"aiProperty":{"other":[1]}})", true},
          std::pair{R"({"aiBehaviour":{"reactMin":1e30}})", false},
          std::pair{R"({"aiProperty":{"InitForwardSpeed":2000000000}})", false}}) {
        server.answer("1202", reply);
        NetModelSpace::AIData opponent;
        SocketSendMsgUtils_GetAIData::sendMsg_getAIData("x", 3, 4, 5,
                                                        [&](bool success, const auto& received) {
                                                            EXPECT_EQ(success, accepted);
                                                            opponent = received;
                                                        });
        pass(0.1f);
        EXPECT_EQ(server.asked("1202").back(),
                  R"({"AIBehaviourID":3,"AIPropertyID":4,"AIPropertyDressID":5})");
        // 0.25 is exact in binary, so plain equality works. After a refusal the caller gets a
        // fresh object, not the 1e30.
        EXPECT_EQ(opponent.aiBehaviour.reactMin, accepted ? 0.25f : 0);
    }
}
