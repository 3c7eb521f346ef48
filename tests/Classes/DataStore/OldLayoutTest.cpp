#include "tests/Classes/DataStore/OldTables.h"
#include "tests/Classes/DataStore/SavedGame.h"

#include "Classes/DataStore/UserDefaultUtils.h"
#include "engine/host/HostCalls.h"

#include <optional>

using engine::files;
using engine::preferences;

namespace {

struct OldSave : SavedGame {
    void makeOldSave(int notedVersion, const std::string& changes = "")
    {
        engine::CppSQLite3DB save;
        ASSERT_TRUE(save.open(folder.path + database));
        save.execDML(oldTables + changes);
        ASSERT_FALSE(save.lastCallFailed());
        preferences().setInt("goldNum", 3210);
        preferences().setInt("ticketsNum", 7);
        GameDataManager::getInstance().setVersionCode(notedVersion);
    }
    DataProblem launch()
    {
        end();
        start();
        CommonUtils::bugFixedForDomesticVersion();
        return prepare();
    }
    void expectMigrated(const char* when)
    {
        SCOPED_TRACE(when);
        GameDataBaseManager& data = GameDataBaseManager::getInstance();
        data.initUserInfo_local();
        const UserInfo& player = data.getUserInfo();
        EXPECT_EQ(player.Name, "O'Lin");
        EXPECT_EQ(player.HairColor + player.BodyColor, "orangeblack");
        EXPECT_EQ(player.CoinsNum, 3210);
        EXPECT_EQ(player.TicketsNum, 7);
        EXPECT_EQ(player.RanksNum, 180);
        // 85 + 35 + 165 for the training, and 25 points.
        EXPECT_EQ(player.Level, 6);
        EXPECT_EQ(player.LevelExp, 310 - 285);
        EXPECT_EQ(owned("Skin"), "NewYear,Christmas");
        EXPECT_EQ(owned("Head"), "Basic,Cap");
        EXPECT_EQ(owned("Racket"), "Basic,Woody");
        EXPECT_EQ(stored("curNum FROM task WHERE taskId = 3"), 7);
        EXPECT_EQ(stored("curNum FROM task WHERE taskId = 14"), 0);
        EXPECT_EQ(stored("count(*) FROM UserChestInfo WHERE hasChest = 1 AND chestId = 2"), 2);
        EXPECT_EQ(preferences().getInt("UpgradeRewardsState"), 1);
        EXPECT_TRUE(preferences().getBool("userDataNeedToUpload"));
        EXPECT_EQ(GameDataManager::getInstance().getVersionCode(), 376);
        for (const char* left : {"dazerarav_iradForMigrate.db", "razoruvor.ur.new"})
            EXPECT_FALSE(files().exists(folder.path + left)) << left;
    }
    std::string owned(const std::string& kind)
    {
        return GameDataBaseManager::getInstance()
            .getQuery("SELECT group_concat(Name) FROM (SELECT Name FROM " + kind +
                      "Info AS base, User" + kind +
                      "Info AS own WHERE own.ID = base.ID AND OwnState = 1 AND Name <> 'NONE' "
                      "ORDER BY base.ID);")
            .getStringField(0);
    }
};

} // namespace

TEST_F(OldSave, BecomesTodaysWhateverVersionWasNoted)
{
    for (const int noted : {212, 250, 0, 310}) {
        const std::string name = std::to_string(noted);
        makeOldSave(noted);
        const std::string old = savedBytes();
        ASSERT_EQ(launch(), DataProblem::none);
        expectMigrated(name.c_str());
        EXPECT_EQ(preferences().getInt("UserDefault_backupVersion"), 212);
        EXPECT_TRUE(files().readBytes(folder.path + "badminton_v212.db") == old);
        EXPECT_TRUE(files().exists(folder.path + "UserDefault_v212.xml"));
        ASSERT_EQ(launch(), DataProblem::none);
        expectMigrated((name + ", at the next start").c_str());
        end();
        for (const auto& entry : std::filesystem::directory_iterator(folder.path))
            std::filesystem::remove(entry);
        start();
    }
}

