#include "Classes/Core/GameDataManager.h"

#include "engine/files/Preferences.h"

#include <memory>

namespace {
std::unique_ptr<GameDataManager> instance;
}

GameDataManager& GameDataManager::getInstance()
{
    if (!instance)
        instance.reset(new GameDataManager);
    return *instance;
}

void GameDataManager::releaseInstance()
{
    instance.reset();
}

GameDataManager::GameDataManager() : version(engine::preferences().getInt("version")) {}

void GameDataManager::setVersionCode(int code)
{
    version = code;
    engine::preferences().setInt("version", code);
    engine::preferences().flush();
}
