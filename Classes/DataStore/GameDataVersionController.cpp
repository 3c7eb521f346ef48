/*
 * Puts the player's save in the writable folder, opens it and brings it up to the data version of
 * this build. A start goes through initData_upgradeChainSystem: it clears the shared problem, lets
 * the strategy copy and open the save through this same controller, and has the data version noted
 * when the strategy returns true. A database that can't be copied or used leaves its reason in
 * problem, to be read afterwards. Where no save exists, copyData_fromResourceToWritable has to
 * come before openDataBase.
 */
#include "Classes/DataStore/GameDataVersionController.h"

#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/QovFileUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/InitDataStrategy.h"
#include "Classes/DataStore/UpgradeChain.h"
#include "Classes/DataStore/UpgradeDataFromServer.h"
#include "Classes/DataStore/UserDefaultUtils.h"
#include "engine/base/Log.h"
#include "engine/data/CppSQLite3.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <filesystem>
#include <memory>

namespace {

const std::string impulseMap = "gameData.json";

std::unique_ptr<GameDataVersionController> instance;

std::string databasePath()
{
    return QovFileUtils::getWritablePathWithFileName(
        GameDataVersionController::getDataBaseFilePath());
}

// Looks for at least one player row over a connection of its own, apart from the game's. hasSave
// goes first because opening a missing file would create an empty one. It checks databasePath(),
// so path has to be that same file.
bool hasPlayer(const std::string& path)
{
    engine::CppSQLite3DB database;
    return GameDataVersionController::hasSave() && database.open(path) &&
           database.execScalar("SELECT count(*) FROM UserInfo;") > 0;
}

} // namespace

GameDataVersionController& GameDataVersionController::getInstance()
{
    if (!instance)
        instance.reset(new GameDataVersionController);
    return *instance;
}

void GameDataVersionController::destroyInstance()
{
    instance.reset();
}

bool GameDataVersionController::hasSave()
{
    std::error_code error;
    // With an error_code, a missing file is reported in error instead of being thrown. A file of 0
    // bytes counts as no save.
    const auto size = std::filesystem::file_size(databasePath(), error);
    return !error && size > 0;
}

bool GameDataVersionController::hasOfflineSave()
{
    // Those don't tell their version themselves.
    engine::CppSQLite3DB save;
    // SQLite gives a user_version of 0 for a file where none was set. An empty file would read 0
    // too, which is why hasPlayer has to agree first.
    return hasPlayer(databasePath()) && save.open(databasePath()) &&
           save.execScalar("PRAGMA user_version;") == 0;
}

void GameDataVersionController::initData_upgradeChainSystem(InitDataStrategy_abstract& strategy)
{
    // openDataBase doesn't clear this itself: a problem left from an earlier attempt would make it
    // close the database again.
    problem = DataProblem::none;
    initData_cleanUp(strategy.doSomething());
}

void GameDataVersionController::initData_cleanUp(bool upToDate)
{
    // With false the noted version stays as it was. That is also how a strategy says that there is
    // nothing to note.
    if (upToDate)
        GameDataManager::getInstance().setVersionCode(dataVersion);
}

bool GameDataVersionController::copyData_fromResourceToWritable()
{
    // The database comes last: once it is there, the save is whole.
    copyGameDataJson_fromResourceToWritable();
    return copyDataBase_fromResourceToWritable();
}

bool GameDataVersionController::copyDataBase_fromResourceToWritable()
{
    const std::string path = databasePath();
    // Installed before, but the game ended before it noted that; or the note was lost since.
    if (hasPlayer(path))
        return true;
    // The server's newer tables were in the save before: it is asked for them again.
    UpgradeDataFromServer::forgetUpdatedDBVersion();
    // The copy is tried only after the file in its place was put aside, so an unusable save isn't
    // overwritten.
    if (QovFileUtils::putAside(path) &&
        QovFileUtils::copyFile_WithFullPath(
            QovFileUtils::getFullPathWithFileName(getDataBaseFileName()), path, true))
        return true;
    problem = DataProblem::notWritable;
    return false;
}

bool GameDataVersionController::putSaveAside()
{
    return QovFileUtils::putAside(databasePath());
}

