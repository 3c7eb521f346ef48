/*
 * Keeps the shared connection and passes SQL on to it. The first getInstance makes the object,
 * whose constructor opens the networked match's database; openDataBaseWithFullPath later turns the
 * same connection to another file.
 */
#include "Classes/DataStore/GameDbMgrNetVersus.h"

#include "engine/files/Files.h"

#include <filesystem>
#include <mutex>

namespace {

const std::string versusDatabase = "netversusbadmintonV300.db";

// Guards only the making and destroying of the instance. Calls on the returned reference aren't
// locked, and destroyInstance leaves such references dangling.
std::mutex instanceMutex;
std::unique_ptr<GameDbMgrNetVersus> instance;

} // namespace

GameDbMgrNetVersus& GameDbMgrNetVersus::getInstance()
{
    std::lock_guard lock(instanceMutex);
    if (!instance)
        instance.reset(new GameDbMgrNetVersus);
    return *instance;
}

void GameDbMgrNetVersus::destroyInstance()
{
    std::lock_guard lock(instanceMutex);
    instance.reset();
}

GameDbMgrNetVersus::GameDbMgrNetVersus()
{
    engine::Files& files = engine::files();
    const std::string path = files.writableFolder() + versusDatabase;
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    // The packaged file is copied only where there is none or an empty one, so tables already in
    // the writable folder are kept.
    if (error || size == 0)
        files.copy(files.fullPath(versusDatabase), path);
    m_connection.open(path);
}

bool GameDbMgrNetVersus::openDataBaseWithFullPath(const std::string& path)
{
    return m_connection.open(path);
}

void GameDbMgrNetVersus::closeDataBase()
{
    m_connection.close();
}

int GameDbMgrNetVersus::execScalar(const std::string& sql)
{
    return m_connection.execScalar(sql);
}

int GameDbMgrNetVersus::myExecDML(const std::string& sql)
{
    return m_connection.execDML(sql);
}

engine::CppSQLite3Query GameDbMgrNetVersus::getQuery(const std::string& sql)
{
    return m_connection.execQuery(sql);
}
