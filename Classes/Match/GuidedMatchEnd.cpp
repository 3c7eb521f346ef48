// The end of the two matches that guide a newcomer's first steps.

#include "Classes/Core/Global.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TutorialTools.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/FacebookAnalytics.h"

// He wins them; nothing that a ranked match counts is counted.
void MatchEnd::trainOver()
{
    constexpr int milestoneEvent = 4, milestone = 5, firstMatchStep = 2;
    showResult(true);
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        milestoneEvent,
        {{milestone, result.guidedStep == 2 ? "second_match_end" : "first_game_end"}}, 0);
    WWebSocketUtils::sendTogether(
        "trainOver",
        [&] {
            rewards.coins = CaculateTools::caculateCoin(true, GameMode::ranked, false);
            rewards.rank = 0;
            rewards.experience = CaculateTools::caculateExp(true, GameMode::ranked, false);
            countExperience();
            GameDataBaseManager::getInstance().addCoin_network(rewards.coins, "gamereward", {});
            TutorialTools::finishProgress(firstMatchStep);
            TutorialTools::saveTutorialProgress({});
        },
        whileAlive(this, [](MatchEnd& end, bool success) { end.finish(success); }));
}