// Swaps in the files kept under the backed-up version. The present database, stroke map and
// preferences are backed up first, and a backup that fails ends the method before the save is
// overwritten. The preferences are rolled back last, once the old database is in place.
bool GameDataVersionController::rollbackData()
{
    const auto writable = QovFileUtils::getWritablePathWithFileName;
    // Read before rollbackUserDefault runs. With 7 stored, the files looked for are
    // badminton_v7.db and gameData_v7.json.
    const std::string old =
        "_v" + std::to_string(engine::preferences().getInt("UserDefault_backupVersion"));
    const int version = GameDataManager::getInstance().getVersionCode();
    const std::string beta = "_beta_v" + std::to_string(version);
    const std::string strokes = writable(impulseMap);
    if (!engine::files().exists(writable("badminton" + old + ".db")))
        return false;
    // The file is copied and replaced below, so the game's connection must not hold it open. It
    // isn't opened again here.
    GameDataBaseManager::getInstance().closeDataBase();
    if (!QovFileUtils::backUp(databasePath(), writable("badminton" + beta + ".db")) ||
        !QovFileUtils::backUp(strokes, writable("gameData" + beta + ".json")) ||
        !UserDefaultUtils::backUpBetaVersionUserDefault(version) ||
        !QovFileUtils::copyFile_WithFullPath(writable("badminton" + old + ".db"), databasePath(),
                                             true))
        return false;
    // A missing copy of the stroke map is no failure: the present one stays then.
    if (const std::string kept = writable("gameData" + old + ".json"); engine::files().exists(kept))
        QovFileUtils::copyFile_WithFullPath(kept, strokes, true);
    UserDefaultUtils::rollbackUserDefault();
    return true;
}

bool GameDataVersionController::copyGameDataJson_fromResourceToWritable()
{
    const std::string source = QovFileUtils::getFullPathWithFileName(impulseMap);
    const std::string path = QovFileUtils::getWritablePathWithFileName(impulseMap);
    engine::Files& files = engine::files();
    // Comparing the whole content spares a write when nothing has changed, and replaces a file
    // that differs without needing a version number.
    if (files.exists(path) && files.readBytes(path) == files.readBytes(source))
        return true;
    return QovFileUtils::copyFile_WithFullPath(source, path, true);
}

// Runs its checks as one else-if chain, so each is reached only when those before it passed. The
// version read in the second condition is still in scope for bringUpToDate in the third. After a
// problem the database is closed again.
bool GameDataVersionController::openDataBase()
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    // quick_check(1) reports at most one fault, and a single row with "ok" when it finds none. A
    // database without a player row counts as damaged as well.
    if (!data.openDataBaseWithFullPath(databasePath()) ||
        data.getQuery("PRAGMA quick_check(1);").getStringField(0) != "ok" ||
        data.execScalar("SELECT count(*) FROM UserInfo;") == 0)
        problem = DataProblem::damaged;
    // Writes what is there already, to learn now rather than after a match that nothing can be
    // saved.
    else if (const int version = data.execScalar("PRAGMA user_version;");
             data.execDML("PRAGMA user_version = " + std::to_string(version) + ";"),
             GameDbMgrNetVersus::getInstance().lastCallFailed())
        problem = DataProblem::notWritable;
    else if (!bringUpToDate(version))
        problem = DataProblem::notWritable;
    if (problem != DataProblem::none)
        data.closeDataBase();
    return problem == DataProblem::none;
}

// Settles which version the save has and starts the upgrade if the save or the package calls for
// it. Apart from that upgrade's own result, it returns true.
bool GameDataVersionController::bringUpToDate(int fileVersion)
{
    const int noted = GameDataManager::getInstance().getVersionCode();
    // A server's tables are newer than the package's.
    if (noted > dataVersion)
        return true;
    copyGameDataJson_fromResourceToWritable();
    // The note may be lost, and older saves don't tell themselves.
    const int version = noted > 0 ? noted : fileVersion > 0 ? fileVersion : dataVersion;
    // With nothing noted and a user_version of 0, version equals dataVersion, and startUpgrade
    // runs only if the package is newer. With a lower version noted, it runs from that one,
    // whatever isPackageNewer says.
    return (version == dataVersion && !AssemblerOfUpgradeChain::isPackageNewer()) ||
           AssemblerOfUpgradeChain::startUpgrade(version);
}
