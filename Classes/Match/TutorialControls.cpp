#include "Classes/Match/TutorialControls.h"

#include "Classes/Core/JsonConfig.h"
#include "Classes/Match/Simulation/MatchSimulation.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float tireless = 999999;
// From the middle of the player to that of the mark
constexpr float reached = 110;
constexpr float remindAfter = 5;
constexpr int untilServe = 60;
// The shuttle waits below the board with the lesson's words.
constexpr float highest = 500;
// Of his feet when he smashes
constexpr float jumpHeight = 295;

// Where the opponent stands, from the net.
float farFromNet()
{
    return float(JsonConfig::m_tutorialConfig[2]);
}
float closeToNet()
{
    return float(JsonConfig::m_tutorialConfig[3]);
}

float distanceFromNet(const MatchSimulation& match)
{
    return std::abs(match.getBirdie().x - match.court.net());
}

} // namespace

std::unique_ptr<PlayerControl> makeTutorialControl(StandSide side, const Participant& data,
                                                   MatchSimulation& match, TutorialScript& script)
{
    if (side == StandSide::left)
        return std::make_unique<TutorialPlayerControl>(data, match, script);
    return std::make_unique<TutorialAIControl>(data, match, script);
}

// The player

TutorialPlayerControl::TutorialPlayerControl(const Participant& data, MatchSimulation& match,
                                             TutorialScript& script)
    : PlayerControl(StandSide::left, data, match), script(script)
{
    setEndurance(tireless);
}

bool TutorialPlayerControl::setAction(const ActControl& act)
{
    const int step = script.getStep();
    const bool moves = act.act == ActType::moveLeft || act.act == ActType::moveRight;
    if (step == TutorialScript::runForward || step == TutorialScript::runBack) {
        const bool rests = act.act == ActType::stop;
        script.enableTutorialTimeLimit(rests, rests ? remindAfter : 0);
    }
    if (moves && (step == TutorialScript::shortStroke || step == TutorialScript::longStroke))
        return false;
    const bool accepted = PlayerControl::setAction(act);
    if (accepted && act.category == 1)
        script.endHitPause();
    return accepted;
}

void TutorialPlayerControl::update()
{
    PlayerControl::update();
    checkHasFinishStep(script.getStep());
    // Also after a swing that came too early.
    if (match.isPaused() && !isBusy()) {
        script.showHitPause();
        stepUnderBirdie();
    }
}

// However the serve flew, the stroke must reach it.
void TutorialPlayerControl::stepUnderBirdie()
{
    constexpr float step = 5, margin = 20;
    const TracePoint birdie = match.getBirdie();
    const bool smashes = script.getStep() >= TutorialScript::smash;
    const float x = getPosition().x;
    const float wanted = match.getMoveTarget(*this, {birdie.x, birdie.y},
                                             smashes ? HitAreaHeight::smash : HitAreaHeight::high,
                                             HitQuality::good, margin);
    setPosition(x + std::clamp(wanted - x, -step, step), getPosition().y);
}

void TutorialPlayerControl::checkHasFinishStep(int step)
{
    if (step != TutorialScript::runForward && step != TutorialScript::runBack)
        return;
    const std::optional<float> target = script.getTargetX();
    if (target && std::abs(getPosition().x - *target) < reached)
        script.nextStep();
}

void TutorialPlayerControl::startNewRound(StandSide)
{
    home = match.court.net() - (script.getStep() == TutorialScript::longStroke ? 450.0f : 250.0f);
    crowd = false;
    strokesThisRally = 0;
}

// He walks there before the serve.
float TutorialPlayerControl::getHome() const
{
    return home.value_or(getPosition().x);
}

void TutorialPlayerControl::afterHit(PlayerControl& hitter, float landingX)
{
    PlayerControl::afterHit(hitter, landingX);
    if (&hitter == this)
        script.endHitPause();
}

