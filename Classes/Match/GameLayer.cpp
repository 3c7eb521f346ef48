#include "Classes/Match/GameLayer.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/GameConfig.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/JsonConfig.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Goals/TaskCenter.h"
#include "Classes/Goals/TaskCommonUtils.h"
#include "Classes/Match/GameUI.h"
#include "Classes/Match/MatchEnd.h"
#include "Classes/Match/MatchModes.h"
#include "Classes/Match/MatchStage.h"
#include "Classes/Match/MatchStart.h"
#include "Classes/Match/Robot.h"
#include "Classes/Match/TryAgainLayer.h"
#include "Classes/Platform/ADSdk.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/Tutorial/TutorialSystem.h"
#include "engine/files/Preferences.h"
#include "engine/scene/Actions.h"

#include <cmath>

using namespace engine;

namespace {

constexpr float robotAhead = 330;
// Where the shuttle leaves the machine is the match's business; where it stands is ours.
constexpr int outfitOfHalloween = 18;
constexpr int helpLineRankLevel = 3;
constexpr float markLine = 182;
// Over everything that the match showed
constexpr int endZ = 60, offerZ = 99;
constexpr float boosterSeconds = 2;

} // namespace

GameLayer::GameLayer() : startTime(Global::getTimeNowSecondsSince1970_COMMON()) {}

GameLayer::~GameLayer() = default;

bool GameLayer::init()
{
    if (!BaseLayer::init())
        return false;
    const MatchSetup setup = getMatchSetup(getMatchMode().format());
    const Global& global = Global::In();

    stage = MatchStage::create(setup.court);
    addChild(stage);
    if (global.m_player)
        stage->addFigure(StandSide::left, *global.m_player);
    if (!setup.isTraining && global.m_opponent)
        stage->addFigure(StandSide::right, *global.m_opponent);

    assets = loadMatchAssets();
    MatchSimulation::ControlMaker maker;
    if (setup.isScripted)
        maker = [](StandSide side, const Participant& data, MatchSimulation& match) {
            return makeTutorialControl(side, data, match, TutorialSystem::In());
        };
    match = std::make_unique<MatchSimulation>(setup, *assets, static_cast<MatchListener&>(*this),
                                              maker);
    if (setup.isTraining)
        createRobot();
    stage->follow(*match);

    ui = GameUI::create(this);
    addChild(ui, 2);
    ui->bindPlayerState();
    ui->tutorialHandler();
    answer(addition, *this);
    if (setup.isScripted) {
        TutorialSystem::In().setGameLayer(this);
        // Each lesson brings what it needs.
        ui->setAllUIDisplay(false);
        ui->hideTutorialModeNode();
        stage->getFigure(StandSide::right)->setVisible(false);
        helpLine = true;
        return true;
    }
    const bool offersHelp = setup.isRanked && setup.rankLevel <= helpLineRankLevel;
    if (offersHelp)
        setHelpLineMode(preferences().getBool("isHelpLineModeOn", true));
    else
        ui->hideTutorialModeNode();
    return true;
}

void GameLayer::createRobot()
{
    robot = Robot::create([this] { match->serveBall(robot->getPosition(), false); });
    if (!robot)
        return;
    robot->setPosition(match->court.net() + robotAhead, Court::ground);
    stage->getWorld()->addChild(robot, 3);
}

// Before the first serve

void GameLayer::later(float seconds, std::function<void()> act)
{
    runAction(sequence({delay(seconds), call(std::move(act))}));
}

void GameLayer::onEnterTransitionDidFinish()
{
    BaseLayer::onEnterTransitionDidFinish();
    // The first stroke must not wait for its effects.
    effects = Pictures::get().find("VFX/IMAGES/ATLAS/VFX_Atlas.png");
    constexpr float ready = 0.2f;
    // By then the screens that led here are gone, and need their pictures no more.
    later(ready, [] { Pictures::get().removeUnused(); });
    if (match->isTraining()) {
        later(ready + 1, [this] { robotShoots(); });
        later(ready + 1.5f, [this] { startGame(); });
        return;
    }
    if (match->getSetup().isScripted) {
        later(ready, [] { TutorialSystem::In().nextStep(); });
        return;
    }
    later(ready, [this] {
        played("startver1");
        match->restartRoundTake();
        later(1.5f, [this] { startGame(); });
    });
}

