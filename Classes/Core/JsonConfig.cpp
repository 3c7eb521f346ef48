#include "Classes/Core/JsonConfig.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/files/Files.h"

#include <algorithm>

std::vector<RankAIRange> JsonConfig::rankDatas;
std::array<int, 4> JsonConfig::hitDistanceDatas = {50, 180, 50, 180};
std::array<int, 4> JsonConfig::m_tutorialConfig = {100, 400, 400, 100};
std::array<int, 42> JsonConfig::m_tournamentConfig = {};
int JsonConfig::m_iDelayHitFrame = 6;

namespace {

const std::string fileName = "ResourcesV300/easyConfigData.json";

RankAIRange readRank(const engine::Json& row)
{
    RankAIRange rank;
    rank.AIRangeMin = row["AIRangeMin"].asInt();
    rank.AIRangeMax = row["AIRangeMax"].asInt();
    rank.name = row["name"].asInt();
    rank.cupNum = row["cupNum"].asInt();
    rank.playOffDressM = row["playOffAIM"]["dress"].asInt();
    rank.playOffDressF = row["playOffAIF"]["dress"].asInt();
    rank.playOffPropertyM = row["playOffAIM"]["property"].asInt();
    rank.playOffPropertyF = row["playOffAIF"]["property"].asInt();
    rank.totalSets = row["totalSets"].asInt();
    rank.totalScore = row["totalScore"].asInt();
    return rank;
}

void readDistances(const engine::Json& range, int first)
{
    for (int i = 0; i < 2 && range.isArray(); ++i)
        JsonConfig::hitDistanceDatas[first + i] = range[i].asInt();
}

// Rows and values beyond their places are left out.
void readGroups(const engine::Json& groups, std::size_t first, std::size_t width)
{
    for (std::size_t row = 0; row < std::min<std::size_t>(groups.size(), 6); ++row)
        for (std::size_t i = 0; i < std::min(groups[row].size(), width); ++i)
            JsonConfig::m_tournamentConfig[first + row * width + i] = groups[row][i].asInt();
}

} // namespace

void JsonConfig::initParams()
{
    const auto config = engine::Json::parse(engine::files().readText(fileName));
    if (!config || !config->isObject()) {
        engine::log("%s can't be read: the tuning stays as it was", fileName.c_str());
        return;
    }
    rankDatas.clear();
    for (const engine::Json& row : (*config)["rankData"].elements())
        rankDatas.push_back(readRank(row));
    readDistances((*config)["shortHitDistance"], 0);
    readDistances((*config)["longHitDistance"], 2);
    m_iDelayHitFrame = (*config)["delayHitFrame"].asInt();
    m_tutorialConfig = {
        (*config)["moveTutorialRight"].asInt(), (*config)["moveTutorialLeft"].asInt(),
        (*config)["hitTutorialShort"].asInt(), (*config)["hitTutorialLong"].asInt()};
    readGroups((*config)["tmAIRankOtherGroup"], 0, 4);
    readGroups((*config)["tmAIRankselfGroup"], 24, 3);
}

int getRankLvl(int points)
{
    for (int level = static_cast<int>(JsonConfig::rankDatas.size()); level > 1; --level)
        if (getLvlRank(level) <= points)
            return level;
    return 1;
}

int getLvlRank(int level)
{
    return level >= 1 && level <= static_cast<int>(JsonConfig::rankDatas.size())
               ? JsonConfig::rankDatas[level - 1].cupNum
               : 0;
}
