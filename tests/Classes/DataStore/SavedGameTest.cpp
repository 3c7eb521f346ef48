#include "tests/Classes/DataStore/SavedGame.h"

#include "Classes/DataStore/UpgradeDataFromServer.h"

using engine::files;

namespace {

struct UpgradedGame : SavedGame {
    // Of a player with 4321 coins and a good racket, before half of the skins were made.
    void makeOldSave()
    {
        ASSERT_EQ(prepare(), DataProblem::none);
        GameDataBaseManager::getInstance().execDML(
            "UPDATE UserInfo SET CoinsNum = 4321; ALTER TABLE UserInfo DROP COLUMN MedalNum;"
            "UPDATE UserRacketInfo SET Level = 5, UnlockState = 0 WHERE ID = 3;"
            "UPDATE RacketInfo SET Quality = 77; DELETE FROM SkinInfo WHERE ID > 8;"
            "DELETE FROM UserSkinInfo WHERE ID > 8; DROP TABLE LevelInfo;"
            "UPDATE task SET curNum = 3, totalLevel = 3, taskTarget4 = 0, taskTarget5 = 0;");
        GameDataManager::getInstance().setVersionCode(317);
    }
    void expectUpToDate()
    {
        EXPECT_EQ(storedCoins(), 4321);
        EXPECT_EQ(stored("sum(MedalNum) FROM UserInfo"), 0);
        EXPECT_EQ(stored("Level FROM UserRacketInfo WHERE ID = 3"), 5);
        EXPECT_EQ(stored("count(*) FROM RacketInfo WHERE Quality = 77"), 0);
        EXPECT_GT(stored("count(*) FROM LevelInfo"), 0);
        EXPECT_GT(stored("min(taskTarget5) FROM task"), 0) << "no task without an end";
        EXPECT_EQ(stored("min(curNum) FROM task"), 3);
        EXPECT_GT(stored("count(*) FROM SkinInfo"), 9);
        EXPECT_EQ(stored("count(*) FROM UserSkinInfo"), stored("count(*) FROM SkinInfo"));
    }
};

} // namespace

