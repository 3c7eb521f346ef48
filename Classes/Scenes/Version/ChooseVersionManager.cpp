#include "Classes/Scenes/Version/ChooseVersionManager.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/Core/VersionCodes.h"
#include "Classes/DataStore/InitDataStrategy.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/files/Preferences.h"

#include <memory>

namespace {

// Older saves come from builds without the guided tutorial.
constexpr int firstVersionWithTutorial = 300;
constexpr int tutorialDone = 4;

std::unique_ptr<InitDataStrategy_abstract> strategy;

void passTutorialOfOldSave()
{
    const int version = GameDataManager::getInstance().getVersionCode();
    if (version > 0 && version < firstVersionWithTutorial)
        engine::preferences().setInt("tutorialProgress", tutorialDone);
}

} // namespace

std::string ChooseVersionManager::getUserDefaultKeyForVersionCode(int version)
{
    return "RecordVersionCode_V" + std::to_string(version);
}

void ChooseVersionManager::recordEnterVersionLocally(int version)
{
    engine::preferences().setInt(getUserDefaultKeyForVersionCode(version), version);
    engine::preferences().flush();
}

bool ChooseVersionManager::hasRecoredEnterVersionLocally(int version)
{
    // That version counted instead how often it showed its choice of saves.
    const std::string key = version == 300 ? "UserDefaults_CountOfShowChooseVersion"
                                           : getUserDefaultKeyForVersionCode(version);
    return engine::preferences().getInt(key, -1) >= 0;
}

bool ChooseVersionManager::shouldUpdateLocalDatabase()
{
    const int version = GameDataManager::getInstance().getVersionCode();
    return version > 0 && version < dataVersion;
}

void ChooseVersionManager::enterVersionCommon()
{
    passTutorialOfOldSave();
    CommonUtils::loadWelcomeScene_BetaVersion_async();
}

void ChooseVersionManager::enterVersion311()
{
    passTutorialOfOldSave();
    CommonUtils::loadWelcomeScene(CommonUtils::EN_WELCOME_SCENE_VERSION::current);
}

InitDataStrategy_abstract& ChooseVersionManager::getInitDataStrategyModel()
{
    if (!strategy) {
        const int version = GameDataManager::getInstance().getVersionCode();
        if (version == 0)
            strategy = std::make_unique<InitDataStrategy_newUser>();
        else if (version >= dataVersion)
            strategy = std::make_unique<InitDataStrategy_openDatabase>();
        else
            strategy = std::make_unique<InitDataStrategy_upgrade>();
    }
    return *strategy;
}

void ChooseVersionManager::destroyInitDataStrategyModel()
{
    strategy.reset();
}

void ChooseVersionManager::uploadDataForAnalytics(const std::string& what, const std::string& token)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(41, {{53, what}}, 0);
    ADSdk::getInstance().sendAdjustEvent(token);
}
