// The end of a tournament match. The screen that follows plays the others' matches of the round.

#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Scenes/Tournament/TournamentCareer.h"

void MatchEnd::gameOverTournament()
{
    const bool won = result.isWon();
    showResult(won);
    WWebSocketUtils::sendTogether(
        "gameOverTournament",
        [&] {
            if (!result.quit)
                uploadAchivements(won);
            if (TaskCenter* tasks = Global::In().m_taskCenter.get())
                tasks->updateAllTaskInMap();
            // Without its round no match pays, and without its pay no round counts.
            TournamentCareer::countMatch(result.leftSets, result.rightSets, result.quit);
            rewards.coins = CaculateTools::caculateCoin(won, result.mode, result.quit);
            rewards.experience = CaculateTools::caculateExp(won, result.mode, result.quit);
            CaculateTools::tournamentOverStatiscs(won);
            countExperience();
            GameDataBaseManager::getInstance().addCoin_network(rewards.coins, "gamereward", {});
            addSkillPoints(CaculateTools::caculateSkillExp(won, result.leftSets, result.rightSets,
                                                           result.player.skillUses));
        },
        whileAlive(this, [](MatchEnd& end, bool success) { end.finish(success); }));
}
