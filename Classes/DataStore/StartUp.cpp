// The steps of the start that concern the player's data, and when they are taken.

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/QovFileUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/ChooseVersionManager.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/DataStore/InitDataStrategy.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

#include <thread>

namespace {

// The build whose saves may have the layout of version 212.
constexpr int domesticVersion = 310;
constexpr int oldLayoutVersion = 212;
constexpr int tutorialDone = 4;
constexpr int lastOfflineVersion = 359;

} // namespace

void CommonUtils::upgradeGameWhenNewVersionReleased()
{
    Global::initLanguage();
    bugFixedForDomesticVersion();
    ChooseVersionManager::recordEnterVersionLocally(dataVersion);
    // NOT_BUILT_YET: the splash screen.
}

void CommonUtils::bugFixedForDomesticVersion()
{
    engine::Preferences& preferences = engine::preferences();
    if (preferences.getInt("countOfBugFixedForDomesticVersion") > 0)
        return;
    preferences.setInt("countOfBugFixedForDomesticVersion", 1);
    preferences.flush();

    const std::string record =
        ChooseVersionManager::getUserDefaultKeyForVersionCode(domesticVersion);
    if (preferences.getInt(record, -1) != domesticVersion)
        return;
    const std::string path =
        QovFileUtils::getWritablePathWithFileName(GameDataVersionController::getDataBaseFilePath());
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    if (QovFileUtils::isFileExistAndNotEmpty_WithFullPath(path) &&
        data.openDataBaseWithFullPath(path)) {
        const bool oldLayout = data.execScalar("select count(*) from sqlite_master where type = "
                                               "'table' and name = 'UserInfo';") == 0;
        // A file that can't be read has no layout to tell.
        if (oldLayout && !GameDbMgrNetVersus::getInstance().lastCallFailed())
            GameDataManager::getInstance().setVersionCode(oldLayoutVersion);
        data.closeDataBase();
    }
    const int backup = preferences.getInt("UserDefault_backupVersion", -1);
    if (backup != -1 && backup <= oldLayoutVersion)
        preferences.setInt("tutorialProgress", tutorialDone);
}

void CommonUtils::loadWelcomeScene_BetaVersion_async()
{
    loadWelcomScene_betaVersionInit();
    // Joined by the next login's, or by the end of the game.
    static std::jthread preparation;
    preparation = std::jthread([] {
        subThreadFunc_handleDatabase();
        engine::runOnMainThread(
            [] { loadWelcomScene_loadScene(EN_WELCOME_SCENE_VERSION::current); });
    });
}

void CommonUtils::loadWelcomScene_betaVersionInit()
{
    engine::files().setSearchPaths({"ResourcesV300"});
    // NOT_BUILT_YET: the networked match's search paths.
    Global::In().initData();
}

void CommonUtils::subThreadFunc_handleDatabase()
{
    checkIfNeedUploadData();
    GameDataVersionController::getInstance().initData_upgradeChainSystem(
        ChooseVersionManager::getInitDataStrategyModel());
    ChooseVersionManager::destroyInitDataStrategyModel();
}

void CommonUtils::checkIfNeedUploadData()
{
    const int version = GameDataManager::getInstance().getVersionCode();
    if (version > 0 && version <= lastOfflineVersion)
        engine::preferences().setBool("userDataNeedToUpload", true);
}

void CommonUtils::loadWelcomScene_loadScene(EN_WELCOME_SCENE_VERSION version)
{
    if (version != EN_WELCOME_SCENE_VERSION::current)
        return;
    const DataProblem problem = GameDataVersionController::getInstance().getProblem();
    if (problem != DataProblem::none) {
        // NOT_BUILT_YET: the notice that shows this text to the player.
        engine::log("the player's data can't be used: text %d", static_cast<int>(problem));
        return;
    }
    // NOT_BUILT_YET: the welcome scenes, one for a game without a server and one with it.
}
