#include "Classes/Match/MatchStage.h"

#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/Simulation/MatchSimulation.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Common/Nodes.h"
#include "Classes/Scenes/Common/Screen.h"
#include "Classes/Scenes/PlayGroundMgr.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

#include <cmath>
#include <numbers>

using namespace engine;

namespace {

// Layers of the world
enum { shadows = 0, effects = 2, birdies = 4 };
// Before the figures, behind the shuttle
constexpr int wordsZ = 3;
constexpr int perfectText = 1630, badText = 1631;
// One of the hall, and one over the world
constexpr int flags = 3, netFront = 2;

constexpr float shadowLine = 170;
// What the score and the bars take at the top of the screen.
constexpr float boardHeight = 92;
constexpr Vec2 away{-100, 0};
constexpr float dotsApart = 15;
// The picture's cork points to the right, that of a shuttle at rest downwards.
constexpr float corkDown = 90;

constexpr Color white{255, 255, 255, 255}, sun{255, 246, 0, 255}, inTheDark{175, 175, 175, 255};

} // namespace

bool MatchStage::init(Court where)
{
    court = where;
    createUI();
    createBirdie();
    return true;
}

void MatchStage::createUI()
{
    world = Node::create();
    addChild(world, 1);
    auto* hall = LoadEffect::create(PlayGroundMgr::getInGamePlayGroundCsbName());
    if (!hall)
        return;
    hall->setPosition(court.net(), -120);
    addChild(hall);
    PlayGroundMgr::dress(hall);

    if (Node* seats = findByName(hall, "crowd")) {
        crowd = LoadEffect::createAnimate("BG_Crowds.csb");
        if (crowd) {
            seats->addChild(crowd);
            crowd->playLoop("Quiet_Loop");
        }
    }
    Node* panel = nodeNamed(hall, "bgPanel");
    // The wall grows with a high screen.
    if (Node* wall = findByName(panel, "back")) {
        const float foot = wall->getPositionY() + hall->getPositionY();
        wall->setScale(
            std::max(1.0f, (m_screenSize.height - foot) / wall->getContentSize().height));
    }
    if (getMatchMode().arena().hasFlag)
        hangFlag(panel);
    createNet(panel);
}

// The cup's host country
void MatchStage::hangFlag(Node* panel)
{
    const auto cups = GameDataBaseManager::getInstance().getWorldCupCountryData();
    const int level = UserDefaultNetDataCenter::getDataForKey("curWorldCupCURLEVEL").asInt();
    if (level < 0 || level >= int(cups.size()))
        return;
    const Size size = panel->getContentSize();
    Sprite* flag =
        Sprite::create("WorldCup/banner/" + cups[std::size_t(level)].CountryName + ".png");
    flag->setName("flag");
    // Between the score and the crowd
    flag->setPosition(size.width / 2, size.height - 242);
    flag->setScale(1.15f, 1);
    flag->setColor(inTheDark);
    panel->addChild(flag, flags);

    Sprite* bunting = Sprite::create("GameBg/Epic Center FirstPlan.png");
    bunting->setAnchorPoint({0.5f, 1});
    bunting->setPosition(size.width / 2, size.height);
    panel->addChild(bunting, flags);
}

void MatchStage::createNet(Node* panel)
{
    const float middle = panel->getContentSize().width / 2;
    const auto place = [](Node* parent, const char* picture, Vec2 at, int z = 0) {
        Sprite* sprite = Sprite::create(picture);
        sprite->setPosition(at);
        parent->addChild(sprite, z);
    };
    place(panel, "GameUI/Net_Shadow.png", {middle + 3, 300});
    place(panel, "GameUI/Net_Back.png", {middle - 11, 423});
    place(panel, "GameUI/Net_MiddleNet.png", {middle, 421});
    // This post stands before the players.
    place(this, "GameUI/Net_Front.png", panel->convertToWorldSpace({middle + 10, 335}), netFront);
}

void MatchStage::createBirdie()
{
    birdieShadow = Sprite::create("Shadow.png");
    birdieShadow->setScale(0);
    world->addChild(birdieShadow, shadows);

    for (Sprite*& arrow : overhead) {
        arrow = Sprite::create("GameUI/Tail.png");
        arrow->setVisible(false);
        arrow->setColor(sun);
        arrow->setScale(1.3f);
        world->addChild(arrow, birdies);
    }

    streak = MotionStreak::create(0.2f, 10, 20, white, "fire.png");
    streak->setVisible(false);
    world->addChild(streak, birdies);
    for (Sprite** made : {&birdie, &decoys[0], &decoys[1]}) {
        *made = Sprite::create("Birdie.png");
        (*made)->setPosition(away);
        world->addChild(*made, birdies);
    }
    birdie->setName("birdie");
}

