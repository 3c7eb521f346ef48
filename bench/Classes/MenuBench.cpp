// What the main menu costs while the player only looks at it, and its dressing room while he opens
// it and scrolls. Wanted: less than 4 ms of the main thread a frame (the CPU column: without a
// graphics card, Time holds the drawing, too), at most 80 draw calls, and no memory asked for by a
// menu at rest; less than 100 ms to open a page.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/IAPUtils.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/Confetti.h"
#include "Classes/Scenes/DressingRoom/MenuTrain5.h"
#include "Classes/Scenes/Goals/MenuDailyTaskLayer.h"
#include "Classes/Scenes/Goals/MenuTrophy.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/MainMenu/MenuProfile.h"
#include "Classes/Scenes/Season/LevelActivityUtils.h"
#include "Classes/Scenes/SettingLayer.h"
#include "Classes/Scenes/Shop/SellPopUps.h"
#include "Classes/Scenes/SignIn/SignIn5.h"
#include "Classes/Scenes/WorldCup/WorldCupMap.h"
#include "Classes/Start/CsbNodeRegistMgr.h"
#include "bench/Allocations.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"
#include "tests/engine/TemporaryFolder.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

using namespace engine;

struct Menu {
    Menu()
    {
        playNoSound();
        files().reset();
        files().setPackageRoot(PACKAGE_DIR);
        files().setSearchPaths({"ResourcesV300"});
        files().setWritableFolder(folder.path);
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
        MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::cn);
        Global::In().initData();
        Global::In().preHandelGameCoinfig();
        Global::In().initPlayerData();
        PlayerAnimate::initAnimationData();
        IAPUtils::getInstance().initIAP();
        CsbNodeRegistMgr::registCsbNodes();

        scene->addChild(MainLayer5::create());
        director.replaceScene(scene.get());
        pass(120);
    }
    ~Menu()
    {
        scene.reset();
        director.shutDown();
        Global::destroyInstance();
        GameDataBaseManager::releaseInstance();
        GameDbMgrNetVersus::destroyInstance();
        closePreferences();
    }
    void pass(int frames)
    {
        for (int i = 0; i < frames; ++i)
            director.turn(1 / 60.0f);
    }

    const TemporaryFolder folder;
    Director& director = Director::get();
    Ptr<Scene> scene = Scene::create();
};

void measureIdleFrames(benchmark::State& state, Menu& menu)
{
    const long before = allocationsSoFar();
    for (auto _ : state)
        menu.pass(1);
    state.counters["allocations a frame"] =
        double(allocationsSoFar() - before) / double(state.iterations());
    state.counters["draw calls"] = menu.director.renderer().drawCalls();
}

void idleMainMenu(benchmark::State& state)
{
    Menu menu;
    measureIdleFrames(state, menu);
}

// The page with the most items, up to its first picture
void openDressingRoom(benchmark::State& state)
{
    Menu menu;
    for (auto _ : state) {
        preferences().setInt("newEquipType", int(EquipType::Skin));
        MenuTrain5* room = MenuTrain5::create(nullptr);
        menu.scene->addChild(room);
        menu.pass(1);
        state.PauseTiming();
        room->removeFromParent();
        menu.pass(1);
        state.ResumeTiming();
    }
}

// Any other, up to its first picture; the first opening since the start also reads its pictures.
template <class Panel> void openPanel(benchmark::State& state)
{
    Menu menu;
    double first = 0;
    for (auto _ : state) {
        const double begin = monotonicSeconds();
        Node* panel = Panel::create();
        menu.scene->addChild(panel);
        menu.pass(1);
        state.PauseTiming();
        if (first == 0)
            first = monotonicSeconds() - begin;
        panel->removeFromParent();
        menu.pass(1);
        state.ResumeTiming();
    }
    state.counters["first ms"] = first * 1000;
}

struct Shop {
    static Node* create() { return MenuShop::create(MenuShop::coins); }
};
struct DailyTasks {
    static Node* create() { return MenuDailyTaskLayer::createAndInitFromCsb(); }
};
struct SignInGifts {
    static Node* create() { return SignIn5::create({}); }
};

void scrollDressingRoom(benchmark::State& state)
{
    Menu menu;
    preferences().setInt("newEquipType", int(EquipType::Skin));
    MenuTrain5* room = MenuTrain5::create(nullptr);
    menu.scene->addChild(room);
    menu.pass(60);
    auto* list = findOfKind<ListView>(room, "listView");
    float way = 0;
    for (auto _ : state) {
        way += 1;
        list->jumpToPercent({std::abs(std::fmod(way, 200.0f) - 100), 0});
        menu.pass(1);
    }
    state.counters["draw calls"] = menu.director.renderer().drawCalls();
}

// The map with the most hosts, in the middle of its cups, and a champion's paper over it
void idleWorldCupMap(benchmark::State& state)
{
    Menu menu;
    const Ptr<Scene> scene = Scene::create();
    menu.director.replaceScene(scene.get());
    ScrollView* view = ScrollView::create();
    view->setContentSize({1136, 639});
    scene->addChild(view);
    WorldCupMap map(view, {});
    map.show(3, 8, false);
    scene->addChild(Confetti::create(1e9f));
    menu.pass(120);
    measureIdleFrames(state, menu);
}

// The season's map on a page between others. Wanted: less than 2 ms of the main thread, and at most
// 90 draw calls.
Ptr<Scene> openSeasonMap(Menu& menu)
{
    LevelActivityDataManager& season = LevelActivityDataManager::getInstance();
    season.checkTimeAndInit_network({});
    season.readLevels({{14, 2, 0}});
    LevelActivityUtils::setHasCompletedLevelActivityTutorial();
    const Ptr<Scene> scene = LevelActivityUtils::createSceneOfLevelActivityMain();
    menu.director.replaceScene(scene.get());
    menu.pass(1);
    return scene;
}

void idleSeasonMap(benchmark::State& state)
{
    Menu menu;
    const Ptr<Scene> map = openSeasonMap(menu);
    menu.pass(120);
    measureIdleFrames(state, menu);
}

// With all its pictures, up to the first frame. Wanted: 500 ms.
void openSeasonMapFirst(benchmark::State& state)
{
    for (auto _ : state) {
        state.PauseTiming();
        {
            Menu menu;
            state.ResumeTiming();
            const Ptr<Scene> map = openSeasonMap(menu);
            state.PauseTiming();
        }
        state.ResumeTiming();
    }
}

} // namespace

BENCHMARK(idleSeasonMap)->Unit(benchmark::kMillisecond);
BENCHMARK(openSeasonMapFirst)->Unit(benchmark::kMillisecond)->Iterations(3)->UseRealTime();
BENCHMARK(idleMainMenu)->Unit(benchmark::kMillisecond);
BENCHMARK(openDressingRoom)->Unit(benchmark::kMillisecond);
BENCHMARK(idleWorldCupMap)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<Shop>)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<MenuTrophy>)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<DailyTasks>)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<SignInGifts>)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<MenuProfile>)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<SettingLayer>)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<ChampionPackageLayerV5>)->Unit(benchmark::kMillisecond);
BENCHMARK(openPanel<SellPopUpLimit>)->Unit(benchmark::kMillisecond);
BENCHMARK(scrollDressingRoom)->Unit(benchmark::kMillisecond);
