#include "Classes/Match/Simulation/AIControl.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Classes/Match/Simulation/MatchSimulation.h"

namespace {

constexpr float frameSeconds = 0.017f;
// How high the feet are when a jumping participant's smash is judged.
constexpr float jumpHeight = 292;
// From the arrival at a shuttle that is held to the stroke.
constexpr float holdStrokeFrames = 10;
// From the order to strike to the shuttle, and from that order to the frame that was planned.
constexpr int strokeFrames = 6, orderFrames = 5;
// He lunges for what is out of reach by so much, and lets go what is farther.
constexpr float lungesFor = 120;

} // namespace

AIControl::AIControl(StandSide side, const Participant& data, MatchSimulation& match)
    : PlayerControl(side, data, match), behaviour(data.behaviour),
      perfectSmashStream(match.random.addEvent(0)), smashStream(match.random.addEvent(0)),
      deepStream(match.random.addEvent(0)), heightStream(match.random.addEvent(0)),
      qualityStream(match.random.addEvent(0)), shortStream(match.random.addEvent(0)),
      moveStream(match.random.addEvent(0))
{
    // Somebody who keeps losing gets an easier time.
    const MatchSetup& setup = match.getSetup();
    if (setup.isRanked && setup.rankLevel >= 4 && setup.rankedLossesInARow >= 3)
        behaviour.badHit = std::min(behaviour.badHit + setup.rankedLossesInARow - 2, 30);
}

// As if on the right

float AIControl::toView(float x) const
{
    return side == StandSide::right ? x : match.court.width - x;
}

float AIControl::net() const
{
    return match.court.net();
}
float AIControl::speedIn() const
{
    return side == StandSide::right ? getSpeedL() : getSpeedR();
}
float AIControl::speedOut() const
{
    return side == StandSide::right ? getSpeedR() : getSpeedL();
}

engine::Rect AIControl::getHitRectConfig(HitAreaHeight height, HitQuality quality) const
{
    return match.tables.areas.computer.at(height, quality);
}

engine::Rect AIControl::reachAt(HitAreaHeight height, HitQuality quality) const
{
    const engine::Rect rect = getHitRectConfig(height, quality);
    return {ownX() - rect.maxX(), rect.y + Court::ground, rect.width, rect.height};
}

void AIControl::pushMove(int direction)
{
    pushNextAction(static_cast<ActType>(side == StandSide::right ? direction : -direction));
}

bool AIControl::draws(int stream, int rate)
{
    return rate > match.random.getRandOfEvent(stream);
}

// Commands

bool AIControl::setAction(const ActControl& act)
{
    if (PlayerControl::setAction(act))
        return true;
    failedActs.push_back(act.act);
    return false;
}

void AIControl::actionOverHandle()
{
    PlayerControl::actionOverHandle();
    for (ActType act : std::exchange(failedActs, {}))
        pushNextAction(act);
    // A jump leaves him running. He stops, and sets off anew when he has somewhere to go.
    pushMove(0);
    moveDirection = 0;
}

// Walking

void AIControl::setMoveTarget(float x, std::function<void()> onArrival)
{
    const float a = toView(getBounds(StandSide::left)), b = toView(getBounds(StandSide::right));
    moveTarget = std::clamp(x, std::min(a, b), std::max(a, b));
    arrivalCallback = std::move(onArrival);
}

void AIControl::autoMove(float x)
{
    setMoveTarget(toView(x));
}

void AIControl::update()
{
    const bool hadSkill = isSkillActive();
    PlayerControl::update();
    // What he meant to reach with the skill, he may not reach without it.
    if (hadSkill && !isSkillActive() && (hitPending || smashPending || holds)) {
        dropPlans();
        strokeUnplanned = true;
    }
    // He thinks when his time to react is over, so that he plans from where he stands by then.
    if (strokeUnplanned && match.getTraceIndex() >= static_cast<int>(reactTime / frameSeconds)) {
        strokeUnplanned = false;
        planStroke();
    }
    walk();
    checkBall();
}

