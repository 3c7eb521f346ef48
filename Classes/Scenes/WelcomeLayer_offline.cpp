#include "Classes/Scenes/WelcomeLayer_offline.h"

#include "Classes/Core/BackgroundWork.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/ModalLayer.h"
#include "Classes/Scenes/MainLayer_offLine.h"
#include "Classes/Scenes/Title.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "Classes/Scenes/Version/ChooseVersionManager.h"
#include "engine/scene/Actions.h"

using namespace engine;

namespace {

enum Step { begin = -1, database, sounds, menu };
constexpr float fullBar = 11.5f;
constexpr EAnalyticsEventId startedOffline = 79;
constexpr EventParamsId startedOfflineCount = 110;

} // namespace

bool WelcomeLayer_offline::init()
{
    if (!Layer::init())
        return false;
    initRootNode("Welcome_cn.csb", true);
    playTitle(getRootNode(), false);
    loadingBar = nodeNamed(getRootNode(), "loading_Bar");
    updateLoadingBarProgress();
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParamWithUmeng(
        startedOffline, {{startedOfflineCount, "1"}}, 0);
    return true;
}

void WelcomeLayer_offline::onEnterTransitionDidFinish()
{
    BaseLayer::onEnterTransitionDidFinish();
    runAction(sequence({delay(0.2f), call([this] { preLoad(); })}));
}

void WelcomeLayer_offline::preLoad()
{
    const auto completed = whileAlive(this, [](WelcomeLayer_offline& layer) {
        layer.updateLoadingBarProgress();
        layer.handleAfterCurrentStepCompleted();
    });
    switch (step) {
    case database:
        BackgroundWork::run(subThreadFunc_handleDatabase, completed);
        return;
    case sounds:
        BackgroundWork::run(subThreadFunc_loadSounds, completed);
        return;
    case menu:
        JsonConfig::initParams();
        TutorialSystem::In().initOffLine();
        getParent()->addChild(MainLayer_offLine::create(), -1);
        break;
    default:
        break;
    }
    completed();
}

void WelcomeLayer_offline::handleAfterCurrentStepCompleted()
{
    if (++step > menu)
        removeFromParent();
    else
        runAction(sequence({delay(0.02f), call([this] { preLoad(); })}));
}

void WelcomeLayer_offline::updateLoadingBarProgress()
{
    loadingBar->setScaleX((0.1f + float(step + 1) / 3 * 0.7f) * fullBar);
}

void WelcomeLayer_offline::subThreadFunc_handleDatabase()
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    data.initUserInfo_local();
    data.initAllEquipInfo_local();
    data.initSkillInfo();
    if (!GameUtils::isExistFile("gameData.json"))
        GameUtils::copyFile("gameData.json");
    Global::In().preHandelGameCoinfig();
    Global::In().initPlayerData();
}

void WelcomeLayer_offline::subThreadFunc_loadSounds()
{
    SoundControl::globalLoad();
}

bool UpdateLocalDatabaseLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode("ResourcesV300/Welcome_cn.csb", true);
    playTitle(getRootNode(), false);
    nodeNamed(getRootNode(), "loading_Bar")->setScaleX(fullBar / 10);
    preLoad();
    return true;
}

void UpdateLocalDatabaseLayer::preLoad()
{
    addChild(Waiting::create(false), 999);
    ChooseVersionManager::enterVersionCommon();
}
