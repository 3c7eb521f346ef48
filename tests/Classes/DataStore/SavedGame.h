#pragma once

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "Classes/Scenes/Version/ChooseVersionManager.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "tests/engine/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <csignal>
#include <sys/resource.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

inline const std::string database = "razoruvor.ur";

struct SavedGame : testing::Test {
    TemporaryFolder folder;

    void SetUp() override { start(); }
    void TearDown() override { end(); }

    void start()
    {
        engine::files().reset();
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::files().setSearchPaths({"ResourcesV300"});
        engine::files().setWritableFolder(folder.path);
    }
    void end()
    {
        ChooseVersionManager::resetWhenSwitchAccount();
        GameDataVersionController::destroyInstance();
        GameDataBaseManager::releaseInstance();
        GameDbMgrNetVersus::destroyInstance();
        GameDataManager::releaseInstance();
        engine::closePreferences();
    }
    DataProblem prepare()
    {
        CommonUtils::subThreadFunc_handleDatabase();
        return GameDataVersionController::getInstance().getProblem();
    }
    // As if the player had closed the game and opened it again.
    DataProblem restart()
    {
        end();
        start();
        return prepare();
    }
    int storedCoins()
    {
        GameDataBaseManager::getInstance().initUserInfo_local();
        return GameDataBaseManager::getInstance().getUserInfo().CoinsNum;
    }
    int stored(const std::string& what)
    {
        return GameDataBaseManager::getInstance().execScalar("SELECT " + what + ";");
    }
    std::string savedBytes()
    {
        return engine::files().readBytes(folder.path + database).value_or("");
    }

    // What a process of its own makes of the start; -1 when it was killed.
    int inChild(const std::function<int()>& work, std::chrono::microseconds killedAfter = {})
    {
        const pid_t child = fork();
        if (child == 0)
            _exit(work());
        if (killedAfter.count()) {
            std::this_thread::sleep_for(killedAfter);
            kill(child, SIGKILL);
        }
        int status = 0;
        waitpid(child, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
};

// Every write from now on finds a full disk.
inline void fillDisk()
{
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit none{0, 0};
    setrlimit(RLIMIT_FSIZE, &none);
}