void AIControl::walk()
{
    if (!moveTarget)
        return;
    const float x = ownX(), target = *moveTarget;
    if (x >= target ? x - target < speedIn() : target - x < speedOut()) {
        moveTarget.reset();
        if (moveDirection != 0) {
            moveDirection = 0;
            pushMove(0);
        }
        if (const auto callback = std::exchange(arrivalCallback, {}))
            callback();
        return;
    }
    const int direction = target > x ? 1 : -1;
    if (direction != moveDirection) {
        moveDirection = direction;
        pushMove(direction);
    }
}

void AIControl::checkBall()
{
    if (smashPending && match.getTraceIndex() == smashPlan.actFrame) {
        if (smashPlan.moveFirst)
            pushMove(smashPlan.moveAct);
        pushNextAction(ActType::smash);
        smashPending = false;
        moveTarget.reset();
        return;
    }
    if (!hitPending || match.getTraceIndex() < hitFrame - orderFrames)
        return;
    // He got there too late, or slower than he thought.
    if (hitFrame < lastHitFrame && !findStroke(strokeFrames)) {
        runAfterShuttle();
        return;
    }
    hitPending = false;
    if (!isHopeless())
        pushNextAction(shouldHitShort() ? ActType::hitShort : ActType::hitLong);
}

bool AIControl::isOtherDeep() const
{
    return toView(match.getControl(otherSide(side))->getPosition().x) <= net() - 250;
}

// Short when the other one stands deep, if it notices.
bool AIControl::shouldHitShort()
{
    if (draws(deepStream, behaviour.SmashHitRate))
        return isOtherDeep();
    return draws(shortStream, behaviour.shortHitRate);
}

// Rounds

void AIControl::startNewRound(StandSide server)
{
    PlayerControl::startNewRound(server);
    dropPlans();
    if (server != side)
        return;
    servePending = true;
    match.frameActs.pushFrameAct(
        this, 300,
        [this] {
            if (std::exchange(servePending, false))
                serve();
        },
        "insureAIServeOnce");
    RandomCenter& random = match.random;
    const bool near = random.getRandOfEvent(0, true) > 69;
    setMoveTarget(net() + (near ? 250 : 300 + 150 * random.getRandO_1(0)),
                  [this] { AIMoveThanServe(); });
}

void AIControl::AIMoveThanServe()
{
    if (std::exchange(servePending, false))
        match.frameActs.pushFrameAct(
            this, 60, [this] { serve(); }, "AIServe");
}

void AIControl::serve()
{
    pushNextAction(ActType::hitLong);
}

void AIControl::afterSocred(StandSide scorer)
{
    PlayerControl::afterSocred(scorer);
    // The middle of where he may stand for the next serve.
    if (std::abs(ownX() - (net() + 340)) > 80)
        setMoveTarget(net() + 340);
}

// The other one's stroke

void AIControl::afterHit(PlayerControl& hitter, float landingX)
{
    PlayerControl::afterHit(hitter, landingX);
    if (hitter.getSide() == side)
        return;
    dropPlans();
    setReactTime(hitter.getAct(), hitter.getHeight());
    setMoveTarget(getMoveDis(getMoveStrategy()));
    giveUp = toView(landingX) > match.court.width - match.court.margin() &&
             match.random.getRandOfEvent(0, true) < 50;
}

void AIControl::setReactTime(ActType act, HitAreaHeight hitHeight)
{
    const int rank = match.getSetup().rankLevel;
    reactTime = 0;
    if (uses(SkillType::endurance))
        return;
    // Fresh in a rally, and longer so against better players.
    if (strokesThisRally <= (rank >= 1 && rank <= 4 ? rank : 5))
        return;
    const auto between = [&](float least, float most) {
        return least + match.drawUniform() * (most - least);
    };
    if (act == ActType::smash)
        reactTime = between(behaviour.smashReactmin, behaviour.smashReactmax);
    else if (hitHeight == HitAreaHeight::middle)
        reactTime = between(behaviour.middleBallReactMin, behaviour.middleBallReactMax);
    else
        reactTime = 0.2f + between(behaviour.reactMin, behaviour.reactMax);
    if (uses(SkillType::agility))
        reactTime /= 2;
    reactTime = std::max(0.0f, reactTime - 0.1f * match.getSetup().opponentBoost);
}

