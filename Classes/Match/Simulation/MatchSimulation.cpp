/*
 * Plays a match frame by frame: a stroke becomes an impulse, the engine computes a trace from it,
 * and the shuttle walks along that trace until it is hit again or lands, which brings a point and
 * the next round. nextHitter says whose stroke counts and rallyState whether one can; hitBirdie(),
 * BeginContact() and roundStartInit() pass these on. Until startGame() names the first hitter,
 * step() has nobody to serve. Delayed acts go through frameActs and so count in frames. Random
 * draws follow from the seed, so one added or left out can change the rest of the match.
 */
#include "Classes/Match/Simulation/MatchSimulation.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "Classes/Match/Simulation/AIControl.h"

namespace {

constexpr float frameSeconds = 0.017f;
constexpr int stepsAFrame = 50;
constexpr int nextRoundFrames = 150, setBreakFrames = 90;
// Until a lost set that was paid for is announced.
constexpr int retryFrames = 30;
constexpr int stuckFrames = 181;

const char* hitSound(HitAreaHeight height, HitQuality quality, StandSide side)
{
    // The height decides before the quality, so a bad smash still sounds like a smash.
    if (height == HitAreaHeight::smash)
        return quality == HitQuality::perfect ? "Strong Smash" : "Smash";
    if (isBad(quality))
        return "HitL";
    if (quality == HitQuality::perfect)
        return "HitH";
    return side == StandSide::left ? "HitM" : "HitR";
}

std::unique_ptr<PlayerControl> makeControl(StandSide side, const Participant& data,
                                           MatchSimulation& match)
{
    if (data.isComputer)
        return std::make_unique<AIControl>(side, data, match);
    return std::make_unique<PlayerControl>(side, data, match);
}

} // namespace

// The controls get the match while it is still being built: the left one is made before the right
// one exists, so its constructor can't look up the opponent. In training right stays null, and
// whoever uses it has to check. The 9999 points of a scripted match keep whatComes() from finding
// a set point.
MatchSimulation::MatchSimulation(const MatchSetup& setup, const Assets& assets,
                                 MatchListener& listener, const ControlMaker& maker)
    : tables(assets.tables), court(setup.court), listener(listener), random(setup.seed),
      setup(setup), engine(court.net(), assets.shapes), impulses(court, assets.strokes, random),
      speed(assets.tables.areas), score({setup.sets, setup.isScripted ? 9999 : setup.points}),
      decoyStream(random.addEvent(0)),
      uniformState(static_cast<std::uint32_t>(setup.seed) * 2654435761u + 1), lesson(setup.lesson)
{
    random.setInitialedIndex(30);
    const ControlMaker& make = maker ? maker : ControlMaker(makeControl);
    left = make(StandSide::left, setup.left, *this);
    left->setPosition(court.net() - 350, Court::ground);
    if (setup.isTraining)
        return;
    right = make(StandSide::right, setup.right, *this);
    right->setPosition(court.net() + 350, Court::ground);
}

MatchSimulation::~MatchSimulation() = default;

PlayerControl* MatchSimulation::getControl(StandSide side) const
{
    return side == StandSide::left ? left.get() : right.get();
}

void MatchSimulation::both(const std::function<void(PlayerControl&)>& act)
{
    act(*left);
    if (right)
        act(*right);
}

void MatchSimulation::at(int frames, const char* name, std::function<void()> act)
{
    frameActs.pushFrameAct(this, frames, std::move(act), name);
}

// A sequence of its own, apart from random, so draws here don't shift the draws there.
float MatchSimulation::drawUniform()
{
    uniformState = uniformState * 1664525u + 1013904223u;
    // Keeps the upper 24 bits, which a float holds exactly: the largest, 16777215, gives just
    // under 1, where all 32 bits could round up to 1.
    return (uniformState >> 8) / 16777216.0f;
}

const TracePoint* MatchSimulation::getDecoy(int index) const
{
    const Trace& trace = index == 0 ? engine.getBirdieTraceA() : engine.getBirdieTraceB();
    const auto now = static_cast<std::size_t>(decoyIndex);
    // A decoy is gone once its index has passed the end of its trace.
    return now < trace.size() ? &trace[now] : nullptr;
}

// Rounds

