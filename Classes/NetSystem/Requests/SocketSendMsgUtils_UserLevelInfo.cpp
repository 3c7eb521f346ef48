/*
 * Loads and saves the player's levels for one season, which the caller picks by the name of its
 * table. Loaded rows are filtered and sorted before they are handed on. Rows to be saved go out
 * exactly as given, without that check.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_UserLevelInfo.h"

#include <algorithm>

namespace NetModelSpace {

struct GetUserLevelInfo_c2s {
    int reqType;
    std::string tableName;
    MODEL_FIELDS(reqType, tableName)
};

struct GetUserLevelInfo_s2c {
    std::vector<UserLevelInfo> userLevelInfos;
    MODEL_FIELDS(userLevelInfos)
};

// Filled by position, and the table comes first here, while the question for loading starts with
// reqType.
struct UpdateUserLevelInfo_c2s {
    std::string tableName;
    int reqType;
    std::vector<UserLevelInfo> userLevelInfos;
    MODEL_FIELDS(tableName, reqType, userLevelInfos)
};

} // namespace NetModelSpace

using namespace NetModelSpace;

namespace {

constexpr int levelCount = 1000;

// Keeps IDs from 0 to 999 and states from 0 to 2: level 999 stays, level 1000 is dropped.
// ProgressReward is not checked.
bool isImpossible(const UserLevelInfo& level)
{
    return level.ID < 0 || level.ID >= levelCount || level.FinishState < 0 || level.FinishState > 2;
}

} // namespace

void SocketSendMsgUtils_UserLevelInfo::sendMsg_UserLevelInfo_getModelsArray(
    const std::string& event, const std::string& table,
    const std::function<void(bool, const Levels&)>& done)
{
    // The reply is taken by value because the rows are erased and sorted in place.
    ask<GetUserLevelInfo_s2c>("1601", event, GetUserLevelInfo_c2s{0, table},
                              [done](bool success, auto reply) {
                                  Levels& levels = reply.userLevelInfos;
                                  std::erase_if(levels, isImpossible);
                                  // Rows with the same ID are all kept, in no certain order among
                                  // themselves.
                                  std::ranges::sort(levels, {}, &UserLevelInfo::ID);
                                  answer(done, success, levels);
                              });
}

void SocketSendMsgUtils_UserLevelInfo::sendMsg_UserTrophy_updateModels(
    const std::string& event, const std::string& table, const Levels& levels,
    const std::function<void(bool)>& done)
{
    tell("1602", event, UpdateUserLevelInfo_c2s{table, 0, levels}, done);
}
