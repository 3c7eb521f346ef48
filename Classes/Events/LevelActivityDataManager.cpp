#include "Classes/Events/LevelActivityDataManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Events/LevelActivityConfigDataMgr.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"

#include <algorithm>
#include <map>
#include <memory>

using Config = LevelActivityConfigDataMgr;

namespace {

std::unique_ptr<LevelActivityDataManager> instance;

constexpr const char *finishedToday = "countOfLevelsCompletedToday",
                     *poppedOutToday = "popOutPkgTimesOfLevelActivityToday";

// The names come from a file: nothing but a name may reach a statement.
engine::CppSQLite3Query rowsOf(const std::string& table, const std::string& order)
{
    const bool isName = !table.empty() && std::ranges::all_of(table, [](unsigned char letter) {
        return std::isalnum(letter) || letter == '_';
    });
    if (!isName) {
        engine::log("the season names no table: \"%s\"", table.c_str());
        return {};
    }
    return GameDataBaseManager::getInstance().getQuery("SELECT * FROM " + table + " ORDER BY " +
                                                       order + ";");
}

std::string keyOf(const char* count)
{
    return Config::getUserDefaultKey(count);
}

int countOf(const char* what)
{
    return engine::preferences().getInt(keyOf(what));
}

void setCount(const char* what, int count)
{
    engine::preferences().setInt(keyOf(what), count);
    engine::preferences().flush();
}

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
    windows.clear();
    const auto& tables = Config::getLevelActiviyModel().levelActivityDb;
    for (auto row = rowsOf(tables.timeTableName, "Stage"); !row.eof(); row.nextRow())
        windows.push_back(
            {row.getIntField("Stage"), row.getIntField("StartTime"), row.getIntField("EndTime")});
    checkAndLoadCoreData_network(done);
}

void LevelActivityDataManager::checkAndLoadCoreData_network(const Done& done)
{
    if (!levels.empty() || getLeftedSeconds_PlayableOver() <= 0) {
        answer(done, true);
        return;
    }
    SocketSendMsgUtils_UserLevelInfo::sendMsg_UserLevelInfo_getModelsArray(
        "LevelActivityDataManager_initData",
        Config::getLevelActiviyModel().levelActivityDb.userTableName,
        [this, done](bool success, const auto& progress) {
            if (success)
                readLevels(progress);
            answer(done, success);
        });
}

void LevelActivityDataManager::readLevels(const SocketSendMsgUtils_UserLevelInfo::Levels& progress)
{
    const auto& tables = Config::getLevelActiviyModel().levelActivityDb;
    treasures.clear();
    for (auto row = rowsOf(tables.rewardsTableName, "UnlockLevel"); !row.eof(); row.nextRow())
        treasures.push_back(
            {row.getIntField("ID"), row.getIntField("UnlockLevel"), row.getIntField("RewardID")});

    std::map<int, SeasonLevel> designed;
    for (auto row = rowsOf(tables.levelTableName, "ID"); !row.eof(); row.nextRow()) {
        SeasonLevel level;
        const std::pair<const char*, int SeasonLevel::*> fields[] = {
            {"ID", &SeasonLevel::ID},
            {"Level", &SeasonLevel::Level},
            {"LevelType", &SeasonLevel::LevelType},
            {"RewardType", &SeasonLevel::RewardType},
            {"RewardValue", &SeasonLevel::RewardValue},
            {"AIID", &SeasonLevel::AIID},
            {"AIDressID", &SeasonLevel::AIDressID},
            {"APCost", &SeasonLevel::APCost}};
        for (const auto& [column, field] : fields)
            level.*field = row.getIntField(column);
        level.head = "Season/Opponent-" + std::to_string(level.AIDressID) + ".png";
        designed.emplace(level.ID, std::move(level));
    }
    for (const auto& row : progress)
        if (const auto found = designed.find(row.ID); found != designed.end()) {
            found->second.FinishState = row.FinishState;
            found->second.ProgressReward = row.ProgressReward;
        }
    // The player's table says which levels there are.
    levels.clear();
    for (auto row = rowsOf(tables.userTableName, "ID"); !row.eof(); row.nextRow())
        if (const auto found = designed.find(row.getIntField("ID")); found != designed.end())
            levels.push_back(std::move(found->second));
}

bool LevelActivityDataManager::isReachedUserLevel()
{
    return SystemOpenConditionMgr::isOpened_LevelActivity_SpringFestival2020();
}

