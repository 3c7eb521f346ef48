// How long a player waits for the first picture: the whole program, started anew for each round and
// ended after one drawn frame.

#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <fstream>

static void startToFirstFrame(benchmark::State& state)
{
    const TemporaryFolder folder;
    std::ofstream(folder.path + "script") << "wait 0\n";
    const std::string command = BADMINTON " --drive '" + folder.path + "script' --data '" +
                                folder.path + "data' >/dev/null 2>&1";
    for (auto _ : state)
        if (std::system(command.c_str()) != 0)
            state.SkipWithError("the game did not start");
}
BENCHMARK(startToFirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime();