void GameLayer::startGame()
{
    match->startGame();
    ui->gameStart();
    scheduleUpdate();
}

// The scripted first match

void GameLayer::showTarget(const char* file, int beforeNet)
{
    hideTarget();
    target = LoadEffect::create(file);
    if (target) {
        target->setPosition(match->court.net() - float(beforeNet), markLine);
        target->playLoop("loop");
        stage->getWorld()->addChild(target, 2);
    }
    match->setLanded();
}

void GameLayer::startMoveRTutorial()
{
    showTarget("TutorialANM/ANM_Move_TargetAreaF.csb", JsonConfig::m_tutorialConfig[0]);
    startGame();
}

void GameLayer::startMoveLTutorial()
{
    showTarget("TutorialANM/ANM_Move_TargetAreaB.csb", JsonConfig::m_tutorialConfig[1]);
}

void GameLayer::hideTarget()
{
    if (target)
        target->removeFromParent();
    target = nullptr;
}

std::optional<float> GameLayer::getTargetX() const
{
    return target ? std::optional(target->getPositionX()) : std::nullopt;
}

void GameLayer::startHitTutorial()
{
    stage->getFigure(StandSide::right)->setVisible(true);
    match->roundStartInit(StandSide::right);
}

void GameLayer::startLongHitTutorial()
{
    match->startRoundWithPlayer(StandSide::right);
}

Node* GameLayer::getBirdie() const
{
    return stage->getBirdie();
}

// Every frame

void GameLayer::pushAct(ActType act)
{
    match->commands.pushAct(act, StandSide::left);
}

// The match runs in steps of 1/60 s, however often the phone shows it.
void GameLayer::update(float seconds)
{
    constexpr float stepSeconds = 1 / 60.0f;
    // A phone that was busy for longer doesn't make up for it.
    constexpr int mostSteps = 6;
    // Frames are never quite even: one of about the right length is one step.
    const bool isOneStep = std::abs(seconds - stepSeconds) < 0.1f * stepSeconds;
    pending += isOneStep ? stepSeconds : seconds;
    int steps = static_cast<int>(pending / stepSeconds + 0.01f);
    pending =
        steps > mostSteps ? 0 : std::max(0.0f, pending - static_cast<float>(steps) * stepSeconds);
    for (steps = std::min(steps, mostSteps); steps > 0; --steps)
        step();
}

void GameLayer::step()
{
    match->step();
    stage->follow(*match);
    const PlayerControl* next = match->getNextHitter();
    if (helpLine && next && next->getSide() == StandSide::left &&
        match->getRallyState() == RallyState::flying)
        stage->drawTrace(match->getTracePoint());
    ui->adjustBars();
    ui->helpToServe();
}

void GameLayer::setHelpLineMode(bool on)
{
    helpLine = on;
    if (!on)
        stage->clearTrace();
    ui->setTutorialModeBtnState(on);
    preferences().setBool("isHelpLineModeOn", on);
    preferences().flush();
}

// What the match tells

void GameLayer::figurePlays(StandSide side, GameAnimationType type, bool loop)
{
    if (MatchFigure* figure = stage->getFigure(side))
        figure->play(type, loop);
}

void GameLayer::figureSpeed(StandSide side, float scale)
{
    if (MatchFigure* figure = stage->getFigure(side))
        figure->setSpeed(scale);
}

void GameLayer::figureReaches(StandSide side, Vec2 shuttle)
{
    if (MatchFigure* figure = stage->getFigure(side))
        figure->reachFor(shuttle);
}

void GameLayer::skillTurned(StandSide side, bool on)
{
    if (MatchFigure* figure = stage->getFigure(side))
        figure->turnSkill(on);
    ui->turnSkill(side, on);
}

void GameLayer::exhausted()
{
    ui->warning();
}

void GameLayer::tired()
{
    if (preferences().getBool("tiredTrainShowed"))
        return;
    preferences().setBool("tiredTrainShowed", true);
    ui->showEnduranceTips();
}

void GameLayer::skillReady()
{
    ui->showSkillTips();
}

void GameLayer::played(const char* sound)
{
    SoundControl::sharedCenter().myPlayEffect(sound);
}