void MatchSimulation::startGame()
{
    // No round begins in training; the shuttle flies when serveBall() is called.
    if (setup.isTraining) {
        nextHitter = lastHitter = left.get();
        return;
    }
    if (setup.isScripted) {
        nextHitter = right.get();
        lastHitter = left.get();
        // Set beforehand, so that a first round served by the right doesn't sound like a change of
        // service.
        served = StandSide::right;
        return;
    }
    served = setup.tutorialStep < 3 || lesson != Lesson::none ? StandSide::right : StandSide::left;
    both([](PlayerControl& control) { control.pushNextAction(ActType::stop); });
    roundStartInit(served);
}

void MatchSimulation::startRoundWithPlayer(StandSide server)
{
    server = getServer(server);
    at(nextRoundFrames, "startRoundWithPlayer", [this, server] { roundStartInit(server); });
}

// A lesson needs the opponent's serves until the player has shown what he learned.
StandSide MatchSimulation::getServer(StandSide turn) const
{
    // With middleHit, the right serves at 1:0 although the left won the rally; at 2:0 the usual
    // turn is back. A qualityHit lesson lasts one point longer.
    const int lessonPoints = lesson == Lesson::middleHit ? 2 : lesson == Lesson::qualityHit ? 3 : 0;
    const bool learns =
        score.getSetNumber() == 1 && score.getPoints(StandSide::left) < lessonPoints;
    return learns ? StandSide::right : turn;
}

// Takes the server as given, so callers who want the lesson's rule pass him through getServer()
// first. The state has to become waiting again, or hitBirdie() would refuse the serve after a
// landing.
void MatchSimulation::roundStartInit(StandSide server)
{
    nextHitter = getControl(server);
    lastHitter = getControl(otherSide(server));
    rallyState = RallyState::waiting;
    if (server != served) {
        served = server;
        listener.played("score/service over");
    }
    lessonActive = lesson != Lesson::none && server == StandSide::right;
    if (lessonActive)
        listener.lessonServes();
    listener.roundStarts();
    both([&](PlayerControl& control) { control.startNewRound(server); });
}

// Frames

void MatchSimulation::step()
{
    handOutCommands();
    frameActs.run();
    placeBirdie();
    caculateSlowBallSkill();
    if (!paused) {
        moveBirdie();
        watchFlight();
    }
    // Goes on while the shuttle is held, since computing the trace doesn't depend on the walk
    // along it.
    if (precomputing)
        preUpdateBirdie(stepsAFrame);
    // The start stays pending until the computer is free and the shuttle is let go.
    if (strokeStartPending && !paused && nextHitter && !nextHitter->isBusy()) {
        strokeStartPending = false;
        nextHitter->AIHitLogicStart();
    }
    // followLesson() comes after this, so that the lesson's place wins over wherever the control
    // has moved the player.
    both([](PlayerControl& control) { control.update(); });
    if (paused && lessonActive)
        followLesson();
}

void MatchSimulation::handOutCommands()
{
    while (commands.hasAct(StandSide::left))
        left->setAction(ActControl(commands.takeAct(StandSide::left)));
    while (right && commands.hasAct(StandSide::right))
        right->setAction(ActControl(commands.takeAct(StandSide::right)));
    // Without a right control, its commands are dropped here instead of being kept for later
    // frames.
    commands.clear(StandSide::right);
}

void MatchSimulation::placeBirdie()
{
    // Until the serve, the shuttle is hidden and put at the server's serving place in each frame,
    // so it follows him when he moves.
    const bool waits = rallyState == RallyState::waiting && !setup.isTraining && nextHitter;
    birdieShown = !waits;
    if (waits) {
        const engine::Vec2 place = nextHitter->getServePositon();
        birdie.x = place.x;
        birdie.y = place.y;
    }
}

void MatchSimulation::moveBirdie()
{
    if (rallyState != RallyState::waiting) {
        // Raised before it is read, so the first move after launch() goes to point 1, not 0. Where
        // the trace has no such point, the shuttle keeps its place.
        ++traceIndex;
        const Trace& trace = engine.getBirdieTrace();
        if (static_cast<std::size_t>(traceIndex) < trace.size()) {
            birdie = trace[traceIndex];
            if (birdie.landed)
                BeginContact(birdie.hard);
        }
    }
    ++decoyIndex;
}

void MatchSimulation::preUpdateBirdie(int steps)
{
    // Once the flight is fully computed, a computer that has to answer may start its stroke. In an
    // active lesson it isn't asked to.
    precomputing = engine.preCaculate(steps);
    if (!precomputing && nextHitter && nextHitter->isComputer() && !lessonActive)
        strokeStartPending = true;
}