void MatchStage::addFigure(StandSide side, CharacterData& who)
{
    (side == StandSide::left ? left : right).emplace(world, side, who);
}

MatchFigure* MatchStage::getFigure(StandSide side)
{
    auto& figure = side == StandSide::left ? left : right;
    return figure ? &*figure : nullptr;
}

void MatchStage::placeBirdie(Sprite* shown, const TracePoint& point) const
{
    shown->setPosition(point.x, point.y);
    shown->setRotation(point.angle + corkDown);
}

void MatchStage::follow(const MatchSimulation& match)
{
    for (const StandSide side : {StandSide::left, StandSide::right})
        if (MatchFigure* figure = getFigure(side))
            figure->follow(match.getControl(side)->getPosition());

    for (int i = 0; i < 2; ++i)
        if (const TracePoint* point = match.getDecoy(i))
            placeBirdie(decoys[i], *point);
    followBirdie(match.getBirdie(), match.isBirdieShown());
}

void MatchStage::followBirdie(const TracePoint& point, bool shown)
{
    placeBirdie(birdie, point);
    birdie->setVisible(shown);
    streak->setPosition(birdie->getPosition());
    setShadow(point);
    showOverhead();
}

void MatchStage::setMirrored(bool mirrored)
{
    isMirrored = mirrored;
    world->setScaleX(mirrored ? -1 : 1);
    world->setPositionX(mirrored ? court.width : 0);
    for (auto* figure : {&left, &right})
        if (*figure)
            (*figure)->setMirrored(mirrored);
}

// A high shuttle leaves the screen, or passes behind the score: an arrow shows where it is. Decoys
// have theirs, or it would tell which one is real.
void MatchStage::showOverhead()
{
    const float top = m_screenSize.height - boardHeight;
    const Sprite* const shuttles[] = {birdie, decoys[0], decoys[1]};
    for (int i = 0; i < 3; ++i) {
        const Vec2 place = shuttles[i]->getPosition();
        overhead[i]->setVisible(shuttles[i]->isVisible() && place.y > top);
        overhead[i]->setPosition(place.x, top - 20);
        overhead[i]->setOpacity(shuttles[i]->getOpacity());
    }
}

void MatchStage::setShadow(const TracePoint& point)
{
    const float height = std::max(point.y, 0.0f);
    birdieShadow->setVisible(birdie->isVisible());
    birdieShadow->setPosition(point.x, shadowLine);
    birdieShadow->setScale(0.6f * height / 1000);
    birdieShadow->setOpacity(int(127.5f + 127.5f * height / 700));
}

void MatchStage::struck(const Stroke& stroke)
{
    streak->reset();
    streak->setPosition(stroke.place);
    streak->setVisible(true);
    streak->setColor(stroke.quality == HitQuality::perfect ? sun : white);
    if (auto* flash = LoadEffect::createEffect("VFX_Hits.csb")) {
        flash->setPosition(stroke.place);
        world->addChild(flash, effects);
        flash->playThenDelete(stroke.effect);
    }
    if (stroke.act == ActType::smash)
        jolt(stroke.quality == HitQuality::perfect ? 0.05f : 0.03f);
}