void GameLayer::struck(const Stroke& stroke)
{
    lastStroke = stroke;
    stage->clearTrace();
    stage->struck(stroke);
    stage->showQuality(stroke, match->tables.areas.isFull);
    const auto& hitter =
        stroke.side == StandSide::left ? Global::In().m_player : Global::In().m_opponent;
    std::string sound = stroke.sound;
    if (hitter && hitter->worn(EquipType::Skin).getEquipID() == outfitOfHalloween)
        sound += "-halloween";
    played(sound.c_str());
}

void GameLayer::landed(const Landing& landing)
{
    lastLanding = landing;
    stage->clearTrace();
    stage->landed(landing);
    if (landing.isOut)
        ui->outAnimation();
}

void GameLayer::decoysFly()
{
    stage->decoysFly();
}

void GameLayer::birdieHeld(bool held)
{
    // The lessons have a light of their own.
    if (!match->getSetup().isScripted)
        stage->holdBirdie(held);
}

void GameLayer::crowd(bool cheers, bool matchEnds, bool force)
{
    stage->showCrowds(cheers, matchEnds, force);
}

void GameLayer::robotShoots()
{
    if (robot)
        robot->shoot(false);
}

void GameLayer::setStarts(int number)
{
    ui->setsAnimation(number);
}

RallyWin GameLayer::getRallyWin(StandSide winner) const
{
    const MatchScore& score = match->getScore();
    const MatchFormat& format = score.getFormat();
    if (isSetWon(score.getPoints(winner), score.getPoints(otherSide(winner)), format.points))
        return isMatchDecided(score.getSets(StandSide::left), score.getSets(StandSide::right),
                              format.sets)
                   ? RallyWin::match
                   : RallyWin::set;
    return lastStroke.act == ActType::smash && lastStroke.side == winner ? RallyWin::smash
                                                                         : RallyWin::rally;
}

void GameLayer::roundStarts()
{
    for (const StandSide side : {StandSide::left, StandSide::right})
        if (MatchFigure* figure = stage->getFigure(side))
            figure->calmDown();
}

void GameLayer::rallyWon(StandSide winner)
{
    const bool crossed = (lastLanding.place.x - match->court.net()) * sign(lastStroke.side) > 0;
    if (!lastLanding.isOut && !crossed)
        ui->shortAnimation();
    ui->pointAnimation(winner, getRallyWin(winner));
    for (const StandSide side : {StandSide::left, StandSide::right})
        if (MatchFigure* figure = stage->getFigure(side))
            figure->feel(side == winner);
}

void GameLayer::scored(int left, int right, bool out)
{
    ui->setScore(left, right, out);
}

void GameLayer::setOver(int, int)
{
    ui->setSetsScore();
    ui->setDecided(true);
}

void GameLayer::taskCounts(int type)
{
    if (const auto& tasks = Global::In().m_taskCenter)
        tasks->pushTaskUpdateAddQuene(type, 1);
}

void GameLayer::lessonTip(LessonTip tip)
{
    ui->showLessonTip(tip);
}

void GameLayer::lessonSolved()
{
    ui->clearTipsTrain();
    ui->finishMiddleOrQualityHitTutorial();
}

void GameLayer::lessonServes()
{
    ui->tutorialHandler();
}

void GameLayer::guidedStroke()
{
    ui->clearTipsTrain();
}

void GameLayer::flightStuck(const std::string& what)
{
    ADSdk::getInstance().sendEvent("Event_hitBallError", "hitError", what);
}

// The end

void GameLayer::matchDecided(bool leftWon)
{
    later(2, [this, leftWon] {
        if (!leftWon && getMatchMode().offersRetry())
            addTryAgainLayer();
        else
            delayShowGameOver(leftWon, false);
    });
}

void GameLayer::trainingDecided(bool leftWon)
{
    if (leftWon)
        later(2, [this] { delayShowGameOver(true, false); });
}

void GameLayer::retryLastSet()
{
    FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
        129, {{147, std::to_string(match->getRetryCount() + 1)}}, 0);
    ui->setDecided(false);
    stage->quietCrowd();
    match->retryLastSet();
}

