// The steps of the start that concern the player's data, and when they are taken.

#include "Classes/Core/BackgroundWork.h"
#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/QovFileUtils.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/DataStore/InitDataStrategy.h"
#include "Classes/DataStore/OldLayout.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/SplashLayer.h"
#include "Classes/Scenes/Version/ChooseVersionManager.h"
#include "Classes/Scenes/WelcomeLayer_async.h"
#include "Classes/Scenes/WelcomeLayer_offline.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

namespace {

constexpr int oldLayoutVersion = 212;
constexpr int lastOfflineVersion = 359;
// All that a save may lack whose version nobody knows any more, but what would cost it something.
constexpr int unknownOfflineVersion = 317;

// Nothing was touched; the player may try again. A damaged save never heals, so he may begin a new
// one instead.
void tellDataProblem(DataProblem problem)
{
    const int text = static_cast<int>(problem);
    engine::log("the player's data can't be used: text %d", text);
    engine::Scene* scene = engine::Director::get().getRunningScene();
    if (!scene)
        return;
    PopUpLayerNew* notice = PopUpLayerNew::create(getStringWithId(0), getStringWithId(text));
    const bool canStartAnew = problem == DataProblem::damaged;
    const auto plain = EN_POP_UP_BUTTON_STYLE::plain;
    if (canStartAnew)
        notice->showYesAndNoBtnsWithInfos(getStringWithId(305), plain, getStringWithId(306), plain);
    else
        notice->showOnlyYesBtnWithInfo(getStringWithId(13), plain);
    notice->setButtonClickCallBackFunc([canStartAnew](auto button) {
        if (canStartAnew && button == PopUpLayerNew::yes) {
            GameDataVersionController::getInstance().putSaveAside();
            CommonUtils::loadWelcomeScene_BetaVersion_async();
        } else {
            engine::Director::get().replaceScene(NetSystemSceneUtils::getUserLoginScene(false));
        }
    });
    scene->addChild(notice, 999);
}

} // namespace

void CommonUtils::upgradeGameWhenNewVersionReleased()
{
    Global::initLanguage();
    bugFixedForDomesticVersion();
    ChooseVersionManager::recordEnterVersionLocally(dataVersion);
    engine::Director::get().replaceScene(createScene(SplashLayer::create()));
}

// Some builds noted another version for a save of the old layout, or none.
void CommonUtils::bugFixedForDomesticVersion()
{
    GameDataManager& data = GameDataManager::getInstance();
    const int noted = data.getVersionCode();
    if ((noted < 1 || noted > oldLayoutVersion) && oldLayout::isThere())
        data.setVersionCode(oldLayoutVersion);
    // The note went with the preferences. The save would be opened, but never reach the server.
    else if (noted < 1 && GameDataVersionController::hasOfflineSave())
        data.setVersionCode(unknownOfflineVersion);
}

void CommonUtils::loadWelcomeScene_BetaVersion_async()
{
    loadWelcomScene_betaVersionInit();
    BackgroundWork::run(subThreadFunc_handleDatabase,
                        [] { loadWelcomScene_loadScene(EN_WELCOME_SCENE_VERSION::current); });
}

void CommonUtils::loadWelcomScene_betaVersionInit()
{
    // The last two are the match's between two phones.
    engine::files().setSearchPaths({"ResourcesV300", "NetVersusVisualRes", "NetversusSoundRes"});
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
        tellDataProblem(problem);
        return;
    }
    engine::Layer* welcome = Global::In().isOffLineMode()
                                 ? static_cast<engine::Layer*>(WelcomeLayer_offline::create())
                                 : WelcomeLayer_async::create();
    engine::Director::get().replaceScene(createScene(welcome));
}

void CommonUtils::loadWelcomeScene(EN_WELCOME_SCENE_VERSION version)
{
    if (version != EN_WELCOME_SCENE_VERSION::current)
        return;
    loadWelcomScene_betaVersionInit();
    const int found = GameDataManager::getInstance().getVersionCode();
    subThreadFunc_handleDatabase();
    if (found < firstVersionOfToday)
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
            40, {{52, found > 0 ? "yes" : "no"}}, 0);
    loadWelcomScene_loadScene(version);
}
