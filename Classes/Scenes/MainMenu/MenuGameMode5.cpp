#include "Classes/Scenes/MainMenu/MenuGameMode5.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Goals/TutorialStepLayer.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/PlayOffLayer.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/SystemOpenConditionMgr.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

using namespace engine;

namespace {
constexpr int pageZ = 99;
}

void MenuGameMode5::startMatch()
{
    Global& global = Global::In();
    if (!global.m_player)
        return;
    const auto taught = [](const char* key) {
        return UserDefaultNetDataCenter::getDataForKey(key).asBool();
    };
    if (SystemOpenConditionMgr::isOpened_TutorialMiddleHit() && !taught("middleHitTeached")) {
        startLesson(TutorialStepLayer::middleHit);
        return;
    }
    if (SystemOpenConditionMgr::isOpened_TutorialQualityHit() && !taught("qualityHitTeached")) {
        startLesson(TutorialStepLayer::qualityHit);
        return;
    }
    setLoseRank();
    const int points = global.m_player->rankPoints;
    global.m_gameMode = GameMode::ranked;
    if (CaculateTools::getRankLvl(points + getNewRank()) > CaculateTools::getRankLvl(points)) {
        if (Scene* scene = Director::get().getRunningScene())
            scene->addChild(PlayOffLayer::create());
        return;
    }
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    PreLoadAIWithPhysicalEnergy::preLoadOpponent({});
}

// Costs nothing, and there is nothing to lose.
void MenuGameMode5::startLesson(int page)
{
    Global::In().m_gameMode = GameMode::ranked;
    PreLoadAIWithPhysicalEnergy::preGetAIId();
    Global::In().m_opponent->getAIDataFromServer([page](bool success) {
        Scene* scene = Director::get().getRunningScene();
        if (success && scene && scene->getChildByTag(MainLayer5::tag))
            scene->addChild(TutorialStepLayer::create(page), pageZ);
    });
}

int MenuGameMode5::getNewRank()
{
    return CaculateTools::caculateRank(true, preferences().getInt("continueWinV3X") + 1, false);
}

// Kept before anything is sent: whoever leaves the match loses it.
void MenuGameMode5::setLoseRank()
{
    preferences().setInt("loseRank", CaculateTools::caculateRank(false, 0, false));
    preferences().flush();
}