bool TutorialPlayerControl::getShouldPauseBirdie()
{
    const int step = script.getStep();
    const TracePoint birdie = match.getBirdie();
    if (step == TutorialScript::shortStroke || step == TutorialScript::longStroke) {
        const engine::Rect reach = getHitRect(HitAreaHeight::high, HitQuality::good);
        return birdie.x <= reach.maxX() - 30 && birdie.y <= reach.maxY() - 30;
    }
    if (step != TutorialScript::smash && step != TutorialScript::rally)
        return false;
    // From where a jump meets it, whether he stands or has jumped too early.
    const engine::Rect reach = rectTransform(
        getHitRectConfig(HitAreaHeight::smash, HitQuality::good), {getPosition().x, jumpHeight});
    return birdie.x <= reach.maxX() - 10 && birdie.y >= reach.minY() + 5 &&
           birdie.y <= std::min(reach.maxY() - 5, highest);
}

void TutorialPlayerControl::normalHitActPreHanle(ActType act)
{
    const float past = act == ActType::hitLong ? 510 : 80;
    normalHitAct(act, distanceFromNet(match) + past);
}

void TutorialPlayerControl::smashAct()
{
    match.hitBirdie(*this, distanceFromNet(match) + 250, ActType::smash, HitAreaHeight::smash,
                    HitQuality::good);
    crowd = true;
    ++statistics.smashes;
}

// The opponent

TutorialAIControl::TutorialAIControl(const Participant& data, MatchSimulation& match,
                                     TutorialScript& script)
    : AIControl(StandSide::right, data, match), script(script)
{
    setEndurance(tireless);
}

void TutorialAIControl::startNewRound(StandSide server)
{
    const float net = match.court.net();
    const int step = script.getStep();
    if (server == side) {
        home.reset();
        if (step == TutorialScript::shortStroke)
            // Nobody has seen him yet.
            setPosition(*(home = net + farFromNet()), getPosition().y);
        else if (step == TutorialScript::longStroke)
            home = net + closeToNet();
        else if (step == TutorialScript::smash)
            home = net + 300;
        if (step == TutorialScript::rally)
            setMoveTarget(net + 300, [this] { AIMoveThanServe(); });
        else
            match.frameActs.pushFrameAct(
                this, untilServe, [this] { serve(); }, "AIServe");
    }
    servePending = true;
    crowd = false;
    strokesThisRally = 0;
}

float TutorialAIControl::getHome() const
{
    return home.value_or(getPosition().x);
}

void TutorialAIControl::afterHit(PlayerControl& hitter, float landingX)
{
    PlayerControl::afterHit(hitter, landingX);
}

void TutorialAIControl::caculateHitAct(int)
{
    height = HitAreaHeight::low;
    quality = match.getRallyState() == RallyState::waiting ? HitQuality::good
              : getPosition().x < match.court.net() + 300  ? HitQuality::badFront
                                                           : HitQuality::badBack;
}

// Only the serve meets the shuttle.
void TutorialAIControl::normalHitActPreHanle(ActType act)
{
    if (match.getRallyState() != RallyState::waiting)
        return;
    const float player = match.getControl(StandSide::left)->getPosition().x;
    const float past = script.getStep() >= TutorialScript::smash ? 350 : match.court.net() - player;
    PlayerControl::normalHitAct(act, distanceFromNet(match) + past);
}

void TutorialAIControl::AIHitLogicStart()
{
    home.reset();
    const float net = match.court.net();
    const auto runAnd = [this](float x, std::optional<ActType> act) {
        setMoveTarget(x, [this, act] {
            if (act)
                pushNextAction(*act);
            script.nextStep();
        });
    };
    switch (script.getStep()) {
    case TutorialScript::shortStroke:
        runAnd(net + closeToNet() + 120, ActType::hitShort);
        break;
    case TutorialScript::longStroke:
        runAnd(net + farFromNet() - 130, ActType::hitShort);
        break;
    case TutorialScript::smash:
        runAnd(net + farFromNet(), {});
        break;
    case TutorialScript::rally:
        runAnd(net + farFromNet(), ActType::matchLost);
        break;
    default:
        break;
    }
}