int AIControl::getMoveStrategy()
{
    const int drawn = match.random.getRandOfEvent(moveStream);
    if (behaviour.hitMoveMin >= drawn)
        return 0;
    if (behaviour.hitMoveMax >= drawn)
        return 1;
    return match.random.getRandOfEvent(0) > 14 ? 3 : 2;
}

float AIControl::getMoveDis(int strategy)
{
    const auto u = [&] { return match.random.getRandO_1(0); };
    switch (strategy) {
    case 1:
        return net() + 250 + 100 * u();
    case 2:
        return net() + 80 + 100 * u();
    case 3:
        return net() + 450 + 80 * u();
    default:
        return ownX();
    }
}

void AIControl::dropPlans()
{
    strokeUnplanned = hitPending = smashPending = holds = false;
}

// Planning

void AIControl::AIHitLogicStart()
{
    strokeUnplanned = true;
}

void AIControl::planStroke()
{
    if (giveUp) {
        setMoveTarget(net() + 500);
        return;
    }
    Points jumps, hits;
    preSortPoints(jumps, hits);
    SmashPointProperty plan;
    if (selectJumpPoint(jumps, plan) &&
        (draws(smashStream, behaviour.smashRate) || uses(SkillType::strongSmash))) {
        setAISmash(plan);
        return;
    }
    if (!hits.empty()) {
        selectHitPoint(hits);
        return;
    }
    const Trace& trace = match.getTracePoint();
    if (!trace.empty() && toView(trace.back().x) >= net())
        setMoveTarget(toView(trace.back().x));
}

void AIControl::preSortPoints(Points& jumps, Points& hits) const
{
    const engine::Rect smash = getHitRectConfig(HitAreaHeight::smash, HitQuality::good);
    const engine::Rect high = getHitRectConfig(HitAreaHeight::high, HitQuality::good);
    const float lowest = match.tables.areas.bands[0].low;
    const Trace& trace = match.getTracePoint();
    for (int i = std::max(match.getTraceIndex(), 1); i < static_cast<int>(trace.size()); ++i) {
        const FlightPoint point{i, {toView(trace[i].x), trace[i].y}};
        if (point.place.x < net() || point.place.y < lowest)
            continue;
        // The jump meets the shuttle a frame before the point.
        const float y = trace[i - 1].y - jumpHeight;
        if (smash.minY() < y && y < smash.maxY())
            jumps.push_back(point);
        if (point.place.y < high.maxY() + Court::ground)
            hits.push_back(point);
    }
}

bool AIControl::selectJumpPoint(const Points& jumps, SmashPointProperty& plan) const
{
    return std::ranges::any_of(
        jumps, [&](const FlightPoint& point) { return jumpPointTest(point, plan); });
}

bool AIControl::jumpPointTest(const FlightPoint& point, SmashPointProperty& plan) const
{
    const engine::Rect reach = reachAt(HitAreaHeight::smash, HitQuality::good);
    const float from = reach.minX() + 30, to = reach.maxX() - 30;
    const float x = ownX(), target = point.place.x;
    const int direction = target < from ? -1 : target > to ? 1 : 0;
    const float missing = direction < 0 ? from - target : direction > 0 ? target - to : 0;
    const float step = 0.7f * (x > target ? speedIn() : speedOut());
    const float standX = x + direction * missing;

    // Frames to walk, and those left for it.
    const int needed = static_cast<int>(std::ceil(missing / step));
    const int left = point.frame - match.getTraceIndex() - 8;
    const int actFrame = point.frame - 20;
    if (left >= needed + 12) {
        plan = {standX, actFrame, false, 0};
        return true;
    }
    if (left <= std::max(needed, 12))
        return false;
    // The jump covers the rest of the way.
    plan = {needed < 12 ? x : standX - direction * 12 * step, actFrame, true, direction};
    return true;
}

