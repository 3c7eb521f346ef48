#include "Classes/Core/SystemOpenConditionMgr.h"

#include "Classes/DataStore/GameDataBaseManager.h"

bool SystemOpenConditionMgr::isReached(int level)
{
    return GameDataBaseManager::getInstance().getUserLevel() >= level;
}
