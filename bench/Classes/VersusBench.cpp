// What the rules of a match between two phones cost. Wanted: a frame in less than 5 us on average,
// and in less than 50 us when the shuttle is struck; the data loaded in less than 20 ms. On a home
// network a press is seen as a swing after 85 ms on average and 105 at most; each phone sends less
// than 60 datagrams and 10 KB a second.

#include "Classes/Versus/VersusData.h"
#include "engine/files/Files.h"
#include "tools/versuslab/AveragePlayer.h"
#include "tools/versuslab/VirtualMatch.h"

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

// In the time of the match, not of this machine: presses at any moment, and screens that show a
// frame when their next picture is due. The other phone's frames are up to one behind.
void versusLine(benchmark::State& state)
{
    constexpr double picture = 1000 / 60.0;
    std::mt19937 luck(1);
    VirtualMatch match({0, 0, 2, 8}, 1);
    struct Ways {
        double sum = 0, longest = 0;
        int count = 0;
    } ways[2];
    double pressed = 0;
    match.onFrame = [&](Side side, const InputCmdCenterMgr::Frame& frame) {
        if (!frame.left.empty()) {
            const double way = match.getTime() - pressed + picture * (luck() % 100) / 100;
            auto& [sum, longest, count] = ways[int(side)];
            sum += way;
            longest = std::max(longest, way);
            ++count;
        }
        return true;
    };
    for (auto _ : state) {
        pressed = match.getTime();
        match.get(Side::left).centre.press({.longHit = 1});
        match.runUntil(pressed + 300 + luck() % 100);
    }
    const double seconds = match.getTime() / 1000;
    const VirtualMatch::Device& device = match.get(Side::left);
    state.counters["press to swing ms"] = ways[0].sum / ways[0].count;
    state.counters["at most"] = ways[0].longest;
    state.counters["on the other phone"] = ways[1].sum / ways[1].count;
    state.counters["datagrams a second"] = double(device.datagrams) / seconds;
    state.counters["KB a second"] = double(device.bytes) / 1000 / seconds;
}

BENCHMARK(versusLine)->Iterations(3000)->Unit(benchmark::kMicrosecond);
BENCHMARK(versusFrame)->Unit(benchmark::kMillisecond);
BENCHMARK(versusStroke)->Unit(benchmark::kMicrosecond);
BENCHMARK(versusData)->Unit(benchmark::kMillisecond);

} // namespace