void AIControl::setAISmash(const SmashPointProperty& plan)
{
    smashPlan = plan;
    smashPending = true;
    setMoveTarget(plan.standX);
}

HitAreaHeight AIControl::chooseHeight(const Points& points)
{
    const int drawn = match.random.getRandOfEvent(heightStream);
    // From above, a perfect stroke is hardest to get.
    int h = uses(SkillType::technic) || behaviour.hitAreaHigh > drawn ? 2
            : behaviour.hitAreaHigh + behaviour.hitAreaMiddle > drawn ? 1
                                                                      : 0;
    // One that drops close behind the net is low when he gets there.
    if (points.back().place.x <= net() + 200)
        h = 0;
    const auto flies = [&](const FlightPoint& p) {
        const HitAreas::Band& band = match.tables.areas.bands[h];
        return band.low < p.place.y && p.place.y < band.high;
    };
    for (int i = 0; i < 3 && std::ranges::none_of(points, flies); ++i)
        h = (h + 1) % 3;
    return static_cast<HitAreaHeight>(h);
}

// Only what he can reach counts. Where it isn't as he likes it, he takes it at another height, or
// elsewhere in the flight.
void AIControl::selectHitPoint(const Points& all)
{
    using enum HitAreaHeight;
    Points points = all;
    const int strategy = strokesThisRally == 1 ? -1 : getMoveStrategy();
    std::erase_if(points, [&](const FlightPoint& p) {
        const float past = p.place.x - net();
        switch (strategy) {
        case -1:
            return past < 150;
        case 3:
            return past < 250;
        case 2:
            return past >= 250;
        default:
            return past < 30;
        }
    });
    if (points.empty())
        points = all;
    const HitAreaHeight liked = chooseHeight(points);
    const int preferred = getHitQuality();
    lastHitFrame = all.back().frame;
    HitPointProperty chosen;
    for (const Points* from : {&std::as_const(points), &all})
        for (const HitAreaHeight at : {liked, high, middle, low})
            if (chosen.frame == 0)
                chosen = selectAtHeight(at, *from, preferred);
    if (chosen.frame == 0) {
        runAfterShuttle();
        return;
    }
    hitFrame = chosen.frame;
    hitPending = true;
    const TracePoint& meet = match.getTracePoint()[hitFrame];
    resetAIMoveTarget({meet.x, meet.y}, chosen.height, chosen.quality);
}

AIControl::HitPointProperty AIControl::selectAtHeight(HitAreaHeight hitHeight, const Points& points,
                                                      int preferred)
{
    for (auto& list : candidates)
        list.clear();
    for (auto q :
         {HitQuality::badBack, HitQuality::badFront, HitQuality::good, HitQuality::perfect})
        hitQualityTest(hitHeight, q, points);
    return selectFromQuality(preferred);
}

// Where he won't get to it in time, he runs all the same, and strikes as late as he can.
void AIControl::runAfterShuttle()
{
    hitPending = true;
    hitFrame = lastHitFrame;
    const TracePoint& meet = match.getTracePoint()[hitFrame];
    resetAIMoveTarget({meet.x, meet.y}, HitAreaHeight::low, HitQuality::good);
}

bool AIControl::isHopeless() const
{
    const float x = toView(match.preGetBirdiePos(strokeFrames).x);
    return x < reachAt(HitAreaHeight::low, HitQuality::badFront).minX() - lungesFor ||
           x > reachAt(HitAreaHeight::low, HitQuality::badBack).maxX() + lungesFor;
}

