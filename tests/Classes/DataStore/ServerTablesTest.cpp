#include "Classes/Core/Base64.h"
#include "Classes/DataStore/UpgradeDataFromServer.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_GetDbFile.h"
#include "tests/Classes/AccountData.h"

#include <zlib.h>

using NetModelSpace::GetDbFile_s2c;

namespace {

struct ServerTables : AccountData {
    static int stored(const std::string& what) { return data().execScalar("SELECT " + what + ";"); }

    // The package's tables after these statements, as the server sends them.
    GetDbFile_s2c file(const std::string& changes) const
    {
        const std::string path = folder.path + "server.db";
        std::filesystem::copy_file(PACKAGE_DIR "/ResourcesV300/razoruvor.ur", path,
                                   std::filesystem::copy_options::overwrite_existing);
        engine::CppSQLite3DB tables;
        EXPECT_TRUE(tables.open(path));
        tables.execDML(changes);
        EXPECT_FALSE(tables.lastCallFailed()) << changes;
        tables.close();
        return packed(engine::files().readBytes(path).value());
    }
    static GetDbFile_s2c packed(const std::string& bytes)
    {
        uLongf size = compressBound(bytes.size());
        std::string text(size, '\0');
        compress(reinterpret_cast<Bytef*>(text.data()), &size,
                 reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
        text.resize(size);
        return {base64_encode(text), 380, static_cast<int>(bytes.size()), {}};
    }
};

} // namespace

TEST_F(ServerTables, ReplaceDesignAndLeaveThePlayerAlone)
{
    data().setUserInfo(0, "CoinsNum", 4321);
    GetDbFile_s2c reply = file("UPDATE LevelInfo SET UpgradeExp = 7; UPDATE UserInfo SET "
                               "CoinsNum = 1; UPDATE task SET curNum = 9; DELETE FROM UserHeadInfo;"
                               "CREATE TABLE New (ID INTEGER PRIMARY KEY); INSERT INTO New VALUES "
                               "(3);");
    const int heads = stored("count(*) FROM UserHeadInfo");
    reply.sql3CmdArray = {"UPDATE LevelInfo SET ChestId = 5 WHERE ID = 2;",
                          "ALTER TABLE New ADD COLUMN Name TEXT;",
                          "CREATE TABLE Other (ID INTEGER); INSERT INTO Other VALUES (4);",
                          "DROP TABLE Other;", "CREATE INDEX ByName ON New (Name);"};
    ASSERT_EQ(UpgradeDataFromServer::startDBhandle(reply), "");
    EXPECT_EQ(stored("min(UpgradeExp) FROM LevelInfo"), 7);
    EXPECT_EQ(stored("ChestId FROM LevelInfo WHERE ID = 2"), 5);
    EXPECT_EQ(stored("count(Name) + ID FROM New"), 3);
    EXPECT_EQ(stored("CoinsNum FROM UserInfo"), 4321);
    EXPECT_EQ(stored("sum(curNum) FROM task"), 0);
    EXPECT_EQ(stored("count(*) FROM UserHeadInfo"), heads);

    EXPECT_EQ(UpgradeDataFromServer::startDBhandle(
                  {"", 381, 0, {"UPDATE LevelInfo SET UpgradeExp = 8;"}}),
              "");
    EXPECT_EQ(stored("min(UpgradeExp) FROM LevelInfo"), 8);
}

TEST_F(ServerTables, WhatIsNotSoundChangesNothing)
{
    const GetDbFile_s2c good = file("UPDATE LevelInfo SET UpgradeExp = 7;");
    const auto with = [](GetDbFile_s2c reply, const std::string& statement) {
        reply.sql3CmdArray = {"UPDATE LevelInfo SET UpgradeExp = 9;", statement};
        return reply;
    };
    GetDbFile_s2c corrupt = good, tooLarge = good, tooShort = good, damaged = good;
    corrupt.bufferStr.replace(0, 8, "AAAAAAAA");
    tooLarge.uncompressSize = 2000000000;
    tooShort.uncompressSize += 100;
    std::string bytes = engine::files().readBytes(folder.path + "server.db").value();
    damaged = packed(bytes.replace(bytes.size() / 3, bytes.size() / 3, bytes.size() / 3, 'x'));

    const struct {
        const char* name;
        GetDbFile_s2c reply;
        const char* problem;
    } cases[] = {
        {"corrupt", corrupt, "uncompressSizeError-3"},
        {"too large", tooLarge, "memoryError"},
        {"shorter than said", tooShort, "uncompressSizeError-3"},
        {"a damaged database", damaged, "databaseError"},
        {"no database", packed("something else"), "databaseError"},
        {"an empty table", file("DELETE FROM LevelInfo;"), "databaseError"},
        {"a column is gone", file("ALTER TABLE LevelInfo DROP COLUMN Factor;"), "databaseError"},
        {"the player's coins", with(good, "UPDATE userinfo SET CoinsNum = 1;"), "databaseError"},
        {"the player's tasks", with(good, "DROP TABLE TASK;"), "databaseError"},
        {"another file", with(good, "ATTACH 'x.db' AS x;"), "databaseError"},
        {"half of it for ever", with(good, "COMMIT;"), "databaseError"},
        {"a trigger",
         with(good, "CREATE TRIGGER t AFTER UPDATE ON LevelInfo BEGIN DELETE FROM UserInfo; END;"),
         "databaseError"},
        {"no statement", with({"", 380, 0, {}}, "hello"), "databaseError"},
    };
    const int before = stored("sum(UpgradeExp) FROM LevelInfo");
    const int coins = stored("CoinsNum FROM UserInfo");
    for (const auto& [name, reply, problem] : cases) {
        EXPECT_EQ(UpgradeDataFromServer::startDBhandle(reply), problem) << name;
        EXPECT_EQ(stored("sum(UpgradeExp) FROM LevelInfo"), before) << name;
        EXPECT_EQ(stored("CoinsNum FROM UserInfo"), coins) << name;
    }
    EXPECT_EQ(UpgradeDataFromServer::startDBhandle(good), "") << "and the next one works";
}

TEST_F(ServerTables, NoServerIsNoReasonToStop)
{
    engine::preferences().setInt("localUpdatedDB_version", 5);
    bool went = false;
    UpgradeDataFromServer::checkForUpdate([&](bool success) { went = success; });
    EXPECT_TRUE(went);
    EXPECT_EQ(engine::preferences().getInt("localUpdatedDB_version"), 376);
}
