// The end of a world cup match. What it means for the cup is settled when its screen opens again.

#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Scenes/WorldCup/WorldCupCareer.h"

void MatchEnd::gameOverWorldCup()
{
    const bool won = result.isWon();
    showResult(won);
    WWebSocketUtils::sendTogether(
        "gameOverWorldCup",
        [&] {
            if (TaskCenter* tasks = Global::In().m_taskCenter.get())
                tasks->updateAllTaskInMap();
            if (!result.quit)
                uploadAchivements(won);
            CaculateTools::localNetAndWorldCup(won);
            rewards.coins = CaculateTools::caculateCoin(won, result.mode, result.quit);
            rewards.experience = CaculateTools::caculateExp(won, result.mode, result.quit);
            GameDataBaseManager::getInstance().addCoin_network(rewards.coins, "gamereward", {});
            addSkillPoints(CaculateTools::caculateSkillExp(won, result.leftSets, result.rightSets,
                                                           result.player.skillUses));
            NationalDay2019& holiday = NationalDay2019::In();
            if (holiday.isActivityOn())
                holiday.updateActivityTask(NationalDay2019TaskType::worldCupPlayed, 1);
            countExperience();
            WorldCupCareer::countMatch(won);
        },
        whileAlive(this, [](MatchEnd& end, bool success) { end.finish(success); }));
}
