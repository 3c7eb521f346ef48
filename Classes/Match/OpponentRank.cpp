#include "Classes/Match/OpponentRank.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Tournament/TournamentCareer.h"

#include <algorithm>

namespace {

constexpr float mostAbove = 100, mostBelow = 150;

int drawNear(int rankPoints)
{
    const float points = static_cast<float>(rankPoints), draw = RandomCenter::In().getRandO_1(0);
    // By turns a stronger one and a weaker one.
    if (UserDefaultNetDataCenter::getDataForKey("totalMatchV3X").asInt() % 2 == 0)
        return static_cast<int>(points + draw * mostAbove);
    return static_cast<int>(points - draw * std::min(points, mostBelow));
}

int drawWithin(int level)
{
    const int levels = std::max(1, static_cast<int>(JsonConfig::rankDatas.size()));
    const int lowest = getLvlRank(level), next = getLvlRank(std::min(level + 1, levels));
    const float draw = RandomCenter::In().getRandO_1(0);
    return static_cast<int>(static_cast<float>(lowest) + draw * static_cast<float>(next - lowest));
}

} // namespace

int drawOpponentRank()
{
    const Global& global = Global::In();
    const int players = global.m_player ? global.m_player->rankPoints : 0;
    if (global.m_gameMode == GameMode::ranked)
        return global.m_isPlayOff ? getLvlRank(getRankLvl(players) + 1) : drawNear(players);
    if (global.m_gameMode == GameMode::tournament)
        if (const PlayerInfo* entrant = TournamentCareer::getNextOpponent())
            return entrant->rankPoints;
    return drawWithin(getRankLvl(players));
}
