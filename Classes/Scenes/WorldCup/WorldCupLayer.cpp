#include "Classes/Scenes/WorldCup/WorldCupLayer.h"

#include "Classes/Career/WorldCupCareer.h"
#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/GlobalTools.h"
#include "Classes/Core/KeyBackControl.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/Common/PopUpLayer.h"
#include "Classes/Scenes/MainMenu/MainLayer5.h"
#include "Classes/Scenes/NewDay.h"
#include "engine/scene/Director.h"
#include "engine/ui/Scrolling.h"

#include <algorithm>
#include <iterator>
#include <utility>

using namespace engine;
using Rules = WorldCupRules;

namespace {

constexpr const char* sceneFile = "WorldCupLayer.csb";
constexpr const char *hall = "Background-Arena-3.png", *arena = "Background-WorldCup_0.png";
constexpr int howItWorks = 23, popUpZ = 99;
constexpr int chooseText = 509, entriesText = 496, nextText = 526, regionText = 497;
constexpr int explainSize = 30, countSize = 24;
constexpr int blockerZ = 10;
constexpr float fade = 0.5f;

// A screen's panel, its way in, and what lies behind it.
struct Screen {
    WorldCupLayer::CURTYPE type;
    const char *panel, *animation, *background;
    bool back, explanation, count;
};
constexpr Screen screens[] = {
    {WorldCupLayer::regions, "SelectDifficulty", "regions", hall, true, true, true},
    {WorldCupLayer::rewards, "rewardbg", "rewards", arena, true, false, false},
    {WorldCupLayer::levels, "Select_Level", "map", nullptr, true, true, true},
    {WorldCupLayer::round, "battle_Panle", "round", arena, true, true, false},
    {WorldCupLayer::exchange, "exchange_Panle", nullptr, hall, true, true, false},
    {WorldCupLayer::cupOver, "clear_Panle", "cupOver", arena, false, true, false},
    {WorldCupLayer::teams, "Select_Team", nullptr, hall, true, false, false},
    {WorldCupLayer::congratulation, "Congratulate_Panle", nullptr, hall, false, false, false},
    {WorldCupLayer::nothing, nullptr, nullptr, hall, true, false, false},
};

const Screen& screenOf(WorldCupLayer::CURTYPE type)
{
    for (const Screen& screen : screens)
        if (screen.type == type)
            return screen;
    return screens[std::size(screens) - 1];
}

} // namespace

bool WorldCupLayer::init()
{
    if (!Layer::init())
        return false;
    initRootNode(sceneFile, true);
    timeline = Timeline::create(sceneFile);
    getRootNode()->runAction(timeline);
    timeline->setFrameEventCallback(
        [](const std::string&) { SoundControl::sharedCenter().myPlayEffect("stamp2"); });
    addKeyboardEventListener();
    initLayer();
    showLayer(nothing);
    open();
    NewDay::whenBegun(this, [this] {
        if (shown != levels) // the map counts cups there
            countEntries();
    });
    return true;
}

WorldCupLayer::~WorldCupLayer()
{
    // The map's buttons know it.
    map.reset();
}

void WorldCupLayer::initLayer()
{
    onTap("Back_btn", [this] { backButtonClicked(); });
    onTap("Close_btn", [this] { backButtonClicked(); });
    onTap("Play_btn", [this] { PlayBtnClicked(); });
    onTap("info_btn_0", [this] { showinfo(); });
    onTap("Coolect_btn", [this] { collectClicked(); });
    onTap("continue_btn", [this] { backButtonClicked(); });
    onTap("share_btn1", [this] { ShareClicked(1); });
    onTap("share_btn2", [this] { ShareClicked(2); });
    onTap("enter_btn", [this] { SelectTeamBtnClicked(); });
    onTap("l_btn", [this] { moveBannarBtnClicked(-1); });
    onTap("r_btn", [this] { moveBannarBtnClicked(1); });
    onTap("unlock_btn", [this] { CutShowClicked(); });
    map.emplace(nodeNamed<ScrollView>(getRootNode(), "mapView"),
                [this](int cup) { selectLevelBtnClicked(cup); });
}

void WorldCupLayer::open()
{
    const bool isFirstTime = WorldCupCareer::getProgress().isFirstTime;
    WorldCupCareer::open(whileAlive(this, [isFirstTime](WorldCupLayer& layer, bool success) {
        if (!success)
            return;
        layer.initSelectTeam();
        layer.showStage();
        if (isFirstTime)
            layer.addChild(PopUpLayer::create(howItWorks), popUpZ);
    }));
}

void WorldCupLayer::showStage()
{
    switch (WorldCupCareer::getStage()) {
    case WorldCupCareer::Stage::regions:
        showLayer(WorldCupCareer::getProgress().congratulate ? congratulation : regions);
        break;
    case WorldCupCareer::Stage::levels:
        showLayer(levels);
        break;
    case WorldCupCareer::Stage::round:
        showLayer(round);
        break;
    case WorldCupCareer::Stage::cupOver:
        showLayer(cupOver);
        break;
    }
}

