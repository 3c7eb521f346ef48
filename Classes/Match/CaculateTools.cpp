#include "Classes/Match/CaculateTools.h"

#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/RandomCenter.h"

int CaculateTools::getRankLvl(int points)
{
    for (int level = static_cast<int>(JsonConfig::rankDatas.size()); level > 1; --level)
        if (getLvlRank(level) <= points)
            return level;
    return 1;
}

int CaculateTools::getLvlRank(int level)
{
    const bool known = level >= 1 && level <= static_cast<int>(JsonConfig::rankDatas.size());
    return known ? JsonConfig::rankDatas[level - 1].cupNum : 0;
}

int CaculateTools::getAIWithRank(int points)
{
    if (JsonConfig::rankDatas.empty())
        return 1;
    const RankAIRange& rank = JsonConfig::rankDatas[std::size_t(getRankLvl(points) - 1)];
    const int span = rank.AIRangeMax - rank.AIRangeMin;
    const int draw = RandomCenter::In().getRandOfEvent(0, true);
    return rank.AIRangeMin + (span > 0 ? draw % span : 0);
}