TEST_F(OldSave, OnAPhoneKeepsItsPreferencesAndHasTwoCopiesOfThem)
{
    auto* phone = new engine::StandInHost();
    engine::setHost(std::unique_ptr<engine::Host>(phone));
    const std::string shared = folder.path + "a.game/shared_prefs/";
    const std::string own = folder.path + "a.game/files/";
    const auto openAs = [&](const std::string& package) {
        engine::closePreferences();
        files().setWritableFolder(own);
        phone->answer("getAndroidPackageName", package);
        UserDefaultUtils::openUserDefault_Android();
        return preferences().path();
    };
    for (const char* unusable : {"", "..", "a/b"})
        EXPECT_EQ(openAs(unusable), own + "UserDefault.xml") << unusable;
    preferences().setInt("goldNum", 3210);
    files().write(folder.path + "a.game/shared_prefs", "no folder");
    EXPECT_EQ(openAs("a.game"), own + "UserDefault.xml");
    files().remove(folder.path + "a.game/shared_prefs");

    std::filesystem::create_directory(shared);
    engine::Preferences(shared + "UserDefault.xml").setInt("goldNum", 1);
    for (const char* start : {"first", "second"}) {
        EXPECT_EQ(openAs("a.game"), shared + "UserDefault.xml") << start;
        EXPECT_EQ(preferences().getInt("goldNum"), 3210) << start;
    }
    EXPECT_EQ(engine::Preferences(shared + "UserDefault.xml.kept").getInt("goldNum"), 1);

    EXPECT_TRUE(UserDefaultUtils::backupOldVersionUserDefault(212));
    for (const std::string& place : {shared, own})
        EXPECT_EQ(engine::Preferences(place + "UserDefault_v212.xml").getInt("goldNum"), 3210);
    files().remove(shared + "UserDefault_v212.xml"); // made before the move
    preferences().setInt("goldNum", 0);
    preferences().setInt("UserDefault_backupVersion", 212);
    UserDefaultUtils::rollbackUserDefault();
    EXPECT_EQ(preferences().getInt("goldNum"), 3210);

    phone->answer("getAndroidPackageName", std::string("b.game"));
    EXPECT_EQ(UserDefaultUtils::getFullPathForUserDefault_Android(),
              "/data/data/b.game/shared_prefs/UserDefault.xml");
    engine::setHost(nullptr);
}

// Saves from before version 212 lack some of its rows, or have them twice.
TEST_F(OldSave, OfAnEarlierVersionIsRepairedOnTheWayAndNeverRefused)
{
    const std::string twice = "INSERT INTO equip VALUES ('SANTA', 'Shoes', 1, 0, '', 0), "
                              "('SANTA', 'Shoes', 1, 0, '', 0);";
    for (const auto& [version, changes] : {std::pair{150, "CREATE TABLE AIData (ID int);" + twice},
                                           {205, std::string()},
                                           {210, twice},
                                           {211, std::string()}}) {
        makeOldSave(version, changes);
        ASSERT_EQ(launch(), DataProblem::none);
        expectMigrated(std::to_string(version).c_str());
        EXPECT_EQ(preferences().getInt("UserDefault_backupVersion"), version);
        end();
        for (const auto& entry : std::filesystem::directory_iterator(folder.path))
            std::filesystem::remove(entry);
        start();
    }
}

TEST_F(OldSave, ComesBackWhenThePlayerReturnsToIt)
{
    makeOldSave(212);
    const std::string old = savedBytes();
    ASSERT_EQ(launch(), DataProblem::none);
    GameDataBaseManager::getInstance().setUserInfo(0, "CoinsNum", 1);
    ASSERT_TRUE(GameDataVersionController::getInstance().rollbackData());
    EXPECT_TRUE(savedBytes() == old);
    EXPECT_EQ(preferences().getInt("version"), 212);
    EXPECT_TRUE(files().exists(folder.path + "badminton_beta_v376.db"));
    ASSERT_EQ(launch(), DataProblem::none);
    expectMigrated("after the way back");
}

