#include "Classes/Goals/TrophyDataManager.h"

#include "Classes/Core/GlobalTools.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserTrophy.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "engine/base/Events.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>

namespace {

std::unique_ptr<TrophyDataManager> instance;

UserTrophy readTrophy(const engine::CppSQLite3Query& row)
{
    UserTrophy trophy;
    trophy.ID = row.getIntField("ID");
    trophy.group = EN_TROPHY_GROUP(row.getIntField("group"));
    trophy.nameText = row.getIntField("name");
    trophy.descriptionText = row.getIntField("desc");
    const auto targets = split(row.getStringField("targetCount"), ",");
    const auto rewards = split(row.getStringField("rewardScore"), ",");
    if (targets.size() == trophy.stages.size() && rewards.size() == trophy.stages.size())
        for (std::size_t i = 0; i < trophy.stages.size(); ++i)
            trophy.stages[i] = {int(stringToLL(targets[i])), int(stringToLL(rewards[i]))};
    return trophy;
}

} // namespace

TrophyDataManager& TrophyDataManager::getInstance()
{
    if (!instance)
        instance = std::make_unique<TrophyDataManager>();
    return *instance;
}

void TrophyDataManager::destroyInstance()
{
    instance.reset();
}

void TrophyDataManager::initData()
{
    SocketSendMsgUtils_UserTrophy::sendMsg_UserTrophy_getAllModelsArray(
        "initUserTrophy_network", [](bool success, const auto& told) {
            if (success)
                getInstance().initStaticTrophyData(told);
        });
}

// A start that failed later on loads again.
void TrophyDataManager::initStaticTrophyData(const std::vector<NetModelSpace::UserTrophyNet>& told)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    trophies.clear();
    for (auto row = data.getQuery("SELECT * FROM StaticTrophy;"); !row.eof(); row.nextRow()) {
        UserTrophy trophy = readTrophy(row);
        const auto known = std::ranges::find(told, trophy.ID, &NetModelSpace::UserTrophyNet::ID);
        if (known != told.end()) {
            trophy.mCount = known->mCount;
            trophy.mStage = known->mStage;
        }
        trophies.push_back(trophy);
    }
    chests.clear();
    for (auto row = data.getQuery("SELECT * FROM StaticTrophyChest;"); !row.eof(); row.nextRow())
        chests.push_back(
            {row.getIntField("ID"), row.getIntField("chestId"), row.getIntField("targetScore")});
}

UserTrophy* TrophyDataManager::getUserTrophyWithType(int type)
{
    const auto found = std::ranges::find(trophies, type, &UserTrophy::ID);
    return found == trophies.end() ? nullptr : &*found;
}

std::vector<UserTrophy*> TrophyDataManager::getUserTrophiesInGroup(EN_TROPHY_GROUP group)
{
    std::vector<UserTrophy*> members;
    for (UserTrophy& trophy : trophies)
        if (trophy.group == group)
            members.push_back(&trophy);
    return members;
}

void TrophyDataManager::change(UserTrophy& trophy, int deltaCount, int deltaStage)
{
    const int before = trophy.getTotalCountOfPermittedYetNotCollected();
    trophy.mCount = int(std::clamp<std::int64_t>(std::int64_t(trophy.mCount) + deltaCount, 0,
                                                 std::numeric_limits<int>::max()));
    trophy.mStage = std::clamp(trophy.mStage + deltaStage, 0, UserTrophy::stageCount);
    int difference = trophy.getTotalCountOfPermittedYetNotCollected() - before;
    if (difference != 0)
        engine::CustomEvents::get().dispatch(collectableChanged, &difference);
}

int TrophyDataManager::getCountOfPermittedYetNotCollectedRewardInGroup(EN_TROPHY_GROUP group) const
{
    int count = 0;
    for (const UserTrophy& trophy : trophies)
        if (trophy.group == group)
            count += trophy.getTotalCountOfPermittedYetNotCollected();
    return count;
}

int TrophyDataManager::getTotalCountOfPermittedYetNotCollectedRewardInAllGroup() const
{
    int count = 0;
    for (const UserTrophy& trophy : trophies)
        count += trophy.getTotalCountOfPermittedYetNotCollected();
    return count;
}

int TrophyDataManager::getTotalScore() const
{
    int score = 0;
    for (const UserTrophy& trophy : trophies)
        score += trophy.getTotalCollectedRewardScore();
    return score;
}

const StaticTrophyChest* TrophyDataManager::getCurrentShouldShowTrophyChest() const
{
    const auto next = std::ranges::find_if_not(chests, [](const StaticTrophyChest& chest) {
        return isStaticTrophyChestCollected(chest.ID);
    });
    if (next != chests.end())
        return &*next;
    return chests.empty() ? nullptr : &chests.back();
}

bool TrophyDataManager::isStaticTrophyChestCollected(int ID)
{
    return UserDefaultNetDataCenter::getDataForKey("TrophyChest_CollectedID", engine::Value(-1))
               .asInt() >= ID;
}
