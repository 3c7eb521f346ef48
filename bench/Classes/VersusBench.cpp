// What the rules of a match between two phones cost. Wanted: a frame in less than 5 us on average,
// and in less than 50 us when the shuttle is struck; the data loaded in less than 20 ms.

#include "Classes/Versus/VersusData.h"
#include "engine/files/Files.h"
#include "tools/versuslab/AveragePlayer.h"

#include <benchmark/benchmark.h>

#include <filesystem>

namespace {

std::shared_ptr<const VersusRules> load()
{
    engine::Files& files = engine::files();
    files.setPackageRoot(PACKAGE_DIR);
    files.setSearchPaths({"ResourcesV300"});
    files.setWritableFolder((std::filesystem::temp_directory_path() / "versus-bench").string());
    return loadVersusRules();
}

// A match between average players, as its keys
std::vector<std::pair<FrameKeys, FrameKeys>> record(const VersusRules& rules)
{
    std::vector<std::pair<FrameKeys, FrameKeys>> keys;
    NetVersusSimulation match(rules);
    AveragePlayer left(Side::left, 1), right(Side::right, 2);
    while (!match.isOver()) {
        auto& [leftKeys, rightKeys] = keys.emplace_back();
        if (const auto pressed = left.act(match))
            leftKeys = {*pressed};
        if (const auto pressed = right.act(match))
            rightKeys = {*pressed};
        match.step(leftKeys, rightKeys);
    }
    return keys;
}

void versusFrame(benchmark::State& state)
{
    const auto rules = load();
    const auto keys = record(*rules);
    for (auto _ : state) {
        NetVersusSimulation match(*rules);
        for (const auto& [left, right] : keys) {
            match.step(left, right);
            match.takeEvents();
        }
    }
    state.counters["s a frame"] =
        benchmark::Counter(double(keys.size()), benchmark::Counter::kIsIterationInvariantRate |
                                                    benchmark::Counter::kInvert);
}

// The frame in which the first serve is met
void versusStroke(benchmark::State& state)
{
    const auto rules = load();
    NetVersusSimulation before(*rules);
    before.step({{.longHit = 1}}, {});
    for (int frame = 1; frame < 9; ++frame)
        before.step({}, {});
    NetVersusSimulation match = before;
    for (auto _ : state) {
        state.PauseTiming();
        match = before;
        state.ResumeTiming();
        match.step({}, {});
    }
    if (!match.getCourt().shuttleShown)
        state.SkipWithError("nobody struck");
}

void versusData(benchmark::State& state)
{
    for (auto _ : state)
        benchmark::DoNotOptimize(load());
}

BENCHMARK(versusFrame)->Unit(benchmark::kMillisecond);
BENCHMARK(versusStroke)->Unit(benchmark::kMicrosecond);
BENCHMARK(versusData)->Unit(benchmark::kMillisecond);

} // namespace
