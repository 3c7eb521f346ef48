#include "Classes/Core/GameDataManager.h"

#include "engine/files/Preferences.h"

#include <algorithm>
#include <memory>

using engine::preferences;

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

GameDataManager::GameDataManager() : version(std::max(0, getIntegerForKey("version", 0))) {}

void GameDataManager::setIntegerForKey(const std::string& key, int value)
{
    preferences().setInt(key, value);
    preferences().flush();
}

void GameDataManager::setBoolForKey(const std::string& key, bool value)
{
    preferences().setBool(key, value);
    preferences().flush();
}

void GameDataManager::setStringForKey(const std::string& key, const std::string& value)
{
    preferences().setString(key, value);
    preferences().flush();
}

void GameDataManager::setFloatForKey(const std::string& key, float value)
{
    preferences().setFloat(key, value);
    preferences().flush();
}

void GameDataManager::setDoubleForKey(const std::string& key, double value)
{
    preferences().setDouble(key, value);
    preferences().flush();
}

int GameDataManager::getIntegerForKey(const std::string& key, int otherwise)
{
    return preferences().getInt(key, otherwise);
}

bool GameDataManager::getBoolForKey(const std::string& key, bool otherwise)
{
    return preferences().getBool(key, otherwise);
}

std::string GameDataManager::getStringForKey(const std::string& key, const std::string& otherwise)
{
    return preferences().getString(key, otherwise);
}

float GameDataManager::getFloatForKey(const std::string& key, float otherwise)
{
    return preferences().getFloat(key, otherwise);
}

double GameDataManager::getDoubleForKey(const std::string& key, double otherwise)
{
    return preferences().getDouble(key, otherwise);
}