// A flight that stands still would stop the match for good; what led to it is worth knowing.
void MatchSimulation::watchFlight()
{
    // Watches only flights against a technic opponent that are on his side of the net while the
    // left has to answer, and reports once a match.
    if (!right || watch.reported || rallyState != RallyState::flying || nextHitter != left.get() ||
        right->getData().skill != SkillType::technic || birdie.x <= court.net())
        return;
    const engine::Vec2 now{birdie.x, birdie.y};
    if ((now - watch.seen).length() < 0.01f)
        ++watch.still;
    watch.seen = now;
    if (watch.still < stuckFrames)
        return;
    watch.reported = true;
    char text[200];
    std::snprintf(text, sizeof text, "impuse %.2f %.2f pos %.2f %.2f step %.2f curId %d size %d",
                  watch.impulse.x, watch.impulse.y, watch.hit.x, watch.hit.y,
                  speedFactor * frameSeconds, traceIndex,
                  static_cast<int>(engine.getBirdieTrace().size()));
    listener.flightStuck(text);
}

engine::Vec2 MatchSimulation::preGetBirdiePos(int frames) const
{
    const Trace& trace = engine.getBirdieTrace();
    if (trace.empty())
        return {birdie.x, birdie.y};
    // Point traceIndex is the present one, so 1 frame ahead means now. At index 10, 6 frames ahead
    // is point 15, or point 11 if the trace has only 12 so far. A held shuttle is expected where
    // it is.
    const int ahead = traceIndex + (paused ? 1 : frames);
    const int last = static_cast<int>(trace.size());
    const TracePoint& point = trace[std::clamp(ahead, 1, last) - 1];
    return {point.x, point.y};
}

float MatchSimulation::getMoveTarget(const PlayerControl& control, engine::Vec2 target,
                                     HitAreaHeight height, HitQuality quality, float margin) const
{
    // For a reach from 100 to 200, a margin of 10 and a control at 150, a target at 105 gives 145,
    // one at 195 gives 155, and one at 150 leaves him where he is.
    const engine::Rect reach = control.getHitRect(height, quality);
    const float x = control.getPosition().x;
    if (reach.minX() + margin >= target.x)
        return x - (reach.minX() + margin - target.x);
    if (reach.maxX() - margin > target.x)
        return x;
    return x + target.x - (reach.maxX() - margin);
}

// Strokes

void MatchSimulation::hitBirdie(PlayerControl& hitter, float distance, ActType act,
                                HitAreaHeight height, HitQuality quality)
{
    // Refuses a second stroke in a row by the same side and any stroke after the landing. A serve
    // passes, because the state is then waiting and the server is nextHitter.
    if (rallyState == RallyState::landed || nextHitter != &hitter)
        return;

    Stroke stroke{hitter.getSide(),
                  act,
                  height,
                  quality,
                  hitter.getPerfectHitThreat(),
                  {birdie.x, birdie.y},
                  "BigSmash",
                  hitSound(height, quality, hitter.getSide())};
    // Has to come before launch(), which works out the engine's step from this factor.
    speedFactor = speed.caculateSpeed(act, height, quality, stroke.isThreat);
    rallyState = RallyState::flying;

    const Participant& data = hitter.getData();
    // A negative cost gives energy: with an energyPerfect of 10, a perfect stroke costs -10.
    hitter.costSkill(-(isBad(quality)                ? data.energyBad
                       : quality == HitQuality::good ? data.energyGood
                                                     : data.energyPerfect));
    if (quality == HitQuality::perfect)
        listener.taskCounts(perfectStrokesTask);
    if (height == HitAreaHeight::smash && hitter.getSide() == StandSide::left)
        listener.crowd(true, false, false);

    // A bad stroke can miss, and so can a smash of whatever quality, as it needs
    // getBadSmashSuccess() besides.
    bool miss = isBad(quality) && hitter.getBadHitMiss();
    if (act == ActType::smash)
        miss = !hitter.getBadSmashSuccess() || miss;
    launch(impulses.caculateImpulse(stroke.place, distance, act, height, quality, miss));

    const float landingX = stroke.place.x + sign(hitter.getSide()) * distance;
    // Both hear of the stroke before the roles change, so during afterHit() nextHitter is still
    // the one who hit.
    both([&](PlayerControl& control) { control.afterHit(hitter, landingX); });
    if (paused)
        pauseBallEffect(false);

    lastHitter = &hitter;
    nextHitter = getControl(otherSide(hitter.getSide()));
    // Only for show, yet it draws from event 0 as sendAfterDecoys() does, so leaving out the draw
    // can change later decisions.
    if (act != ActType::smash)
        stroke.effect = random.getRandOfEvent(0, true) <= 49 ? "Hit1" : "Hit2";
    if (setup.tutorialStep == 1 || setup.tutorialStep == 2)
        listener.guidedStroke();
    // Before struck(), so the listener hears that the lesson is solved before it hears of the
    // stroke itself.
    solveLesson(hitter);
    listener.struck(stroke);
}

