// The end of a match between two phones: the winner takes the stake.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/NationalDay2019.h"
#include "Classes/Goals/TrophyFacadeTools.h"
#include "Classes/Match/CaculateTools.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Loading.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

constexpr int brokenOffText = 3321;
constexpr float brokenOffSeconds = 2;

void countForTrophies(bool won, int stake)
{
    using Trophies = TrophyFacadeTools;
    WWebSocketUtils::sendTogether(
        "uploadAchivementsVS",
        [&] {
            if (won) {
                Trophies::setCountWithMaxValue(Trophies::winsInARow,
                                               preferences().getInt("continueWinAllMode") + 1, {});
                Trophies::deltaAddCount_network(Trophies::wins, 1, {});
            }
            Trophies::deltaAddCount_network(Trophies::matches, 1, {});
            Trophies::deltaAddCount_network(Trophies::versusCoins, stake, {});
            Trophies::deltaAddCount_network(Trophies::versusMatches, 1, {});
        },
        {});
}

} // namespace

void MatchEnd::gameOverLocalNet()
{
    if (result.aborted) {
        // Nobody has won, and nothing is settled.
        if (background) {
            // Their own animation shows them.
            for (const char* winners : {"scoreBoard", "ScoreTxt", "shine"})
                nodeNamed(background, winners)->setOpacity(0);
            nodeNamed<ImageView>(background, "resultRibbon")
                ->loadTexture("GameUI/Ribbon-Night.png");
            setTextWithLanguage(nodeNamed<Text>(background, "resultText"), brokenOffText);
        }
        runAction(
            sequence({delay(brokenOffSeconds), call([] { Loading::fadeTo(Layers::mainMenu); })}));
        return;
    }
    const bool won = result.isWon();
    showResult(won);
    WWebSocketUtils::sendTogether(
        "gameOverLocalNet",
        [&] {
            countForTrophies(won, result.stake);
            CaculateTools::localNetAndWorldCup(won);
            NationalDay2019& holiday = NationalDay2019::In();
            if (holiday.isActivityOn())
                holiday.updateActivityTask(NationalDay2019TaskType::localNetPlayed, 1);
            rewards.coins = won ? result.stake : -result.stake;
            rewards.experience = CaculateTools::caculateExp(won, result.mode, false);
            GameDataBaseManager::getInstance().addCoin_network(rewards.coins, "gamereward", {});
            addSkillPoints(
                CaculateTools::caculateSkillExp(won, result.leftSets, result.rightSets, 0));
            countExperience();
        },
        keepThenShow(
            this,
            [](bool success) {
                const auto& player = Global::In().m_player;
                if (success && player)
                    ADSdk::getInstance().submitScore(player->rankPoints);
            },
            [](MatchEnd& end, bool success) { end.finish(success); }));

    const char* name = getMatchMode(result.mode).name;
    if (!won) {
        ADSdk::getInstance().failedLevel(name);
        return;
    }
    ADSdk::getInstance().finishedLevel(name);
    preferences().setInt("dailyWinLocalNet", preferences().getInt("dailyWinLocalNet") + 1);
}