TEST_F(OldSave, LosesNoMoreThanWhatIsMissingInIt)
{
    makeOldSave(212, "DROP TABLE equip; DROP TABLE task; DELETE FROM playerBase;");
    ASSERT_EQ(launch(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 3210);
    EXPECT_EQ(GameDataBaseManager::getInstance().getUserInfo().Level, 1);
}

TEST_F(OldSave, LosesNoMoreThanItsDamagedPart)
{
    makeOldSave(212, "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 900)"
                     " INSERT INTO equip SELECT 'Junk' || i, 'Racket', 0, 1, '', 0 FROM n;");
    end();
    std::string bytes = savedBytes();
    constexpr std::size_t page = 4096;
    ASSERT_GT(bytes.size(), 8 * page);
    bytes.replace(bytes.size() - 2 * page, 2 * page, 2 * page, 'x');
    ASSERT_TRUE(files().write(folder.path + database, bytes));
    ASSERT_EQ(launch(), DataProblem::none);
    expectMigrated("damaged");
    EXPECT_TRUE(files().readBytes(folder.path + "badminton_v212.db") == bytes);
}

TEST_F(OldSave, ThatCantBeReadCostsNoMoney)
{
    makeOldSave(212);
    end();
    ASSERT_TRUE(files().write(folder.path + database, std::string(9000, 'x')));
    ASSERT_EQ(launch(), DataProblem::damaged);
    // The player chooses to begin anew.
    ASSERT_TRUE(GameDataVersionController::getInstance().putSaveAside());
    ASSERT_EQ(prepare(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 3210);
    EXPECT_EQ(GameDataBaseManager::getInstance().getUserInfo().TicketsNum, 7);
    EXPECT_TRUE(preferences().getBool("userDataNeedToUpload"));
    GameDataBaseManager::getInstance().setUserInfo(0, "CoinsNum", 1);
    ASSERT_EQ(launch(), DataProblem::none);
    EXPECT_EQ(storedCoins(), 1) << "they came twice";
}

// Their preferences told the version, and that the server has yet to get the save.
TEST_F(OldSave, OfTodaysLayoutIsKnownWithoutItsPreferences)
{
    for (const bool isOffline : {true, false}) {
        SCOPED_TRACE(isOffline);
        ASSERT_EQ(prepare(), DataProblem::none);
        GameDataBaseManager::getInstance().execDML("UPDATE UserInfo SET CoinsNum = 4321;");
        if (isOffline)
            GameDataBaseManager::getInstance().execDML("PRAGMA user_version = 0;");
        end();
        std::filesystem::remove(folder.path + "UserDefault.xml");
        ASSERT_EQ(launch(), DataProblem::none);
        EXPECT_EQ(storedCoins(), 4321);
        EXPECT_EQ(preferences().getBool("userDataNeedToUpload"), isOffline);
    }
}

TEST_F(OldSave, OutlivesAKilledMigrationAndAFullDisk)
{
    makeOldSave(212);
    end();
    const std::string old = savedBytes();
    EXPECT_EQ(inChild([&] {
                  start();
                  fillDisk();
                  return static_cast<int>(prepare()) % 256;
              }),
              static_cast<int>(DataProblem::notWritable) % 256);
    EXPECT_TRUE(savedBytes() == old);
    EXPECT_FALSE(files().exists(folder.path + "razoruvor.ur.new"));

    const std::string noted = files().readBytes(folder.path + "UserDefault.xml").value();
    const auto migrate = [&] {
        start();
        return static_cast<int>(prepare()) % 256;
    };
    const auto before = std::chrono::steady_clock::now();
    ASSERT_EQ(inChild(migrate), 0);
    const std::chrono::microseconds whole = std::chrono::duration_cast<std::chrono::microseconds>(
        std::chrono::steady_clock::now() - before);
    for (int moment = 1; moment <= 20; ++moment) {
        ASSERT_TRUE(files().write(folder.path + database, old));
        ASSERT_TRUE(files().write(folder.path + "UserDefault.xml", noted));
        inChild(migrate, whole * moment / 20);
        ASSERT_EQ(launch(), DataProblem::none) << "after moment " << moment;
        expectMigrated(("after moment " + std::to_string(moment)).c_str());
        end();
    }
}

// The first world cup's saves know half of the teams' outfits.
TEST_F(SavedGame, ASaveOfTheFirstWorldCupGetsTodaysTeams)
{
    ASSERT_EQ(prepare(), DataProblem::none);
    GameDataBaseManager::getInstance().execDML(
        "DROP TABLE UserCountryTeam; DROP TABLE UserTeamUnlock; DROP TABLE WorldCupLevelData;"
        "DELETE FROM UserSkinInfo WHERE ID > 8; UPDATE UserSkinInfo SET UnlockState = 7;"
        "UPDATE UserSkinInfo SET OwnState = 1 WHERE ID = 5;");
    GameDataManager::getInstance().setVersionCode(302);
    ASSERT_EQ(restart(), DataProblem::none);
    EXPECT_EQ(stored("count(*) FROM UserSkinInfo"), stored("count(*) FROM SkinInfo"));
    EXPECT_EQ(stored("OwnState FROM UserSkinInfo WHERE ID = 5"), 1);
    EXPECT_EQ(stored("count(*) FROM UserSkinInfo WHERE UnlockState = 7 AND ID IN (4, 6)"), 0);
    EXPECT_GT(stored("count(*) FROM UserCountryTeam"), 0);
    EXPECT_GT(stored("count(*) FROM WorldCupLevelData"), 0);
}

// From here on saves have today's layout, and differ in what was made up for later.
TEST_F(SavedGame, EveryLaterVersionBecomesTodays)
{
    for (const int version : {300, 301, 302, 303, 310, 311, 312, 317, 318, 359, 360, 375}) {
        SCOPED_TRACE(version);
        ASSERT_EQ(prepare(), DataProblem::none);
        GameDataBaseManager::getInstance().execDML(
            "UPDATE UserInfo SET CoinsNum = 4321; UPDATE UserRacketInfo SET UnlockState = 0;"
            "UPDATE UserTeamUnlock SET ID = ID + 1000; DROP TABLE SkillLevelInfo;");
        GameDataManager::getInstance().setVersionCode(version);
        preferences().setBool("userDataNeedToUpload", false);
        ASSERT_EQ(restart(), DataProblem::none);
        EXPECT_EQ(GameDataManager::getInstance().getVersionCode(), 376);
        EXPECT_EQ(storedCoins(), 4321);
        EXPECT_GT(stored("count(*) FROM SkillLevelInfo"), 0);
        EXPECT_EQ(stored("count(*) FROM UserRacketInfo WHERE UnlockState = 1") > 0, version <= 317);
        EXPECT_EQ(stored("count(*) FROM UserTeamUnlock WHERE ID < 1000") > 0, version <= 302);
        EXPECT_EQ(preferences().getBool("userDataNeedToUpload"), version <= 359);
        end();
        for (const auto& entry : std::filesystem::directory_iterator(folder.path))
            std::filesystem::remove(entry);
        start();
    }
}