void AIControl::hitQualityTest(HitAreaHeight hitHeight, HitQuality q, const Points& points)
{
    const engine::Rect reach = reachAt(hitHeight, q);
    const float from = reach.minX() + 15, to = reach.maxX() - 15;
    const float x = ownX();
    const int now = match.getTraceIndex();
    auto& list = candidates[q == HitQuality::perfect ? 0 : q == HitQuality::good ? 1 : 2];
    bool tooFar = false;
    for (const FlightPoint& point : points) {
        if (point.place.y <= reach.minY() || point.place.y >= reach.maxY())
            continue;
        float missing = 0, speed = 1;
        if (point.place.x < from) {
            missing = from - point.place.x;
            speed = speedIn();
            tooFar |= missing > x - net() - 30;
        } else if (point.place.x > to) {
            missing = point.place.x - to;
            speed = speedOut();
            tooFar |= missing > match.court.width - x - match.court.margin();
        }
        const int needed = static_cast<int>(std::ceil(missing / speed));
        if (!tooFar && point.frame - now - strokeFrames >= needed)
            list.push_back({point.frame, hitHeight, q});
    }
}

int AIControl::getHitQuality()
{
    const int drawn = match.random.getRandOfEvent(qualityStream);
    return behaviour.perfectHit > drawn                      ? 0
           : behaviour.perfectHit + behaviour.badHit > drawn ? 2
                                                             : 1;
}

AIControl::HitPointProperty AIControl::selectFromQuality(int preferred) const
{
    for (int i = 0; i < 3; ++i)
        if (const auto& list = candidates[(preferred + i) % 3]; !list.empty())
            return list.front();
    return {};
}

void AIControl::resetAIMoveTarget(engine::Vec2 point, HitAreaHeight hitHeight, HitQuality q)
{
    const float margin = match.tables.areas.isFull || isBad(q) ? 10 : 50;
    setMoveTarget(toView(match.getMoveTarget(*this, point, hitHeight, q, margin)));
}

// Strokes

// He throws himself after it.
void AIControl::strikeTheAir()
{
    const bool isBehind = toView(match.preGetBirdiePos(strokeFrames).x) > ownX();
    height = HitAreaHeight::low;
    stance = isBehind ? HitQuality::badBack : HitQuality::badFront;
}

void AIControl::normalHitAct(ActType act, float distance)
{
    const MatchSetup& setup = match.getSetup();
    if (setup.isRanked && !setup.isPlayOff && setup.rankLevel == 1) {
        // Beginners get it near them.
        const float player = toView(match.getControl(otherSide(side))->getPosition().x);
        float past = net() - player + 50 * match.random.getRand_Mus_1_1();
        if (past < 100)
            past = match.getRallyState() == RallyState::waiting ? 260 : 100;
        distance = std::min(past, 500.0f) + std::abs(match.getBirdie().x - net());
    }
    PlayerControl::normalHitAct(act, distance);
}

void AIControl::smashAct()
{
    const float u = match.random.getRandO_1(movementStream);
    const float away = std::abs(match.getBirdie().x - net());
    const bool perfect =
        draws(perfectSmashStream, behaviour.perfectSmash) || uses(SkillType::strongSmash);
    match.hitBirdie(*this, 240 + 160 * u + away, ActType::smash, height,
                    perfect ? HitQuality::perfect : HitQuality::good);
}

// He holds the shuttle where he can strike it from the ground, if the skill lasts until he is
// there.
bool AIControl::getShouldPauseBirdie()
{
    const engine::Rect high = getHitRectConfig(HitAreaHeight::high, HitQuality::good);
    if (!PlayerControl::getShouldPauseBirdie() || isBusy() || giveUp ||
        match.getBirdie().y >= high.maxY() + Court::ground - 20)
        return false;
    const float way = getHoldStand() - ownX();
    const float frames = std::abs(way) / (way < 0 ? speedIn() : speedOut());
    return frames + holdStrokeFrames < getSkillFramesLeft();
}

// Where a shuttle that is held is met best.
float AIControl::getHoldStand() const
{
    const engine::Rect best = getHitRectConfig(HitAreaHeight::high, HitQuality::perfect);
    return toView(match.getBirdie().x) + (best.minX() + best.maxX()) / 2;
}

void AIControl::autoHitPausedBirdie(engine::Vec2)
{
    dropPlans();
    holds = true;
    setMoveTarget(getHoldStand(), [this] {
        holds = false;
        pushNextAction(isOtherDeep() ? ActType::hitShort : ActType::hitLong);
    });
}