int LevelActivityDataManager::getActiviyStage() const
{
    return season::stageAt(windows, Global::getTimeNowSecondsSince1970_COMMON());
}

std::int64_t LevelActivityDataManager::getLeftedSeconds_PlayableBegin() const
{
    return windows.size() < 2 ? 0 : windows[1].start - Global::getTimeNowSecondsSince1970_COMMON();
}

std::int64_t LevelActivityDataManager::getLeftedSeconds_PlayableOver() const
{
    return windows.size() < 2 ? 0 : windows[1].end - Global::getTimeNowSecondsSince1970_COMMON();
}

const SeasonLevel* LevelActivityDataManager::getLevel(int level) const
{
    const int first = Config::getLevelActiviyModel().levelActivityBasicInfo.firstLevelIndex;
    const int place = level - first;
    return place < 0 || place >= int(levels.size()) ? nullptr : &levels[std::size_t(place)];
}

bool LevelActivityDataManager::isReady(const SeasonTreasure& treasure) const
{
    const SeasonLevel* level = getLevel(treasure.UnlockLevel);
    return level && level->FinishState != SeasonLevel::open && level->ProgressReward == 0;
}

int LevelActivityDataManager::countReady() const
{
    return int(std::ranges::count_if(levels, &SeasonLevel::isPrizeReady)) +
           int(std::ranges::count_if(treasures,
                                     [this](const auto& each) { return isReady(each); }));
}

int LevelActivityDataManager::getNewestFinishedLevelIndex() const
{
    const auto newest = std::find_if(levels.rbegin(), levels.rend(), [](const SeasonLevel& level) {
        return level.FinishState != SeasonLevel::open;
    });
    return newest == levels.rend() ? 0 : newest->Level;
}

int LevelActivityDataManager::getCurrentLevelIndex() const
{
    const int newest = getNewestFinishedLevelIndex();
    if (newest == 0)
        return Config::getLevelActiviyModel().levelActivityBasicInfo.firstLevelIndex;
    return getLevel(newest + 1) ? newest + 1 : newest;
}

void LevelActivityDataManager::save(int number, void (*change)(SeasonLevel&), const Done& done)
{
    const SeasonLevel* level = getLevel(number);
    if (!level) {
        answer(done, false);
        return;
    }
    SeasonLevel changed = *level;
    change(changed);
    SocketSendMsgUtils_UserLevelInfo::sendMsg_UserTrophy_updateModels(
        "LevelActivityDataManager_saveData",
        Config::getLevelActiviyModel().levelActivityDb.userTableName,
        {{changed.ID, changed.FinishState, changed.ProgressReward}},
        [this, number, change, done](bool success) {
            if (const SeasonLevel* level = success ? getLevel(number) : nullptr) {
                const bool wasOpen = level->FinishState == SeasonLevel::open;
                change(levels[std::size_t(level - levels.data())]);
                if (wasOpen && level->FinishState != SeasonLevel::open) {
                    toAnimate = number;
                    setCount(finishedToday, getCountOfLevelsCompletedToday() + 1);
                }
            }
            answer(done, success);
        });
}

void LevelActivityDataManager::completeNewestLevel_network(const Done& done)
{
    const SeasonLevel* level = getLevel(getCurrentLevelIndex());
    if (!level || level->FinishState != SeasonLevel::open) {
        answer(done, false);
        return;
    }
    save(
        level->Level, [](SeasonLevel& won) { won.FinishState = SeasonLevel::won; }, done);
}

void LevelActivityDataManager::getNormalRewards_network(int level, const Done& done)
{
    save(
        level, [](SeasonLevel& paid) { paid.FinishState = SeasonLevel::collected; }, done);
}

void LevelActivityDataManager::getTreasure_network(int level, const Done& done)
{
    save(
        level, [](SeasonLevel& unlocking) { unlocking.ProgressReward = 1; }, done);
}

int LevelActivityDataManager::takeLevelToAnimate()
{
    return std::exchange(toAnimate, 0);
}

int LevelActivityDataManager::getCountOfLevelsCompletedToday()
{
    return countOf(finishedToday);
}

int LevelActivityDataManager::getPopOutPkgTimesOfLevelActivityToday()
{
    return countOf(poppedOutToday);
}

void LevelActivityDataManager::addOnePopOutPkgTimesOfLevelActivityToday()
{
    setCount(poppedOutToday, getPopOutPkgTimesOfLevelActivityToday() + 1);
}

void LevelActivityDataManager::beginDay()
{
    setCount(finishedToday, 0);
    setCount(poppedOutToday, 0);
}
