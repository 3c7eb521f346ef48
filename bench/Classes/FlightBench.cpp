// What the rules of a match cost without its picture. Wanted: less than 0.5 ms for the flight that
// a stroke works out ahead, and a whole match at more than 300 times its own speed.

#include "tools/matchlab/Lab.h"

#include <benchmark/benchmark.h>

namespace {

void oneFlight(benchmark::State& state)
{
    Lab lab;
    Box2dEngine engine(Court{}.net(), lab.getAssets(12).shapes);
    for (auto _ : state) {
        // A long clear
        engine.applyHit({59, 26}, {168, 450}, 0.017f);
        while (engine.preCaculate(50))
            ;
    }
}

void opponentsMatch(benchmark::State& state)
{
    Lab lab;
    const Participant opponent = lab.ofRank(5);
    long frames = 0;
    for (auto _ : state)
        frames += lab.play(opponent, opponent, 5, 12, 1).frames;
    state.counters["times real time"] =
        benchmark::Counter(double(frames) / 60, benchmark::Counter::kIsRate);
}

BENCHMARK(oneFlight)->Unit(benchmark::kMillisecond);
BENCHMARK(opponentsMatch)->Unit(benchmark::kMillisecond);

} // namespace
