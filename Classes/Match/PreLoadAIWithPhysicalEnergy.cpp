#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"

#include "Classes/Career/CaculateTools.h"
#include "Classes/Career/OfflineStrength.h"
#include "Classes/Career/TournamentCareer.h"
#include "Classes/Career/WorldCupCareer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Match/GameModeAni.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/base/Random.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Director.h"

#include <algorithm>

namespace {

constexpr int lobbyTag = 8912579, levelActivityTag = 32123;

int levelCount()
{
    return std::max(1, int(JsonConfig::rankDatas.size()));
}

void savePlayOffOpponent()
{
    const Global& global = Global::In();
    if (JsonConfig::rankDatas.empty())
        return;
    const int level = std::min(global.m_player->getRankLvl(), levelCount());
    const RankAIRange& rank = JsonConfig::rankDatas[std::size_t(level - 1)];
    const bool male = global.isPlayerMale();
    const int property = male ? rank.playOffPropertyM : rank.playOffPropertyF;
    PreLoadAIWithPhysicalEnergy::saveAIId(property, property,
                                          male ? rank.playOffDressM : rank.playOffDressF);
}

// Who wins often meets stronger ones, sooner at higher levels.
int getRankedOpponent()
{
    Global& global = Global::In();
    const int level = global.m_player->getRankLvl();
    int points = global.m_player->rankPoints;
    global.m_aiLevelOverflow = 0;
    const int needed = level >= 4 ? 2 : level == 3 ? 3 : 4;
    const int streak = engine::preferences().getInt("continueWinV3X") - needed;
    if (level >= 2 && streak >= 0) {
        const int wanted = streak + level + 1;
        global.m_aiLevelOverflow = std::max(0, wanted - levelCount());
        points = getLvlRank(std::min(wanted, levelCount()));
    }
    return CaculateTools::getAIWithRank(points);
}

void openPresentation(int tagBelow)
{
    engine::Scene* scene = engine::Director::get().getRunningScene();
    if (engine::Node* below = scene->getChildByTag(tagBelow))
        below->removeFromParent();
    scene->addChild(GameModeAni::create());
}

} // namespace

std::shared_ptr<CharacterData> PreLoadAIWithPhysicalEnergy::saveAIId(int behaviour, int property,
                                                                     int dress)
{
    auto opponent = std::make_shared<CharacterData>();
    opponent->behaviourId = behaviour;
    opponent->propertyId = property;
    opponent->dressId = dress;
    opponent->rankPoints = drawOpponentRank();
    return Global::In().m_opponent = opponent;
}

void PreLoadAIWithPhysicalEnergy::forgetMatch()
{
    Global::In().m_isPlayOff = false;
    if (!getMatchMode().isForRank)
        return;
    engine::preferences().setInt("loseRank", 0);
    engine::preferences().flush();
}

void PreLoadAIWithPhysicalEnergy::preGetAIId()
{
    getMatchMode().chooseOpponent();
}

void PreLoadAIWithPhysicalEnergy::chooseRankedOpponent()
{
    const Global& global = Global::In();
    if (!global.m_player)
        return;
    if (global.m_isPlayOff) {
        savePlayOffOpponent();
        return;
    }
    const int ID = getRankedOpponent();
    saveAIId(ID, ID, ID);
}

void PreLoadAIWithPhysicalEnergy::chooseTournamentOpponent()
{
    if (const PlayerInfo* opponent = TournamentCareer::getNextOpponent())
        saveAIId(opponent->ID, opponent->ID, opponent->ID);
}

// His name and looks are shown before the match.
void PreLoadAIWithPhysicalEnergy::chooseWorldCupOpponent()
{
    if (const auto opponent = WorldCupCareer::getNextOpponent())
        saveAIId(opponent->strength, opponent->strength, opponent->looks)
            ->initAIDress(opponent->looks);
}

void PreLoadAIWithPhysicalEnergy::chooseOfflineOpponent()
{
    const int level = engine::lrand48() % levelCount() + 1;
    const int drawn = CaculateTools::getAIWithRank(getLvlRank(level));
    const int player =
        engine::preferences().getInt(OfflineStrength::key, OfflineStrength::newcomer);
    const int ID = OfflineStrength::opponentOf(OfflineStrength::ofOpponent(player, drawn));
    saveAIId(ID, ID, drawn);
}

void PreLoadAIWithPhysicalEnergy::preLoadOpponent(const std::function<void(bool)>& done)
{
    const auto finish = [done](bool started) {
        if (done)
            done(started);
    };
    const auto opponent = Global::In().m_opponent;
    if (!opponent) {
        finish(false);
        return;
    }
    const auto cost = getMatchMode().stamina;
    if (!cost) {
        opponent->initLocalAIData();
        finish(true);
        openPresentation(lobbyTag);
        return;
    }

    using Stamina = PhysicalPowerAnalyticsUtil;
    const auto sufficed = std::make_shared<bool>(false);
    WWebSocketUtils::sendTogether(
        "preLoadAI",
        [&] {
            opponent->getAIDataFromServer({});
            PhysicalPowerSystemManager::getInstance().consumePowerValueBy_network(
                1, *cost, Stamina::EN_Actionpoint_popup(*cost + 1), true,
                [sufficed](bool success, bool enough) { *sufficed = success && enough; });
        },
        [sufficed, finish](bool success) {
            // The match needs both: nobody should play against an opponent without data.
            const bool starts = success && *sufficed;
            if (starts)
                openPresentation(lobbyTag);
            else
                forgetMatch();
            finish(starts);
        });
}

void PreLoadAIWithPhysicalEnergy::startLevelActivityGame(int opponent, int dress)
{
    Global::In().m_gameMode = GameMode::levelActivity;
    saveAIId(opponent, opponent, dress)->initLocalAIData();
    openPresentation(levelActivityTag);
}
