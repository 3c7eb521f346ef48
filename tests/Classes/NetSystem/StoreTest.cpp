/*
 * Checks how the game's small saved values travel between the client's store, the server and an
 * old local save. A fetch fills the store, reads then convert to the kind that is asked for, and a
 * write changes the store only after the server agreed. The upload compares the local save with a
 * new one and sends the differences in one batch. The store is shared by the whole process, so a
 * test that needs it empty has to destroy it first.
 */
#include "Classes/NetSystem/Requests/OldUserFirstTimeUpload.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_userDefault.h"
#include "tests/Classes/AnsweringServer.h"

using engine::Json;
using engine::Value;
using Store = UserDefaultNetDataCenter;

namespace {

// Returns false both when the fetch fails and when no answer comes within the wait.
bool fetch()
{
    bool fetched = false;
    Store::preGetAllNetUserDefault([&](bool success) { fetched = success; });
    Screens::pass(0.1f);
    return fetched;
}

} // namespace

TEST_F(Answered, SmallValuesComeInTheKindsThatTheGameAsksFor)
{
    Store::destroyInstance();
    EXPECT_EQ(Store::getDataForKey("unlock_stage").asInt(), 0)
        << "nothing is known before the fetch";
    // Before the first fetch a write is ignored: its callback must not be called at all.
    Store::setDataForKey("unlock_stage", Value(2), [](bool) { FAIL(); });

    // Each member tests a conversion: 1 is read as a bool, "2" as an int, and "100000" stays text.
    // null and [1] give false and 0 even though the reads offer true and 7 as defaults, and other
    // isn't a key of the store.
    server.answer("406", R"({"noAD":1,"unlock_stage":"2","SignDaysReward":"100000",
                             "tutorial2019Finished":null,"curWorldCupChallengenum":[1],"other":5})");
    ASSERT_TRUE(fetch());
    const Json asked = *Json::parse(server.asked("406").back());
    // The question carries a starting value for each key checked here, in that key's own kind: a
    // number, then a text.
    EXPECT_EQ(asked["WroldCupTeamId"], Json(13));
    EXPECT_EQ(asked["StartUnlockTimeForPhysicalPower"], Json("-1"));
    EXPECT_TRUE(Store::getDataForKey("noAD").asBool());
    EXPECT_EQ(Store::getDataForKey("unlock_stage").asInt(), 2);
    EXPECT_EQ(Store::getDataForKey("SignDaysReward").asString(), "100000");
    EXPECT_FALSE(Store::getDataForKey("tutorial2019Finished", Value(true)).asBool());
    EXPECT_EQ(Store::getDataForKey("curWorldCupChallengenum", Value(7)).asInt(), 0);
    EXPECT_EQ(Store::getDataForKey("other").asInt(), 0);

    // All three are valid JSON, but none is an object with keys.
    for (const char* unreadable : {"[]", "7", "\"\""}) {
        server.answer("406", unreadable);
        EXPECT_FALSE(fetch()) << unreadable;
        EXPECT_EQ(Store::getDataForKey("unlock_stage").asInt(), 2) << "what was known stays";
    }
}

TEST_F(Answered, AWrittenValueIsThereOnceTheServerTookIt)
{
    // The refusal has to come first: once the values were taken, they would stay in the store and
    // hide a wrong write.
    for (const bool taken : {false, true}) {
        server.answer("401", taken ? R"({"status":true})" : R"({"status":false})");
        std::vector<bool> verdicts;
        const auto done = [&](bool success) { verdicts.push_back(success); };
        Store::setDataForKey("tutorialProgress", Value(3), done);
        Store::setDataForKey({{"noAD", true}, {"unknown", "a\"b"}}, done);
        // An empty list sends nothing and calls nobody back, which is why only two verdicts are
        // expected below.
        Store::setDataForKey(std::vector<WPair>(), done);
        pass(0.1f);
        EXPECT_EQ(verdicts, std::vector(2, taken));
        EXPECT_EQ(Store::getDataForKey("tutorialProgress").asInt(), taken ? 3 : 0);
        EXPECT_EQ(Store::getDataForKey("noAD").asBool(), taken);
        // A key that the store doesn't know is sent to the server but not kept here.
        EXPECT_EQ(Store::getDataForKey("unknown").asInt(), 0);
    }
    EXPECT_EQ(server.asked("401").back(), R"({"noAD":true,"unknown":"a\"b"})");
}

