#include "Classes/Scenes/WelcomeLayer_async.h"

#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/BackgroundWork.h"
#include "Classes/Core/GameUtils.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/PhoneRecords.h"
#include "Classes/DataStore/UpgradeDataFromServer.h"
#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskNormalDataManager.h"
#include "Classes/Goals/TaskReward.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/UserLoginUtils.h"
#include "Classes/NetSystem/Requests/OldUserFirstTimeUpload.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_basicUserInfo.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Login/NetSystemSceneUtils.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/Title.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "engine/base/MainThread.h"
#include "engine/files/Preferences.h"
#include "engine/render/Texture.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {

constexpr float fullBar = 11.5f;
constexpr int mostFailures = 3;
constexpr int connectionFailed = 1030;
// Counted as long as the game runs.
int failures = 0;

const char* const uploadPending = "userDataNeedToUpload";
// Who was sent the old save. It is nobody else's, whether or not the answer came.
const char* const uploadedTo = "userDataUploadedTo";
const char* const lostByLeaving = "loseRank";
const char* const winStreak = "continueWinV3X";

void countOneMore(const std::string& key)
{
    const int count = UserDefaultNetDataCenter::getDataForKey(key).asInt();
    UserDefaultNetDataCenter::setDataForKey(key, Value(count + 1), {});
}

void showLogin()
{
    const int code = SocketSendMsgUtils_abstract::takeProblem();
    Director::get().replaceScene(
        NetSystemSceneUtils::getUserLoginSceneAfter(code > 0 ? code : connectionFailed));
}

} // namespace

bool WelcomeLayer_async::init()
{
    if (!Layer::init())
        return false;
    SocketSendMsgUtils_abstract::takeProblem(); // of what was before
    initRootNode("Welcome_cn.csb", true);
    playTitle(getRootNode(), false);
    loadingBar = nodeNamed(getRootNode(), "loading_Bar");
    updateLoadingBarProgress();
    return true;
}

void WelcomeLayer_async::onEnterTransitionDidFinish()
{
    BaseLayer::onEnterTransitionDidFinish();
    runAction(sequence({delay(0.2f), call([this] { preLoad(); })}));
}

void WelcomeLayer_async::preLoad()
{
    const auto ended = completion();
    switch (step) {
    case newTables:
        UpgradeDataFromServer::checkForUpdate(ended);
        break;
    case oldSave:
        uploadOldSave();
        break;
    case smallValues:
        loadSmallValues();
        break;
    case config:
        JsonConfig::initParams();
        ended(true);
        break;
    case player:
        preload_initUserInfo_network();
        break;
    case oldTrophies:
        TrophyFacadeTools::oldPlayerUploadOnce(ended);
        break;
    case sounds:
        BackgroundWork::run(SoundControl::globalLoad, [ended] { ended(true); });
        break;
    case tournament:
        Global::In().tournamentPreLoad(ended);
        break;
    case reminders:
        Global::setPushForPlay();
        ended(true);
        break;
    case leftMatch:
        handleLeftMatch();
        break;
    }
}

std::function<void(bool)> WelcomeLayer_async::completion()
{
    return whileAlive(this, [mine = step](WelcomeLayer_async& layer, bool success) {
        if (layer.step != mine)
            return;
        if (success) {
            layer.updateLoadingBarProgress();
            layer.handleAfterCurrentStepCompleted();
        } else {
            layer.step = done;
            reenterWelcomeSceneOnceNetErrorOccurs();
        }
    });
}

void WelcomeLayer_async::handleAfterCurrentStepCompleted()
{
    if (++step == done) {
        removeFromParent();
        // The title's pictures won't be seen again.
        runOnMainThread([] { Pictures::get().removeUnused(); });
    } else
        runAction(sequence({delay(0.02f), call([this] { preLoad(); })}));
}

void WelcomeLayer_async::updateLoadingBarProgress()
{
    loadingBar->setScaleX((0.1f + float(step + 1) / 9 * 0.7f) * fullBar);
}

void WelcomeLayer_async::reenterWelcomeSceneOnceNetErrorOccurs()
{
    if (failures++ < mostFailures) {
        Director::get().replaceScene(createScene(create()));
        return;
    }
    failures = 0;
    UserLoginUtils_autoLogin::clearLoginedUserThirdPartyInfo();
    showLogin();
}

// Of a player from before the server. It has his data once it says so; other devices may have sent
// them.
void WelcomeLayer_async::uploadOldSave()
{
    const auto ended = completion();
    const int account = HttpDataManager::getUniqueUserId();
    const int owner = preferences().getInt(uploadedTo);
    if (!preferences().getBool(uploadPending) || (owner != 0 && owner != account)) {
        ended(true);
        return;
    }
    // Another start would play on with the record from before, a newcomer's.
    const auto notLoggedIn = whileAlive(this, [](WelcomeLayer_async& layer, const std::string&) {
        layer.step = done;
        showLogin();
    });
    const auto uploaded = [ended, notLoggedIn](bool success) {
        if (!success) {
            ended(false);
            return;
        }
        preferences().setBool(uploadPending, false);
        UserLoginUtils_autoLogin::reloginWhenOldUserUpdateToNetsystemVersion(
            [ended] { ended(true); }, notLoggedIn);
    };
    UserDefaultNetDataCenter::getUserDefault(
        uploadPending, Value(true),
        [ended, uploaded, account, owner](bool success, const Value& wanted) {
            if (success && wanted.asBool()) {
                preferences().setInt(uploadedTo, account);
                preferences().flush();
                OldUserFirstTimeUpload::startUpload(uploaded);
                return;
            }
            if (success && owner == account)
                preferences().setBool(uploadPending, false);
            ended(success);
        });
}

