// What a running match costs: two computers play it on the whole scene, boards and effects
// included. Wanted: less than 4 ms of the main thread a frame, at most 60 draw calls (80 between
// two phones), less than 250 MB, and nothing that grows from match to match.

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/GameLayer.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Match/PreLoadAIWithPhysicalEnergy.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Versus/Court/CourtView.h"
#include "Classes/Versus/Court/GameButtonControllerLayer.h"
#include "Classes/Versus/Court/NetVersusGameUI.h"
#include "Classes/Versus/VersusData.h"
#include "bench/Allocations.h"
#include "engine/audio/Audio.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/Director.h"
#include "tests/engine/TemporaryFolder.h"
#include "tools/versuslab/AveragePlayer.h"

#include <benchmark/benchmark.h>

#include <malloc.h>
#include <unistd.h>

#include <fstream>

namespace {

double residentMegabytes()
{
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return double(resident) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

enum class Driver {
    real,
    // Takes every call and draws nothing, so that only our own work counts. It never frees.
    idle,
    none
};

class Hall {
public:
    explicit Hall(Driver driver) : driver(driver)
    {
        using namespace engine;
        playNoSound();
        mallopt(M_MMAP_THRESHOLD, 1 << 20); // as the program does
        files().reset();
        files().setPackageRoot(PACKAGE_DIR);
        files().setSearchPaths({"ResourcesV300"});
        files().setWritableFolder(folder.path);
        if (driver == Driver::idle)
            setenv("GALLIUM_NOOP", "true", 1);
        Director::get().setView(View::createOffscreen({1280, 720}, driver != Driver::none));
        unsetenv("GALLIUM_NOOP");
        Director::get().setDesignSize({1136, 639});
        m_screenSize = Director::get().getWindowSize();

        const std::string path = folder.path + "razoruvor.ur";
        files().copy(files().fullPath("razoruvor.ur"), path);
        GameDataBaseManager& data = GameDataBaseManager::getInstance();
        data.openDataBaseWithFullPath(path);
        data.initUserInfo_local();
        data.initLevelInfo();
        data.initAllEquipInfo_local();
        data.initSkillInfo();
        JsonConfig::initParams();
        MultiLanguageUtils::setCurrentLanguageType(MyLanguageType::cn);
        Global& global = Global::In();
        global.initData();
        global.setOffLineMode(true);
        global.preHandelGameCoinfig();
        global.m_gameMode = GameMode::offline;
        global.checkHitAreaConfig();
        PlayerAnimate::initAnimationData();
    }
    ~Hall()
    {
        engine::Director::get().shutDown();
        Global::destroyInstance();
        GameDataBaseManager::releaseInstance();
        GameDbMgrNetVersus::destroyInstance();
        engine::closePreferences();
    }

    void startMatch()
    {
        const auto opponent = [](int ID) {
            auto made = PreLoadAIWithPhysicalEnergy::saveAIId(ID, ID, ID);
            made->initLocalAIData();
            return made;
        };
        Global::In().m_player = opponent(55);
        opponent(56);
        game = GameLayer::create();
        engine::Director::get().replaceScene(createScene(game));
        // To the first serve
        for (int i = 0; i < 240; ++i)
            frame();
    }
    void frame()
    {
        engine::Director::get().turn(1 / 60.0f);
        // A screen waits for its picture; without that the driver would collect unfinished ones.
        int width = 0, height = 0;
        if (driver == Driver::real)
            engine::Director::get().renderer().readPixels(width, height);
    }
    bool isOver() const { return game->getMatch()->isDecided(); }

private:
    const Driver driver;
    TemporaryFolder folder;
    GameLayer* game = nullptr; // the scene's
};

void runningMatch(benchmark::State& state)
{
    Hall hall(Driver::idle);
    hall.startMatch();
    const engine::Renderer& renderer = engine::Director::get().renderer();
    int drawCalls = 0;
    long allocations = 0;
    for (auto _ : state) {
        const long before = allocationsSoFar();
        hall.frame();
        allocations += allocationsSoFar() - before;
        drawCalls = std::max(drawCalls, renderer.drawCalls());
        if (hall.isOver()) {
            state.PauseTiming();
            hall.startMatch();
            state.ResumeTiming();
        }
    }
    state.counters["draw calls at most"] = drawCalls;
    state.counters["allocations a frame"] = double(allocations) / double(state.iterations());
}

// All that the program holds while it plays, the driver's part included.
void matchMemory(benchmark::State& state)
{
    Hall hall(Driver::real);
    hall.startMatch();
    for (auto _ : state)
        hall.frame();
    state.counters["MB"] = residentMegabytes();
}

// How much more there is after each whole match.
void wholeMatches(benchmark::State& state)
{
    Hall hall(Driver::none);
    const auto play = [&] {
        hall.startMatch();
        while (!hall.isOver())
            hall.frame();
    };
    play();
    const double memory = residentMegabytes();
    const long objects = engine::Ref::liveCount();
    for (auto _ : state)
        play();
    const auto matches = double(state.iterations());
    state.counters["objects left a match"] = double(engine::Ref::liveCount() - objects) / matches;
    state.counters["MB more a match"] = (residentMegabytes() - memory) / matches;
}

// The same between two phones: their whole scene but the line, one of the rules' frames a picture.
void runningMatchBetweenPhones(benchmark::State& state)
{
    Hall hall(Driver::idle);
    hall.startMatch(); // for its players
    const auto rules = loadVersusRules();
    const engine::Renderer& renderer = engine::Director::get().renderer();
    std::optional<NetVersusSimulation> match;
    std::optional<AveragePlayer> left, right;
    NetVersusMatch::News news;
    CourtView* view = nullptr;
    NetVersusGameUI* ui = nullptr;
    const auto start = [&] {
        match.emplace(*rules);
        left.emplace(Side::left, 1);
        right.emplace(Side::right, 2);
        engine::Scene* scene = engine::Scene::create();
        view = CourtView::create(Side::left);
        scene->addChild(view);
        ui = NetVersusGameUI::create(Side::left, [](bool) {});
        scene->addChild(ui, 1);
        scene->addChild(GameButtonControllerLayer::create([](const InputCmd_Raw&) {}), 2);
        engine::Director::get().replaceScene(scene);
        news.court = match->getCourt();
    };
    const auto frame = [&] {
        const auto keys = [&](AveragePlayer& player) {
            const auto pressed = player.act(*match);
            return pressed ? FrameKeys{*pressed} : FrameKeys{};
        };
        const FrameKeys leftKeys = keys(*left);
        match->step(leftKeys, keys(*right));
        news.before = std::exchange(news.court, match->getCourt());
        news.events = match->takeEvents();
        view->show(news);
        ui->show(news.court, news.events);
        hall.frame();
    };
    start();
    for (int i = 0; i < 240; ++i)
        frame();
    int drawCalls = 0;
    for (auto _ : state) {
        frame();
        drawCalls = std::max(drawCalls, renderer.drawCalls());
        if (match->isOver()) {
            state.PauseTiming();
            start();
            state.ResumeTiming();
        }
    }
    state.counters["draw calls at most"] = drawCalls;
}

BENCHMARK(runningMatchBetweenPhones)->Unit(benchmark::kMillisecond)->MinTime(3);
BENCHMARK(matchMemory)->Unit(benchmark::kMillisecond)->Iterations(200);
BENCHMARK(runningMatch)->Unit(benchmark::kMillisecond)->MinTime(3);
BENCHMARK(wholeMatches)->Unit(benchmark::kSecond)->Iterations(10);

} // namespace
