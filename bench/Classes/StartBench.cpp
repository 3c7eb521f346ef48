// How long a player waits for his data. Wanted: 300 ms for a new one, 100 ms for one who has
// played, and a second for one whose save has the tables of version 212.

#include "Classes/Core/CommonUtils.h"
#include "Classes/Core/GameDataManager.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/DataStore/GameDataVersionController.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "tests/Classes/DataStore/OldTables.h"
#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

namespace {

// fresh empties the folder before each round, known keeps it, and oldLayout empties it and then
// writes a save with the old tables.
enum class Player { fresh, known, oldLayout };

void prepareData(benchmark::State& state, Player player)
{
    TemporaryFolder folder;
    for (auto _ : state) {
        state.PauseTiming();
        // A known player's folder stays, so each round after the first reads what the round before
        // left there.
        if (player != Player::known)
            std::filesystem::remove_all(folder.path);
        engine::files().reset();
        engine::files().setPackageRoot(PACKAGE_DIR);
        engine::files().setSearchPaths({"ResourcesV300"});
        engine::files().setWritableFolder(folder.path);
        // The old save must be complete before the clock runs. It is closed at the end of this
        // block, before the timed code opens the data.
        if (player == Player::oldLayout) {
            engine::CppSQLite3DB save;
            save.open(folder.path + "razoruvor.ur");
            save.execDML(oldTables);
            GameDataManager::getInstance().setVersionCode(212);
        }
        state.ResumeTiming();

        // Called directly, with no thread started here, so that its time counts along with the
        // reads below.
        CommonUtils::subThreadFunc_handleDatabase();
        GameDataBaseManager& data = GameDataBaseManager::getInstance();
        data.initUserInfo_local();
        data.initAllEquipInfo_local();
        data.initSkillInfo();

        state.PauseTiming();
        // Asked before the controller is destroyed, as the answer goes with it.
        if (GameDataVersionController::getInstance().getProblem() != DataProblem::none)
            state.SkipWithError("the data can't be used");
        // Without this the next round would find the data still in memory and measure too little.
        GameDataVersionController::destroyInstance();
        GameDataBaseManager::releaseInstance();
        GameDbMgrNetVersus::destroyInstance();
        GameDataManager::releaseInstance();
        engine::closePreferences();
        // The clock must run again here, because the next round begins by pausing it.
        state.ResumeTiming();
    }
}

} // namespace

// The second argument is only a label in the printed name; the third is passed on as player.
BENCHMARK_CAPTURE(prepareData, newPlayer, Player::fresh)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
BENCHMARK_CAPTURE(prepareData, oldPlayer, Player::known)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
BENCHMARK_CAPTURE(prepareData, playerOf212, Player::oldLayout)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