void WelcomeLayer_async::loadSmallValues()
{
    const auto ended = completion();
    UserDefaultNetDataCenter::preGetAllNetUserDefault([ended](bool success) {
        if (!success) {
            ended(false);
            return;
        }
        if (!PhoneRecords::useThoseOf(HttpDataManager::getUniqueUserId())) {
            ended(false);
            return;
        }
        ADSdk::getInstance().checkNoAdState();
        Global::In().initDays([ended](bool success) {
            if (success)
                NationalDay2019::In().initActivity();
            ended(success);
        });
    });
}

void WelcomeLayer_async::preload_initUserInfo_network()
{
    WWebSocketUtils::sendTogether(
        "preload_initUserInfo_network",
        [] {
            GameDataBaseManager& data = GameDataBaseManager::getInstance();
            data.initUserInfo();
            data.initLevelInfo();
            TalentDataManager::getInstance().initFromDataBase();
            OpenChestDataManager::getInstance().initData_auto_network();
            ChestVideoFreeDataManager::getInstance();
            TrophyDataManager::initData();
            data.initWorldCupData();
            data.initWorldCupCountryData();
            data.initAllEquipInfo_network({});
            data.initSkillInfo_network({});
            Global::In().preHandelTask_network({});
            PhysicalPowerSystemManager::getInstance().initPhysicalPowerSystem_network({});
            LevelActivityDataManager::getInstance().checkTimeAndInit_network({});
        },
        [ended = completion()](bool success) {
            if (success)
                commonCallbackFunc();
            ended(success);
        });
}

void WelcomeLayer_async::commonCallbackFunc()
{
    if (!GameUtils::isExistFile("gameData.json"))
        GameUtils::copyFile("gameData.json");
    Global::In().preHandelGameCoinfig();
    Global::In().initPlayerData();
    // A payment may wait to be noted by a player who is too young for daily tasks.
    if (!TaskNormalDataManager::getInstance())
        settleTasks();
}

// A ranked match that was left by ending the game is lost: its price was noted before it began.
void WelcomeLayer_async::handleLeftMatch()
{
    WWebSocketUtils::sendTogether(
        "EscapRankHandleAndOthers",
        [] {
            if (const std::string name = ADSdk::getInstance().m_thirdPartyUserName; !name.empty())
                SocketSendMsgUtils_basicUserInfo::sendMsg_setBasicUserThirdPartyNameInfo(
                    "googleUserName", name);
            const char* const offerBegan = "newStartPackageTime";
            if (UserDefaultNetDataCenter::getDataForKey(offerBegan).asDouble() == 0)
                UserDefaultNetDataCenter::setDataForKey(
                    offerBegan, Value(std::to_string(Global::getTimeNowSecondsSince1970_COMMON())),
                    {});
            const int lost = preferences().getInt(lostByLeaving);
            const int account = HttpDataManager::getUniqueUserId();
            // Who played last may have been somebody else. He pays when he is back.
            if (lost == 0 || preferences().getInt("accountOfLoseRank", account) != account)
                return;
            // The server had its end, or the price, but the game ended before it heard so.
            const int played = UserDefaultNetDataCenter::getDataForKey("totalMatchV3X").asInt();
            if (preferences().getInt("matchesBeforeLoseRank", played) < played) {
                preferences().setInt(lostByLeaving, 0);
                return;
            }
            GameDataBaseManager::getInstance().addRank_network(lost, [](bool success, bool) {
                if (!success)
                    return;
                preferences().setInt(lostByLeaving, 0);
                preferences().setInt(winStreak, 0);
            });
            countOneMore("totalMatchV3X");
            countOneMore("totalGameV3X");
        },
        whileAlive(this, [ended = completion()](WelcomeLayer_async& layer, bool success) {
            // A newcomer meets the scripted match first, and this screen until it is there.
            if (success && layer.step == leftMatch && !layer.showMainMenu())
                return;
            ended(success);
        }));
}

bool WelcomeLayer_async::showMainMenu()
{
    NewDay::watch();
    IAPUtils::getInstance().initIAP();
    TutorialSystem::In().init();
    if (TutorialSystem::In().isRunning()) {
        step = done;
        TutorialSystem::switchInGamelayer();
        return false;
    }
    MainLayer5* menu = MainLayer5::create();
    getParent()->addChild(menu, -1);
    menu->checkDisplaySurface5_network();
    return true;
}