TEST_F(SavedGame, ANewPlayerIsTheSameAtTheNextStart)
{
    ASSERT_EQ(prepare(), DataProblem::none);
    EXPECT_EQ(GameDataManager::getInstance().getVersionCode(), 376);
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    data.initUserInfo_local();
    UserInfo player = data.getUserInfo();
    player.Name = "O'Neill; DROP TABLE UserInfo;--";
    player.MedalNum = 3;
    data.setUserInfo(player);
    data.setUserInfo(0, "CoinsNum", 4321);

    ASSERT_EQ(restart(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 4321);
    EXPECT_EQ(GameDataBaseManager::getInstance().getUserInfo().Name, player.Name);
    EXPECT_EQ(GameDataBaseManager::getInstance().getUserInfo().MedalNum, 3);
}

TEST_F(SavedGame, AKilledInstallationLeavesNoSaveOrAWholeOne)
{
    end();
    const auto install = [&] {
        start();
        return static_cast<int>(prepare());
    };
    const auto before = std::chrono::steady_clock::now();
    ASSERT_EQ(inChild(install), 0);
    const std::chrono::microseconds whole = std::chrono::duration_cast<std::chrono::microseconds>(
        std::chrono::steady_clock::now() - before);

    int without = 0, with = 0;
    for (int moment = 1; moment <= 40; ++moment) {
        std::filesystem::remove_all(folder.path);
        std::filesystem::create_directory(folder.path);
        inChild(install, whole * moment / 33);
        if (std::filesystem::exists(folder.path + database)) {
            ++with;
            engine::CppSQLite3DB save;
            ASSERT_TRUE(save.open(folder.path + database));
            ASSERT_EQ(save.execQuery("PRAGMA integrity_check;").getStringField(0), "ok");
            ASSERT_EQ(save.execScalar("SELECT count(*) FROM UserInfo;"), 1);
        } else {
            ++without;
        }
        ASSERT_EQ(inChild(install), 0) << "the next start, after moment " << moment;
    }
    // Else the moments missed the installation.
    EXPECT_GT(without, 0);
    EXPECT_GT(with, 0);
}

TEST_F(UpgradedGame, AnOlderSaveIsBroughtUpToDateAndKeepsThePlayersRows)
{
    makeOldSave();
    ASSERT_EQ(restart(), DataProblem::none);
    expectUpToDate();
    EXPECT_EQ(GameDataManager::getInstance().getVersionCode(), 376);
    const auto entries = std::filesystem::directory_iterator(folder.path);
    EXPECT_EQ(std::distance(begin(entries), std::filesystem::end(entries)), 4)
        << "the two databases, the strokes and the preferences";
}

TEST_F(UpgradedGame, AnUpgradeThatIsKilledOrFindsAFullDiskChangesNothing)
{
    makeOldSave();
    end();
    const std::string old = savedBytes();
    const auto upgrade = [&] {
        start();
        return static_cast<int>(prepare()) % 256;
    };
    EXPECT_EQ(inChild([&] {
                  start();
                  fillDisk();
                  return static_cast<int>(prepare()) % 256;
              }),
              static_cast<int>(DataProblem::notWritable) % 256);
    EXPECT_TRUE(savedBytes() == old);

    const std::string preferences = files().readBytes(folder.path + "UserDefault.xml").value();
    const auto before = std::chrono::steady_clock::now();
    ASSERT_EQ(inChild(upgrade), 0);
    const std::chrono::microseconds whole = std::chrono::duration_cast<std::chrono::microseconds>(
        std::chrono::steady_clock::now() - before);
    for (int moment = 1; moment <= 20; ++moment) {
        ASSERT_TRUE(files().write(folder.path + database, old));
        ASSERT_TRUE(files().write(folder.path + "UserDefault.xml", preferences));
        inChild(upgrade, whole * moment / 20);
        ASSERT_EQ(restart(), DataProblem::none) << "after moment " << moment;
        expectUpToDate();
        end();
    }
}

TEST_F(SavedGame, ChangedDesignTablesReachAnExistingSave)
{
    ASSERT_EQ(prepare(), DataProblem::none);
    GameDataBaseManager::getInstance().setUserInfo(0, "CoinsNum", 4321);
    end();

    const TemporaryFolder package;
    std::filesystem::create_directory(package.path + "ResourcesV300");
    for (const std::string& name : {database, std::string("gameData.json")})
        std::filesystem::copy(PACKAGE_DIR "/ResourcesV300/" + name,
                              package.path + "ResourcesV300/" + name);
    engine::CppSQLite3DB edited;
    ASSERT_TRUE(edited.open(package.path + "ResourcesV300/" + database));
    edited.execDML("UPDATE LevelInfo SET UpgradeExp = 7; PRAGMA application_id = 7;");
    edited.close();

    start();
    files().setPackageRoot(package.path);
    ASSERT_EQ(prepare(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 4321);
    EXPECT_EQ(stored("max(UpgradeExp) FROM LevelInfo"), 7);
}

TEST_F(SavedGame, ASaveOfNoKnownLayoutIsRefusedAndStaysAsItIs)
{
    engine::CppSQLite3DB other;
    ASSERT_TRUE(other.open(folder.path + database));
    other.execDML("CREATE TABLE somethingElse (name text);");
    other.close();
    GameDataManager::getInstance().setVersionCode(212);
    const std::string before = savedBytes();

    EXPECT_EQ(restart(), DataProblem::oldSave);
    EXPECT_EQ(GameDataManager::getInstance().getVersionCode(), 212);
    EXPECT_EQ(savedBytes(), before);
}

TEST_F(SavedGame, ADamagedSaveIsRefusedAndStaysAsItIs)
{
    ASSERT_EQ(prepare(), DataProblem::none);
    end();
    start();
    std::string bytes = savedBytes();
    bytes.replace(bytes.size() / 3, bytes.size() / 3, bytes.size() / 3, 'x');
    ASSERT_TRUE(files().write(folder.path + database, bytes));

    EXPECT_EQ(restart(), DataProblem::damaged);
    EXPECT_TRUE(savedBytes() == bytes);

    // The player chooses to begin anew. The server's newer tables went with the old save.
    engine::preferences().setInt("localUpdatedDB_version", 380);
    EXPECT_TRUE(GameDataVersionController::getInstance().putSaveAside());
    EXPECT_EQ(prepare(), DataProblem::none);
    EXPECT_TRUE(files().readBytes(folder.path + database + ".kept") == bytes);
    EXPECT_EQ(UpgradeDataFromServer::getUpdatedDBVersion(), 376);
}

TEST_F(SavedGame, AFullDiskIsNoticedAndLosesNothing)
{
    end();
    const auto onFullDisk = [&] {
        start();
        fillDisk();
        return static_cast<int>(prepare()) % 256;
    };
    const int notWritable = static_cast<int>(DataProblem::notWritable) % 256;
    EXPECT_EQ(inChild(onFullDisk), notWritable);
    EXPECT_FALSE(std::filesystem::exists(folder.path + database));

    start();
    ASSERT_EQ(prepare(), DataProblem::none);
    GameDataBaseManager::getInstance().setUserInfo(0, "CoinsNum", 4321);
    end();
    EXPECT_EQ(inChild(onFullDisk), notWritable);
    ASSERT_EQ(restart(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 4321);
}

TEST_F(SavedGame, AFolderThatMayNotBeWrittenIsNoticedAndLosesNothing)
{
    namespace fs = std::filesystem;
    const auto asStranger = [&] {
        if (geteuid() == 0 && setuid(65534) != 0)
            return -1;
        start();
        return static_cast<int>(prepare()) % 256;
    };
    const int notWritable = static_cast<int>(DataProblem::notWritable) % 256;
    const auto allow = [&](unsigned folderMode, unsigned saveMode) {
        fs::permissions(folder.path, fs::perms(folderMode));
        if (fs::exists(folder.path + database))
            fs::permissions(folder.path + database, fs::perms(saveMode));
    };
    end();
    allow(0555, 0444);
    EXPECT_EQ(inChild(asStranger), notWritable);
    EXPECT_FALSE(fs::exists(folder.path + database));

    allow(0755, 0644);
    start();
    ASSERT_EQ(prepare(), DataProblem::none);
    GameDataBaseManager::getInstance().setUserInfo(0, "CoinsNum", 4321);
    end();
    allow(0555, 0444);
    EXPECT_EQ(inChild(asStranger), notWritable);
    allow(0755, 0644);
    ASSERT_EQ(restart(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 4321);
}

TEST_F(SavedGame, ALostVersionNoteDoesNotLoseTheSave)
{
    ASSERT_EQ(prepare(), DataProblem::none);
    GameDataBaseManager::getInstance().setUserInfo(0, "CoinsNum", 4321);
    // Older saves don't tell their version themselves.
    GameDataBaseManager::getInstance().execDML("PRAGMA user_version = 0;");
    end();
    std::filesystem::remove(folder.path + "UserDefault.xml");

    ASSERT_EQ(restart(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 4321);
    EXPECT_EQ(GameDataManager::getInstance().getVersionCode(), 376);

    GameDataManager::getInstance().setVersionCode(-5);
    ASSERT_EQ(restart(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 4321);
}

TEST_F(SavedGame, AnUnknownFileIsPutAsideForANewPlayer)
{
    ASSERT_TRUE(files().write(folder.path + database, "something else"));
    ASSERT_EQ(prepare(), DataProblem::none);
    EXPECT_EQ(files().readText(folder.path + database + ".kept"), "something else");
}