// Needs the shuttle's place and speedFactor to be set. It puts the walk back to the start of the
// trace, lets step() compute the new flight, and drops a stroke start that was still pending for
// the old one.
void MatchSimulation::launch(engine::Vec2 impulse)
{
    watch.impulse = impulse;
    watch.hit = watch.seen = {birdie.x, birdie.y};
    watch.still = 0;
    engine.applyHit(impulse, watch.hit, static_cast<float>(speedFactor * 0.017));
    traceIndex = 0;
    precomputing = true;
    strokeStartPending = false;
}

void MatchSimulation::hitMultiBall(PlayerControl& hitter, float distance, ActType act,
                                   HitAreaHeight, HitQuality)
{
    // Checked here as well as in hitBirdie(), or a refused stroke would still send out decoys.
    if (rallyState == RallyState::landed || nextHitter != &hitter)
        return;
    const float distances[] = {distance + 150, distance + 320, distance + 420};
    const int drawn = random.getRandOfEvent(decoyStream, true);
    // A draw up to 39 makes the nearest flight the real one, 40 to 79 the farthest, and a higher
    // one the middle.
    const int real = drawn <= 39 ? 0 : drawn <= 79 ? 2 : 1;
    const engine::Vec2 place{birdie.x, birdie.y};
    hitBirdie(hitter, distances[real], act, HitAreaHeight::low, HitQuality::good);

    engine::Vec2 decoys[2];
    int count = 0;
    for (int i = 0; i < 3; ++i)
        if (float flies = distances[i]; i != real)
            decoys[count++] = impulses.caculateImpulse(place, flies, act, HitAreaHeight::low,
                                                       HitQuality::good, false);
    // Comes after hitBirdie(), which has set speedFactor for this stroke, so the decoys fly with
    // the same step as the real shuttle.
    engine.createFakeBirdie(decoys[0], decoys[1], place, static_cast<float>(speedFactor * 0.017));
    decoyIndex = 0;
    listener.decoysFly();
    // hitBirdie() has changed the roles, so nextHitter is the opponent. The decoy that may lure
    // him is the farthest, or the nearest when the farthest is real.
    if (nextHitter && nextHitter->isComputer())
        sendAfterDecoys(real, place.x + sign(hitter.getSide()) * distances[real == 2 ? 0 : 2]);
}

// A computer sees through the trick after a while, and often runs after a decoy first.
void MatchSimulation::sendAfterDecoys(int real, float decoyX)
{
    constexpr float lands[] = {100, 300, 500};
    // A fixed place for each of the three flights, not the computed landing: 100 past the net if
    // the nearest is real, 500 if the farthest is.
    const float realX = court.net() + sign(lastHitter->getSide()) * lands[real];
    const auto run = [this](float x) {
        return [this, x] {
            if (nextHitter)
                nextHitter->autoMove(x);
        };
    };
    // The later run is the correction: whatever he was sent after at frame 11, at frame 50 he is
    // sent to the real shuttle.
    at(50, "hitMultiBall", run(realX));
    // The draw is made now, not when he starts to run.
    at(11, "hitMultiBall", run(random.getRandOfEvent(0, true) > 49 ? realX : decoyX));
}

void MatchSimulation::pauseBallEffect(bool held)
{
    paused = held;
    listener.birdieHeld(held);
}

