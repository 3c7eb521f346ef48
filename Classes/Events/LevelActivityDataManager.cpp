#include "Classes/Events/LevelActivityDataManager.h"

#include "Classes/Core/Answer.h"

#include <memory>

// NOT_BUILT_YET: the season's levels; there is no season.

namespace {
std::unique_ptr<LevelActivityDataManager> instance;
} // namespace

LevelActivityDataManager& LevelActivityDataManager::getInstance()
{
    if (!instance)
        instance = std::make_unique<LevelActivityDataManager>();
    return *instance;
}

void LevelActivityDataManager::destroyInstance()
{
    instance.reset();
}

void LevelActivityDataManager::checkTimeAndInit_network(const Done& done)
{
    answer(done, true);
}

void LevelActivityDataManager::checkAndLoadCoreData_network(const Done& done)
{
    answer(done, true);
}

bool LevelActivityDataManager::isReachedUserLevel()
{
    return false;
}

int LevelActivityDataManager::getActiviyStage() const
{
    return over;
}

std::int64_t LevelActivityDataManager::getLeftedSeconds_PlayableBegin() const
{
    return 0;
}

std::int64_t LevelActivityDataManager::getLeftedSeconds_PlayableOver() const
{
    return 0;
}

const SeasonLevel* LevelActivityDataManager::getLevel(int) const
{
    return nullptr;
}

int LevelActivityDataManager::getNewestFinishedLevelIndex() const
{
    return 0;
}

int LevelActivityDataManager::getCurrentLevelIndex() const
{
    return 1;
}

void LevelActivityDataManager::completeNewestLevel_network(const Done& done)
{
    answer(done, false);
}

void LevelActivityDataManager::getNormalRewards_network(int, const Done& done)
{
    answer(done, false);
}

void LevelActivityDataManager::getTreasure_network(int, const Done& done)
{
    answer(done, false);
}

int LevelActivityDataManager::takeLevelToAnimate()
{
    return 0;
}

int LevelActivityDataManager::getCountOfLevelsCompletedToday()
{
    return 0;
}

int LevelActivityDataManager::getPopOutPkgTimesOfLevelActivityToday()
{
    return 0;
}

void LevelActivityDataManager::addOnePopOutPkgTimesOfLevelActivityToday() {}
