#include "Classes/Match/CaculateTools.h"

#include "Classes/Core/JsonConfig.h"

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
