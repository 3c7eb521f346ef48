// What the main menu costs while the player only looks at it. Wanted: less than 4 ms of the main
// thread a frame (the CPU column: without a graphics card, Time holds the drawing, too), at most 80
// draw calls, and no memory asked for.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/CsbNodeRegistMgr.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "bench/Allocations.h"
#include "engine/audio/Audio.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

namespace {

void idleMainMenu(benchmark::State& state)
{
    using namespace engine;
    const TemporaryFolder folder;
    playNoSound();
    files().reset();
    files().setPackageRoot(PACKAGE_DIR);
    files().setSearchPaths({"ResourcesV300"});
    files().setWritableFolder(folder.path);
    Director& director = Director::get();
    director.setView(View::createOffscreen({1280, 720}));
    director.setDesignSize({1136, 639});

    const std::string path = folder.path + "razoruvor.ur";
    files().copy(files().fullPath("razoruvor.ur"), path);
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    data.openDataBaseWithFullPath(path);
    data.initUserInfo_local();
    data.initLevelInfo();
    data.initAllEquipInfo_local();
    data.initSkillInfo();
    data.setUserLevel(20); // everything is open
    JsonConfig::initParams();
    Global::In().initData();
    Global::In().preHandelGameCoinfig();
    Global::In().initPlayerData();
    PlayerAnimate::initAnimationData();
    CsbNodeRegistMgr::registCsbNodes();

    Scene* scene = Scene::create();
    scene->addChild(MainLayer5::create());
    director.replaceScene(scene);
    for (int i = 0; i < 120; ++i)
        director.turn(1 / 60.0f);
    const long before = allocationsSoFar();
    for (auto _ : state)
        director.turn(1 / 60.0f);
    state.counters["allocations a frame"] =
        double(allocationsSoFar() - before) / double(state.iterations());
    state.counters["draw calls"] = director.renderer().drawCalls();

    director.shutDown();
    Global::destroyInstance();
    GameDataBaseManager::releaseInstance();
    GameDbMgrNetVersus::destroyInstance();
    closePreferences();
}

} // namespace

BENCHMARK(idleMainMenu)->Unit(benchmark::kMillisecond);
