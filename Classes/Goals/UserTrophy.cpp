#include "Classes/Goals/UserTrophy.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "engine/base/TextPattern.h"

#include <algorithm>

std::string UserTrophy::getName() const
{
    return getStringWithId(nameText);
}

std::string UserTrophy::getDescription(const std::string& count) const
{
    return engine::fillText(getStringWithId(descriptionText), count);
}

const UserTrophy::Stage& UserTrophy::getCurrentStage() const
{
    return stages.at(std::size_t(std::min(mStage, stageCount - 1)));
}

int UserTrophy::getTotalCountOfPermittedYetNotCollected() const
{
    int reached = stageCount;
    while (reached > mStage && !isReached(reached - 1))
        --reached;
    return std::max(0, reached - mStage);
}

int UserTrophy::getTotalCollectedRewardScore() const
{
    int score = 0;
    for (int stage = 0; stage < std::min(mStage, stageCount); ++stage)
        score += stages.at(std::size_t(stage)).rewardScore;
    return score;
}
