#include "Classes/Match/MatchStart.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

namespace {

// Some levels bring a stroke that the player has to learn in his next ranked match.
Lesson getLesson()
{
    const auto taught = [](const char* key) {
        return UserDefaultNetDataCenter::getDataForKey(key).asBool();
    };
    if (!getMatchMode().isForRank)
        return Lesson::none;
    if (SystemOpenConditionMgr::isOpened_TutorialMiddleHit() && !taught("middleHitTeached"))
        return Lesson::middleHit;
    if (SystemOpenConditionMgr::isOpened_TutorialQualityHit() && !taught("qualityHitTeached"))
        return Lesson::qualityHit;
    return Lesson::none;
}

} // namespace

MatchSetup getMatchSetup(MatchFormat format)
{
    const Global& global = Global::In();
    MatchSetup setup;
    setup.court.width = m_screenSize.width;
    setup.sets = format.sets;
    setup.points = format.points;
    setup.isScripted = TutorialSystem::In().isRunning();
    setup.isTraining = getMatchMode().isPractice && !setup.isScripted;
    setup.tutorialStep = m_tutorialStep;
    setup.lesson = setup.isScripted ? Lesson::none : getLesson();
    setup.isRanked = getMatchMode().isForRank;
    setup.isPlayOff = global.m_isPlayOff;
    setup.rankedLossesInARow = engine::preferences().getInt("continueLoseV3X");
    setup.opponentBoost = global.m_aiLevelOverflow;
    if (global.m_player) {
        setup.rankLevel = global.m_player->getRankLvl();
        setup.left = global.m_player->getParticipant();
    }
    if (global.m_opponent)
        setup.right = global.m_opponent->getParticipant();
    setup.seed = engine::lrand48();
    return setup;
}

std::unique_ptr<MatchSimulation::Assets> loadMatchAssets()
{
    auto assets = std::make_unique<MatchSimulation::Assets>();
    assets->tables = Global::getMatchTables();
    if (!assets->shapes.load(engine::files().readText("Physics.plist")))
        engine::log("Physics.plist is broken: the shuttle has no shape");
    // The player's own copy; a broken one is passed over.
    const std::string own = engine::files().writableFolder() + "gameData.json";
    if (!(engine::files().exists(own) && assets->strokes.load(engine::files().readText(own))) &&
        !assets->strokes.load(engine::files().readText("gameData.json")))
        engine::log("gameData.json is broken: no stroke is measured");
    return assets;
}