void MatchSimulation::caculateSlowBallSkill()
{
    // These heights are in the world, with the floor included; at exactly 230 or 550 the shuttle
    // isn't held.
    if (!nextHitter || rallyState != RallyState::flying || paused || birdie.y <= 230 ||
        birdie.y >= 550)
        return;
    // In a lesson the left's own skill has no say: the shuttle is held by the lesson's rule or not
    // at all.
    if (lessonActive && nextHitter == left.get()) {
        if (holdForLesson())
            pauseBallEffect(true);
        return;
    }
    // How far the shuttle has come into the half of the next hitter. 120 to the left of the net
    // counts as 120 for the left and -120 for the right, so a shuttle on the far side is never
    // held for him.
    const float past = (birdie.x - court.net()) * -sign(nextHitter->getSide());
    if (past <= 100 || !nextHitter->getShouldPauseBirdie())
        return;
    pauseBallEffect(true);
    nextHitter->autoHitPausedBirdie({birdie.x, birdie.y});
}

// Lessons

bool MatchSimulation::holdForLesson()
{
    if (birdie.x >= court.net() - 80)
        return false;
    // The hit zones count from the feet, so the floor's height is taken off.
    const float y = birdie.y - Court::ground;
    LessonTip tip = LessonTip::middleHit;
    if (lesson == Lesson::middleHit) {
        // Waits until the shuttle has sunk to the top of the middle zone.
        if (y > left->getHitRectConfig(HitAreaHeight::middle, HitQuality::good).maxY())
            return false;
    } else {
        // At 0 and 1 points the lesson shows the perfect zone, from 2 points on the bad one in
        // front.
        const bool bad = score.getPoints(StandSide::left) >= 2;
        const auto zone = left->getHitRectConfig(HitAreaHeight::high,
                                                 bad ? HitQuality::badFront : HitQuality::perfect);
        tip = bad ? LessonTip::badHit : LessonTip::perfectHit;
        if (y <= zone.minY() || y >= zone.maxY())
            return false;
    }
    listener.lessonTip(tip);
    return true;
}

void MatchSimulation::solveLesson(const PlayerControl& hitter)
{
    if (!lessonActive || hitter.getSide() != StandSide::left)
        return;
    listener.lessonSolved();
    // Only the stroke at two points ends the lesson for good. Without a lesson, getServer() goes
    // back to the usual turn, and with lessonActive off the computer may answer this very stroke.
    if (lesson != Lesson::qualityHit || score.getPoints(StandSide::left) != 2)
        return;
    lesson = Lesson::none;
    lessonActive = false;
    qualityHitDone = true;
}

// Puts the player where the stroke of the lesson is possible.
void MatchSimulation::followLesson()
{
    float x = birdie.x - 100;
    if (lesson == Lesson::qualityHit) {
        const bool bad = score.getPoints(StandSide::left) == 2 && score.getSetNumber() == 1;
        // Moves him just far enough to have the shuttle 10 inside the zone that holdForLesson()
        // has chosen.
        x = getMoveTarget(*left, {birdie.x, birdie.y}, HitAreaHeight::high,
                          bad ? HitQuality::badFront : HitQuality::perfect, 10);
    }
    left->setPosition(x, left->getPosition().y);
}

// Points

void MatchSimulation::BeginContact(bool hard)
{
    // Only the first contact of a rally scores; the state stays landed until a new round or serve.
    if (rallyState == RallyState::landed)
        return;
    rallyState = RallyState::landed;
    const float x = birdie.x, margin = court.margin();
    const bool outRight = x > court.width - margin, outLeft = x < margin;
    const bool inLeft = x > margin && x < court.net();

    Landing landing{{x, birdie.y}, outRight || outLeft, nullptr};
    if (hard)
        landing.effect = random.getRandOfEvent(0, true) <= 49 ? "impact1" : "impact2";
    listener.landed(landing);
    // Only the place counts, not who hit last. With a width of 1000, a margin of 50 and the net at
    // 500, the right scores at 970 and at 300, the left at 20 and at 700.
    scoreCompute(outRight || inLeft ? StandSide::right : StandSide::left, landing.isOut);
}

