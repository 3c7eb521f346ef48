#include "Classes/Scenes/MainMenu/MenuGameMode5.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/PlayOffLayer.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

using namespace engine;

void MenuGameMode5::startMatch()
{
    // NOT_BUILT_YET: the lessons on the middle and the quality of a stroke, which come first once.
    Global& global = Global::In();
    if (!global.m_player)
        return;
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
