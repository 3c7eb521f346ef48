/*
 * Writes a scene file of 300 nodes and draws to an offscreen view, so no window is needed. One
 * benchmark times whole turns of the Director with the screen unchanged, the other repeated loads
 * of the same file. Both begin with a Stage, which has to exist before anything is loaded: it
 * writes the file and gives the Director its view and scene, and it shuts the Director down when
 * the benchmark ends.
 */
#include "bench/Allocations.h"
#include "engine/files/Files.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/scenefile/SceneFile.h"
#include "engine/ui/Widgets.h"

#include <benchmark/benchmark.h>

#include <cstdlib>

// What a screen costs while the player only looks at it, and what opening one costs that was open
// before.

namespace {

constexpr int nodes = 300;

// A screen of panels, pictures, buttons and texts
std::string sceneText()
{
    std::string text = "scene 1136 640\n";
    // Each round adds a panel and four children, so 300 / 5 = 60 rounds give the 300 nodes.
    for (int i = 0; i < nodes / 5; ++i) {
        const std::string n = std::to_string(i);
        // Twelve panels a row, 90 apart, and rows 120 apart: panel 25 is at 25 % 12 * 90 = 90 and
        // 25 / 12 * 120 = 240. The 60 panels take 1080 by 600 and so fit the screen.
        const std::string at = std::to_string(i % 12 * 90) + " " + std::to_string(i / 12 * 120);
        text += "panel row" + n + "  at " + at + "  size 90 110  clip\n";
        text += "  image icon" + n + "  at 45 70  picture Birdie.png\n";
        text += "  button buy" + n + "  at 45 30  picture Birdie.png  size 80 30\n";
        text += "  text name" + n + "  at 45 90  string \"Racket " + n + "\"  size 14\n";
        text +=
            "  text price" + n + "  at 45 30  string \"" + n + "00\"  size 16  outline #000000 1\n";
    }
    return text;
}

class Stage {
public:
    Stage()
    {
        using namespace engine;
        const char* folder = std::getenv("TMPDIR");
        file = std::string(folder ? folder : "/tmp") + "/bench-screen.csb";
        files().setPackageRoot(PACKAGE_DIR);
        files().write(file, sceneText());
        Director::get().setView(View::createOffscreen({1136, 640}));
        Director::get().setDesignSize({1136, 640});
        scene = Scene::create();
        Director::get().replaceScene(scene);
        Director::get().turn(1 / 60.0f);
    }
    ~Stage()
    {
        engine::Director::get().shutDown();
        engine::files().remove(file);
    }
    // Stage never releases it; it is not to be used after shutDown.
    engine::Scene* scene;
    std::string file;
};

void idleScreen(benchmark::State& state)
{
    Stage stage;
    engine::Node* screen = engine::loadScene(stage.file);
    if (!screen) {
        state.SkipWithError("no screen");
        return;
    }
    stage.scene->addChild(screen);
    engine::Director& director = engine::Director::get();
    // Ten turns off the clock, so that work done only for the first frames is in neither the time
    // nor the allocations.
    for (int i = 0; i < 10; ++i)
        director.turn(1 / 60.0f);
    const long before = allocationsSoFar();
    for (auto _ : state)
        director.turn(1 / 60.0f);
    state.counters["allocations a frame"] =
        double(allocationsSoFar() - before) / double(state.iterations());
    state.counters["draw calls"] = director.renderer().drawCalls();
}

void secondLoad(benchmark::State& state)
{
    Stage stage;
    // The first load is not timed, and its nodes are let go before the rounds start.
    if (!engine::loadScene(stage.file))
        state.SkipWithError("no screen");
    engine::drainAutoreleased();
    for (auto _ : state) {
        benchmark::DoNotOptimize(engine::loadScene(stage.file));
        // Freeing the nodes is kept off the clock, so the time is that of loading alone.
        state.PauseTiming();
        engine::drainAutoreleased();
        state.ResumeTiming();
    }
}

BENCHMARK(idleScreen)->Unit(benchmark::kMillisecond);
BENCHMARK(secondLoad)->Unit(benchmark::kMillisecond);

} // namespace