void WorldCupLayer::showLayer(CURTYPE type)
{
    const Screen& screen = screenOf(type);
    shown = type;
    waiting = false;
    if (figure)
        figure->removeFromParent();
    figure = nullptr;
    if (std::exchange(celebrates, false))
        SoundControl::sharedCenter().myStopBackMusic();
    if (const Ptr<Node> paper = confetti.get())
        paper->removeFromParent();
    SoundControl::sharedCenter().myPlayBackgroundMusic("MainMusic" +
                                                       std::to_string(SoundControl::getTrack()));
    for (const Screen& each : screens)
        if (each.panel) {
            Node* panel = nodeNamed(getRootNode(), each.panel);
            panel->setVisible(&each == &screen);
            panel->setLocalZOrder(&each == &screen ? 2 : 1);
        }
    showBackground(screen.background);
    const struct {
        const char* bar;
        bool visible;
    } bars[] = {
        {"Back_btn", screen.back}, {"Image_bg", screen.explanation}, {"black_bg", screen.count}};
    for (const auto& [bar, visible] : bars) {
        nodeNamed(getRootNode(), bar)->setVisible(visible);
        nodeNamed(getRootNode(), bar)->setLocalZOrder(3);
    }
    // On the map it stands below the ranking.
    Node* counter = nodeNamed(getRootNode(), "black_bg");
    const float width = getRootNode()->getContentSize().width,
                own = counter->getContentSize().width;
    counter->setPositionX(type == levels ? width - own : (width - own) / 2);
    explain(getStringWithId(chooseText));
    countEntries();
    playanimation(type);

    switch (type) {
    case regions:
        initSelectDifflculty();
        break;
    case levels:
        dressFor(WorldCupCareer::getProgress().team);
        explain(getStringWithId(regionText + WorldCupCareer::getProgress().region));
        initLevelLayer();
        break;
    case round:
        explain(getStringWithId(nextText));
        initReadyPanle();
        break;
    case exchange:
        initExchangeLayer();
        break;
    case cupOver:
        initClearLayer();
        break;
    case teams:
        setcurTeam(WorldCupCareer::getProgress().team);
        break;
    case congratulation:
        initCongratulate();
        break;
    default:
        break;
    }
}

// Each region plays in its own light.
void WorldCupLayer::showBackground(const char* picture)
{
    constexpr Color lights[] = {
        {112, 190, 255}, {92, 226, 178}, {255, 134, 122}, {186, 140, 255}, {255, 255, 255}};
    auto* background = nodeNamed<ImageView>(getRootNode(), "WorldCupbg");
    background->setVisible(picture);
    if (!picture)
        return;
    const int playing = WorldCupCareer::getProgress().region;
    const int region = picture == hall ? Rules::regionCount : playing < 0 ? chosenRegion : playing;
    background->loadTexture(picture);
    background->setColor(lights[std::clamp(region, 0, Rules::regionCount)]);
}

void WorldCupLayer::playanimation(CURTYPE type)
{
    const char* animation = screenOf(type).animation;
    // What the player only reads he may close at once.
    setBlocked(animation && type != round && type != rewards);
    if (!animation)
        return;
    timeline->setLastFrameCallback([this] { setBlocked(false); });
    timeline->play(animation, false);
}

void WorldCupLayer::setBlocked(bool blocked)
{
    nodeNamed(getRootNode(), "disable_Panle_")->setLocalZOrder(blocked ? blockerZ : 0);
}

void WorldCupLayer::explain(const std::string& words)
{
    localizeText(nodeNamed<Text>(getRootNode(), "Explain_label"), words, explainSize);
}

void WorldCupLayer::count(const std::string& words)
{
    localizeText(nodeNamed<Text>(getRootNode(), "count_label"), words, countSize);
}

void WorldCupLayer::countEntries()
{
    count(getStringWithId(entriesText) + " " +
          std::to_string(WorldCupCareer::getProgress().entries));
}

// Pop-ups come first. Where there is no way back, the key does nothing.
void WorldCupLayer::keyBackCallBack()
{
    KeyBackControl* keys = Global::In().m_keyBackControl.get();
    if (keys && keys->count() > 0)
        keys->keyBackCalled();
    else if (shown != cupOver)
        backButtonClicked();
}

void WorldCupLayer::backButtonClicked()
{
    // A match that was asked for would begin in the menu.
    if (waiting)
        return;
    const bool isPlaying = WorldCupCareer::getProgress().region >= 0;
    switch (shown) {
    case rewards:
        chosenRegion = -1;
        showLayer(isPlaying ? levels : regions);
        break;
    case round:
        showLayer(levels);
        break;
    case teams:
        chosenRegion = -1;
        showLayer(regions);
        break;
    case congratulation:
        waiting = true;
        WorldCupCareer::endCongratulation(
            whileAlive(this, [](WorldCupLayer& layer, bool) { layer.showLayer(regions); }));
        break;
    default:
        leave();
    }
}

void WorldCupLayer::leave()
{
    if (const auto& player = Global::In().m_player)
        player->clearWorldCupDress();
    MainLayer5::open(MainLayer5::gameLobby, fade);
}

void WorldCupLayer::standAt(const char* place)
{
    const auto& player = Global::In().m_player;
    if (figure)
        figure->removeFromParent();
    figure = nullptr;
    if (!player)
        return;
    figure = PlayerAnimate::create();
    figure->addShadow();
    nodeNamed(getRootNode(), place)->addChild(figure);
    dressFor(WorldCupCareer::getProgress().team);
    player->setAnimate(figure->getSkeleton());
    figure->displayAnimation(GameAnimationType::idle, true);
}

void WorldCupLayer::dressFor(int team)
{
    const auto nations = WorldCupCareer::getNations();
    const auto& player = Global::In().m_player;
    if (player && team >= 0 && team < int(nations.size()))
        player->setWorldCupDress(nations[std::size_t(team)].ID);
}