void MatchStage::showQuality(const Stroke& stroke, bool badCounts)
{
    const bool bad = isBad(stroke.quality);
    if (bad ? !badCounts : stroke.quality != HitQuality::perfect)
        return;
    const float size = bad ? 28 : stroke.isThreat ? 42 : 34;
    auto* words = Text::create(getStringWithId(bad ? badText : perfectText), getFont(), size);
    words->setTextColor(bad ? Color{255, 255, 255, 255} : sun);
    words->enableOutline({10, 26, 60, 255}, 2);
    // Behind whoever struck, below the ribbon that tells the point, and gone before the shuttle
    // comes back, which flies in front of it. Whoever smashes is in the air, as high as the words.
    constexpr float half = 80, rise = 30, overHead = 215;
    const float behind = stroke.act == ActType::smash ? 130 : 60;
    words->setName("qualityText"); // for scripts
    words->setScale(0.5f);
    words->runAction(easeBackOut(scaleTo(0.15f, 1)));
    words->runAction(sequence({delay(0.5f), fadeOut(0.2f)}));
    Node* upright = Node::create();
    upright->setScaleX(isMirrored ? -1 : 1);
    upright->setPosition(std::clamp(stroke.place.x - float(sign(stroke.side)) * behind, half,
                                    m_screenSize.width - half),
                         Court::ground + overHead);
    if (bad) { // a good stroke's words shine by themselves
        auto* ribbon = ImageView::create();
        ribbon->loadTexture("GameUI/Ribbon-Night.png");
        ribbon->setForcedSize(true);
        ribbon->setContentSize({words->getContentSize().width + 70, 46});
        ribbon->runAction(sequence({delay(0.5f), fadeOut(0.2f)}));
        upright->addChild(ribbon);
    }
    upright->addChild(words);
    upright->runAction(sequence({moveBy(0.7f, {0, rise}), removeSelf()}));
    world->addChild(upright, wordsZ);
}

// The picture jumps closer and falls back. It stays larger than the screen, so no edge shows.
void MatchStage::jolt(float strength)
{
    constexpr int tag = 1;
    constexpr float length = 0.28f, turns = 5;
    const Vec2 middle{m_screenSize.width / 2, m_screenSize.height / 2};
    stopActionByTag(tag);
    ActionPtr action = tween(length, 1, 0, [this, strength, middle](float left) {
        const float closer = strength * left * left;
        const float shake = 0.4f * std::sin(left * turns * 2 * std::numbers::pi_v<float>);
        setScale(1 + closer);
        setPosition(middle * -closer + Vec2{0, middle.y * closer * shake});
    });
    runAction(action, tag);
}

void MatchStage::landed(const Landing& landing)
{
    streak->setVisible(false);
    if (!landing.effect)
        return;
    if (auto* dust = LoadEffect::createEffect("VFX_FloorImpacts.csb")) {
        dust->setPosition(landing.place.x, Court::ground);
        world->addChild(dust, effects);
        dust->playThenDelete(landing.effect);
    }
}

void MatchStage::decoysFly()
{
    for (Sprite* decoy : decoys) {
        decoy->stopAllActions();
        decoy->runAction(sequence({fadeIn(0), delay(0.1f), fadeOut(1), place(away)}));
    }
}

void MatchStage::holdBirdie(bool held)
{
    if (held && !slowLight) {
        slowLight = LoadEffect::createEffect("VFX_Birdie_ExtraSlow.csb");
        if (slowLight) {
            slowLight->playLoop("start");
            world->addChild(slowLight, effects);
        }
    }
    if (!slowLight)
        return;
    slowLight->setPosition(birdie->getPosition());
    slowLight->setRotation(birdie->getRotation());
    slowLight->setVisible(held);
}

void MatchStage::quietCrowd()
{
    if (crowd)
        crowd->playThenLoop("Transition4", "Quiet_Loop");
}

void MatchStage::showCrowds(bool cheer, bool matchEnd, bool force)
{
    if (!crowd || (!force && crowd->getCurAnimation() != "Quiet_Loop"))
        return;
    crowd->play(cheer ? "Transition1" : "Transition3");
    const char* loop = cheer ? "Cheers_Loop" : "Boo_Loop";
    if (matchEnd) {
        crowd->pushFrames(loop, true);
        return;
    }
    crowd->pushFrames(loop, false);
    crowd->pushFrames(cheer ? "Transition2" : "Transition4", false);
    crowd->pushFrames("Quiet_Loop", true);
}

void MatchStage::drawTrace(const Trace& trace)
{
    if (trace.size() <= drawnPoints)
        return;
    if (!helpLine) {
        helpLine = DrawNode::create();
        world->addChild(helpLine, effects);
    }
    if (drawnPoints == 0)
        lastDot = {trace.front().x, trace.front().y};
    for (; drawnPoints < trace.size() && !trace[drawnPoints].landed; ++drawnPoints) {
        const Vec2 to{trace[drawnPoints].x, trace[drawnPoints].y};
        for (float way = (to - lastDot).length(); way >= dotsApart; way = (to - lastDot).length()) {
            lastDot += (to - lastDot) * (dotsApart / way);
            helpLine->dot(lastDot, 3, {255, 255, 255, 128});
        }
    }
}

void MatchStage::clearTrace()
{
    drawnPoints = 0;
    if (helpLine)
        helpLine->clear();
}
