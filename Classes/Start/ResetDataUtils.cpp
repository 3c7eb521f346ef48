#include "Classes/Start/ResetDataUtils.h"

#include "Classes/Character/TalentDataManager.h"
#include "Classes/Core/BackgroundWork.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/Economy/ChestVideoFreeDataManager.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Economy/InterstitialAdsManager.h"
#include "Classes/Economy/OpenChestDataManager.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Economy/ShopSystemTimer.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Goals/TrophyDataManager.h"
#include "Classes/NetSystem/Connection/HttpDataManager.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_common.h"
#include "Classes/NetSystem/Connection/NetExceptionHandler_errorCode.h"
#include "Classes/NetSystem/Connection/NetRequestAnim_singleton.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Login/NetDataCenter.h"
#include "Classes/NetSystem/Login/UserLoginUtils_requestConnect.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Goals/TaskProgressTipsManager.h"
#include "Classes/Scenes/Goals/TrophyProgressTipsManager.h"
#include "Classes/Scenes/NewDay.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "Classes/Scenes/Version/ChooseVersionManager.h"
#include "engine/base/Events.h"
#include "engine/scene/Director.h"

void ResetDataUtils::resetAllData()
{
    // A thread of the last start may still be reading what goes now.
    BackgroundWork::finish();
    engine::CustomEvents::get().removeAll();
    engine::Director::get().input().removeAll();
    resetData_PartA();
    resetData_PartB();
}

// Later owners may use earlier ones in their destructors: the order counts. A system that keeps
// something of the account gets its line here.
void ResetDataUtils::resetData_PartA()
{
    HttpDataManager::resetWhenSwitchAccount();
    WWebSocketUtils::cleanSomeDataWhenRelogin();
    NetDataCenter::resetData();
    UserLoginUtils_requestConnect::destroyInstance();
    UserDefaultNetDataCenter::destroyInstance();
    NetRequestAnim_singleton::destroyInstance();
    NetExceptionHandler_common::resetWhenPopUpConfirmLayerDealloc();
    NetExceptionHandler_errorCode::resetWhenPopUpConfirmLayerDealloc();
    TaskCommonUtils::resetWhenSwitchAccount();
    OpenChestDataManager::destroyInstance();
    IAPUtils::destroyInstance();
    ShopSystemTimer::destroyInstance();
    ChestVideoFreeDataManager::destroyInstance();
    PhysicalPowerSystemManager::destroyInstance();
    GameDataVersionController::destroyInstance();
    GameDataBaseManager::releaseInstance();
    TalentDataManager::releaseInstance();
    LevelActivityDataManager::destroyInstance();
    ChooseVersionManager::resetWhenSwitchAccount();
    NewDay::stop();
    NetTimerCenter::destroyInstance();
    TrophyDataManager::destroyInstance();
    TrophyProgressTipsManager::destroyInstance();
    TaskProgressTipsManager::destroyInstance();
}

void ResetDataUtils::resetData_PartB()
{
    InterstitialAdsManager::clearStaticValue();
    Global::destroyInstance();
    ADSdk::destroyInstance();
    GameDataManager::releaseInstance();
    NationalDay2019::destroyInstance();
    TutorialSystem::destroyInstance();
}
