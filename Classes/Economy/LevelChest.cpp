#include "Classes/Economy/LevelChest.h"

#include "Classes/Core/CommonUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

namespace {

constexpr const char* notedKey = "LevelChest";
constexpr int none = -1;

void keep(int chest)
{
    UserDefaultNetDataCenter::setDataForKey(notedKey, engine::Value(chest), {});
}

} // namespace

void LevelChest::note(int level)
{
    const int chest = GameDataBaseManager::getInstance().getLevelBaseInfo(level).ChestId;
    if (chest >= 0)
        keep(chest);
}

int LevelChest::getNoted()
{
    return UserDefaultNetDataCenter::getDataForKey(notedKey, engine::Value(none)).asInt();
}

void LevelChest::open(int chest, const std::function<void()>& closed,
                      const std::function<void(bool success)>& done)
{
    WWebSocketUtils::sendTogether(
        "openLevelChest",
        [&] {
            CommonUtils::popUpLayerChestOpeningAndDistributeAwards_network(chest, closed, {},
                                                                           false);
            keep(none);
        },
        done);
}
