// The end of a match on the season's map. The level pays there; here it is finished.

#include "Classes/Core/Global.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"

namespace {

constexpr int levelEvent = 58, activityParameter = 77, levelParameter = 79, resultParameter = 80;

void report(int level, bool won)
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        levelEvent,
        {{activityParameter, LevelActivityConfigDataMgr::getLevelActivityName()},
         {levelParameter, std::to_string(level)},
         {resultParameter, won ? "success" : "failure"}},
        0);
    if (won)
        ADSdk::getInstance().sendEvent("Event_SpringFestival_pass" + std::to_string(level));
}

} // namespace

void MatchEnd::gameOverChristmas()
{
    const bool won = result.isWon();
    LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    showResult(won);
    report(season.getCurrentLevelIndex(), won);
    WWebSocketUtils::sendTogether(
        "gameOverChristmas",
        [&] {
            if (TaskCenter* tasks = Global::In().m_taskCenter.get())
                tasks->updateAllTaskInMap();
            if (won)
                season.completeNewestLevel_network({});
            rewards.experience = CaculateTools::caculateExp(won, result.mode, result.quit);
            addSkillPoints(CaculateTools::caculateSkillExp(won, result.leftSets, result.rightSets,
                                                           result.player.skillUses));
            countExperience();
        },
        whileAlive(this, [](MatchEnd& end, bool success) {
            // What the server refused brought nothing: the level still waits on the map.
            if (success)
                end.finish(true);
            else
                end.leave();
        }));
}
