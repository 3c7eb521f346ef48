// How long a player waits for his data. Wanted: 300 ms for a new one, 100 ms for one who has
// played.

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

namespace {

void prepareData(benchmark::State& state, bool newPlayer)
{
    TemporaryFolder folder;
    for (auto _ : state) {
        state.PauseTiming();
        if (newPlayer)
            std::filesystem::remove_all(folder.path);
        engine::files().reset();
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::files().setSearchPaths({"ResourcesV300"});
        engine::files().setWritableFolder(folder.path);
        state.ResumeTiming();

        CommonUtils::subThreadFunc_handleDatabase();
        GameDataBaseManager& data = GameDataBaseManager::getInstance();
        data.initUserInfo_local();
        data.initAllEquipInfo_local();
        data.initSkillInfo();

        state.PauseTiming();
        if (GameDataVersionController::getInstance().getProblem() != DataProblem::none)
            state.SkipWithError("the data can't be used");
        GameDataVersionController::destroyInstance();
        GameDataBaseManager::releaseInstance();
        GameDbMgrNetVersus::destroyInstance();
        GameDataManager::releaseInstance();
        engine::closePreferences();
        state.ResumeTiming();
    }
}

} // namespace

BENCHMARK_CAPTURE(prepareData, newPlayer, true)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK_CAPTURE(prepareData, oldPlayer, false)->Unit(benchmark::kMillisecond)->UseRealTime();
