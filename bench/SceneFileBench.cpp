/*
 * Writes a scene file of 300 nodes to a temporary folder, loads it once off the clock, then times
 * further loads together with the release of what each one made.
 */
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"

#include <benchmark/benchmark.h>
#include <filesystem>

// A screen of 300 nodes, the second time: opening a panel must not cost a frame.
static void loadSceneOf300Nodes(benchmark::State& state)
{
    const std::string folder = std::filesystem::temp_directory_path() / "scene-bench";
    std::filesystem::create_directories(folder);
    std::string text = "scene 1136 640\n";
    // Four nodes a row, a panel, a button, its text and an image, make 75 * 4 = 300.
    for (int i = 0; i < 75; ++i) {
        const std::string n = std::to_string(i);
        text += "panel row" + n + "  at 0 " + n + "  size 500 60  pin left right\n";
        text += "  button buy" + n + "  at 400 30  size 90 50  click onBuy\n";
        text += "    text Txt  at 45 25  string \"Buy\"  size 30  id 5\n";
        text += "  image icon" + n + "  at 30 30  size 50 50\n";
    }
    engine::files().write(folder + "/a.csb", text);
    engine::files().setPackageRoot(folder);
    engine::loadScene("a.csb");
    engine::drainAutoreleased();
    for (auto _ : state) {
        benchmark::DoNotOptimize(engine::loadScene("a.csb"));
        // Inside the timed part on purpose: the cost of freeing counts, and memory doesn't grow
        // with the rounds.
        engine::drainAutoreleased();
    }
    std::filesystem::remove_all(folder);
}
BENCHMARK(loadSceneOf300Nodes)->Unit(benchmark::kMicrosecond);