void GameLayer::delayShowGameOver(bool, bool quit)
{
    // The last point fell while the pause opened: it counts, and its result follows by itself.
    if (quit && match->isDecided())
        return;
    const PlayerControl::Statistics& player = match->getControl(StandSide::left)->getStatistics();
    const int leftSets = match->getScore().getSets(StandSide::left);
    const int rightSets = match->getScore().getSets(StandSide::right);
    if (quit) {
        stopAllActions();
    } else {
        TaskCommonUtils::updateNormalDailyTaskProgress_summaryOfSingleGame(
            Global::In().m_gameMode, leftSets, rightSets, player.smashes, player.perfectStrokes,
            player.skillUses);
    }
    eventUpload();
    unscheduleUpdate();
    ui->makeRoomForEnd();
    addChild(MatchEnd::create(getResult(quit)), endZ);

    const int total = preferences().getInt("roundsTotal") + 1;
    preferences().setInt("roundsTotal", total);
    ADSdk::getInstance().setLevel(total);
}

MatchResult GameLayer::getResult(bool quit) const
{
    const MatchScore& score = match->getScore();
    const int step = match->getSetup().tutorialStep;
    MatchResult result;
    result.mode = Global::In().m_gameMode;
    result.isPlayOff = Global::In().m_isPlayOff;
    result.guidedStep = step == 1 || step == 2 ? step : 0;
    result.taught = match->getLesson() == Lesson::middleHit ? "middleHitTeached"
                    : match->isQualityHitDone()             ? "qualityHitTeached"
                                                            : nullptr;
    result.leftSets = score.getSets(StandSide::left);
    result.rightSets = score.getSets(StandSide::right);
    result.quit = quit;
    result.allFiveNil = score.isAllFiveNil() && !quit;
    result.skillTipShown = ui->wasSkillTipShown();
    result.player = match->getControl(StandSide::left)->getStatistics();
    return result;
}

void GameLayer::addTryAgainLayer()
{
    auto* offer = TryAgainLayer::create(match->getRetryCount());
    offer->declineCallback = [this] { delayShowGameOver(false, false); };
    offer->retryCallback = [this](bool withBooster) {
        if (withBooster)
            boosterRestartRound();
        else
            retryLastSet();
    };
    addChild(offer, offerZ);
}

void GameLayer::boosterRestartRound()
{
    if (const auto& player = Global::In().m_player) {
        player->setBoosterEnable(true, match->getRetryCount());
        match->getControl(StandSide::left)->recoverLike(player->getParticipant());
    }
    // The free first retry's booster is the weakest, and comes without a drink.
    if (match->getRetryCount() == 0) {
        retryLastSet();
        return;
    }
    roundStarts(); // the lost point is forgotten
    figurePlays(StandSide::left, GameAnimationType::reward, true);
    if (LoadEffect* drink = LoadEffect::create("ANIMATIONS/T/ANM_medicine_2.csb")) {
        drink->setPosition(match->getControl(StandSide::left)->getPosition().x + 20, 390);
        drink->setScale(0.4f);
        drink->playLoop("Reward");
        stage->getWorld()->addChild(drink, offerZ);
        drink->runAction(sequence({delay(boosterSeconds), removeSelf()}));
    }
    later(boosterSeconds, [this] {
        // The match doesn't know that he drank, and believes him ready all the time.
        figurePlays(StandSide::left, GameAnimationType::ready, true);
        retryLastSet();
    });
}

void GameLayer::eventUpload()
{
    const PlayerControl::Statistics& player = match->getControl(StandSide::left)->getStatistics();
    const struct {
        int event, parameter, count;
        const char* key;
    } counts[] = {
        {16, 25, player.skillUses, "useSkillTimes"},
        {17, 26, player.strokes, "totalHitTimes"},
        {18, 27, player.smashes, "smashTimes"},
        {19, 28, player.perfectStrokes, "perfectHitTimes"},
        {20, 29, player.badStrokes, "badHitTimes"},
    };
    const auto add = [](const char* key, int count) {
        preferences().setInt(key, preferences().getInt(key) + count);
    };
    for (const auto& what : counts) {
        FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
            what.event, aboutPlayer({{what.parameter, std::to_string(what.count)}}), 0);
        add(what.key, what.count);
    }
    add("smashWinTimes", player.smashWins);
    add("playTimes", int(Global::getTimeNowSecondsSince1970_COMMON() - startTime));
    add("totalMoveDis", int(player.walked));
}