void MatchSimulation::scoreCompute(StandSide scorer, bool out)
{
    if (setup.isTraining) {
        at(30, "robot", [this] { listener.robotShoots(); });
        return;
    }
    const bool leftScores = scorer == StandSide::left;
    const auto cheer = [&] {
        listener.rallyWon(scorer);
        listener.crowd(leftScores, false, false);
        if (!leftScores)
            listener.played("Crowd-Boo");
        both([&](PlayerControl& control) { control.afterSocred(scorer); });
    };
    if (setup.isScripted) {
        // Free points end no set. After a point of the left no round is scheduled here, so the
        // next one has to be started from outside.
        score.scoreFreely(scorer);
        cheer();
        if (!leftScores)
            startRoundWithPlayer(StandSide::right);
        return;
    }

    const int own = score.getPoints(scorer) + 1;
    const bool winsSet = isSetWon(own, score.getPoints(otherSide(scorer)), setup.points);
    // Counted before the cheer, so that afterSocred() already finds the new score.
    const MatchScore::Result result = score.score(scorer);
    cheer();
    if (leftScores)
        listener.played(winsSet || left->hasCrowd() ? "Crowd-Cheering" : "crowd_new2");
    listener.scored(score.getPoints(StandSide::left), score.getPoints(StandSide::right), out);
    if (result == MatchScore::Result::goesOn)
        startRoundWithPlayer(scorer);
    else
        setOver(scorer, result == MatchScore::Result::matchOver);
}

void MatchSimulation::setOver(StandSide winner, bool matchOver)
{
    const bool isGuided = setup.tutorialStep == 1 || setup.tutorialStep == 2;
    // A guided match ends with the first set that the player wins; one that he loses doesn't count.
    if (isGuided && winner == StandSide::right)
        score.reopenLostSet();
    const int leftSets = score.getSets(StandSide::left),
              rightSets = score.getSets(StandSide::right);
    const bool leftWon = leftSets > rightSets;
    listener.setOver(leftSets, rightSets);
    // In a guided match a set won by the right has just been taken back, so its sets stay at 0 and
    // the first set won by the left ends the match, whatever matchOver says.
    if (isGuided ? !leftWon : !matchOver) {
        playOn(winner);
        return;
    }

    decided = true;
    left->pushNextAction(leftWon ? ActType::matchWon : ActType::matchLost);
    listener.crowd(leftWon, true, true);
    if (isGuided) {
        listener.trainingDecided(leftWon);
        return;
    }
    if (leftWon) {
        listener.taskCounts(matchesWonToo);
        listener.taskCounts(matchesWonTask);
    }
    listener.matchDecided(leftWon);
}

void MatchSimulation::playOn(StandSide winner)
{
    getControl(winner)->pushNextAction(ActType::setWon);
    at(setBreakFrames, "restartRoundTake", [this] { restartRoundTake(); });
    // score() has already raised the number: after the first set it is 2, so the right serves the
    // second set and the left the third.
    const bool odd = score.getSetNumber() % 2;
    at(nextRoundFrames, odd ? "setOver1" : "setOver2",
       [this, odd] { roundStartInit(getServer(odd ? StandSide::left : StandSide::right)); });
}

void MatchSimulation::restartRoundTake()
{
    listener.setStarts(score.getSetNumber());
    // Guided matches start each set at 2:0.
    score.startSet(setup.tutorialStep <= 2 ? 2 : 0);
    listener.scored(score.getPoints(StandSide::left), 0, false);
}

// Expects that the left has just lost the last set and that its points still stand. A third set
// lost 9:11 is number 3 again and goes on at 9:9, with the left serving as in any odd set. The
// score changes after 30 frames, well before the round at 150.
void MatchSimulation::retryLastSet()
{
    ++retryCount;
    decided = false;
    score.reopenLostSet();
    at(retryFrames, "retryLastSet", [this] {
        listener.setStarts(score.getSetNumber());
        score.resumeLostSet();
        listener.scored(score.getPoints(StandSide::left), score.getPoints(StandSide::right), false);
    });
    both([](PlayerControl& control) { control.pushNextAction(ActType::stop); });
    const StandSide server = score.getSetNumber() % 2 ? StandSide::left : StandSide::right;
    at(nextRoundFrames, "retryLastSet", [this, server] { roundStartInit(getServer(server)); });
}

void MatchSimulation::serveBall(engine::Vec2 robot, bool isShort)
{
    rallyState = RallyState::flying;
    // Placed before launch(), which takes the start of the flight from here.
    birdie = {robot.x - 26, robot.y + 80, 0, false, false};
    // Distance beyond the net: a draw of 0.5 gives 135 for a short shot and 450 for a long one.
    const float past = isShort ? 60 + 150 * random.getRandO_1(0) : 400 + 100 * random.getRandO_1(0);
    float distance = robot.x - court.net() + past;
    launch(impulses.caculateImpulse({birdie.x, birdie.y}, distance, ActType::hitLong,
                                    HitAreaHeight::low, HitQuality::good, false));
    nextHitter = left.get();
}