TEST_F(Answered, AnOldSaveIsSentAsFarAsItDiffersFromANewOne)
{
    engine::preferences().setInt("currentDifficulty", 2);
    engine::preferences().setInt("tournamentPlayRound", 1);
    // One row is changed in each table, so that each must yield exactly one row. The NULL has to
    // reach the server as 0.
    data().execDML("UPDATE UserInfo SET CoinsNum = 77;"
                   "UPDATE UserSkinInfo SET OwnState = 1, BuyState = NULL WHERE ID = 1;"
                   "UPDATE task SET curNum = 5 WHERE taskId = 3;"
                   "INSERT INTO TournamentInfo (teamId, nameId, enemyId, scoreRound1) "
                   "VALUES (1, 600, 3, 2);");
    bool sent = false;
    OldUserFirstTimeUpload::startUpload([&](bool success) { sent = success; });
    pass(0.1f);
    ASSERT_TRUE(sent);
    EXPECT_EQ(server.batches.size(), 1u) << "all or nothing";
    // The flag is lowered in a request of its own, after the values.
    EXPECT_EQ(server.asked("401"),
              (std::vector<std::string>{R"({"tournamentPlayRound":1,"currentDifficulty":2})",
                                        R"({"userDataNeedToUpload":false})"}));
    // Columns that the INSERT left out go out as 0, and the single score is filled up to seven
    // rounds.
    EXPECT_EQ(server.asked("1003").at(0),
              R"({"tournamentInfoModels":[{"teamId":1,"nameId":600,"rank":0,"male":0,"enemyId":3,)"
              R"("scoreRounds":[2,0,0,0,0,0,0]}]})");
    std::map<std::string, Json> rows;
    for (const std::string& question : server.asked("1101")) {
        // Copied by value, as the parsed document is gone at the end of the statement.
        const Json table = (*Json::parse(question))["tables"][0];
        EXPECT_EQ(table["data"].size(), 1u) << question;
        rows[table["table"].asString()] = table["data"][0];
    }
    // The tournament isn't among these three tables, as it went out with its own command.
    ASSERT_EQ(rows.size(), 3u);
    EXPECT_EQ(rows["UserInfo"]["CoinsNum"], Json(77));
    EXPECT_EQ(rows["UserSkinInfo"]["BuyState"], Json(0));
    // The row is sent whole, with all five members, although only curNum differs.
    EXPECT_EQ(rows["task"].size(), 5u);
    EXPECT_EQ(rows["task"]["curNum"], Json(5));
    EXPECT_FALSE(engine::files().exists(folder.path + "dazerarav_irad.db"));
}

TEST_F(Answered, AnOldSaveThatCantBeComparedStaysUnsent)
{
    data().execDML("DROP TABLE UserTalentInfo;");
    bool answered = false;
    OldUserFirstTimeUpload::startUpload([&](bool success) {
        answered = true;
        EXPECT_FALSE(success);
    });
    // There is no wait before this: the failure is reported within the call itself.
    EXPECT_TRUE(answered);
    EXPECT_TRUE(server.asked("401").empty());
}

TEST_F(Answered, OneValueComesInItsKindOrAsTheDefault)
{
    using Senders = SocketSendMsgUtils_userDefault;
    server.answer("402", R"({"n":5})");
    server.answer("403", R"({"other":"a"})");
    server.answer("404", R"({"f":2.5})");
    server.answer("405", R"({"b":1})");
    std::vector<std::string> heard;
    // Writing the value as JSON shows its kind as well: a text keeps its quotes. The leading 1 or
    // 0 tells whether the key was found.
    const auto hear = [&](bool found, const auto& value, const auto&) {
        heard.push_back(std::to_string(found) + " " + Json(value).write());
    };
    Senders::sendMsg_userDefaultGetInt("x", "n", 7, hear);
    Senders::sendMsg_userDefaultGetString("x", "s", "a\"b", hear);
    Senders::sendMsg_userDefaultGetFloat("x", "f", 1.5f, hear);
    Senders::sendMsg_userDefaultGetBool("x", "b", true, hear);
    pass(0.5f);
    // s is missing from its reply, so the default comes back as not found. b is found, but 1 is no
    // bool here, which gives false rather than the default true.
    EXPECT_EQ(heard, (std::vector<std::string>{"1 5", R"(0 "a\"b")", "1 2.5", "1 false"}));
    EXPECT_EQ(server.asked("403").back(), R"({"s":"a\"b"})");
}
