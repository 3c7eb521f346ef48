/*
 * Plays one participant frame by frame: queued commands come in through setAction, which changes
 * the running act, and update then moves the figure, its endurance and its skill energy. A stroke
 * is decided when the swing starts, from where the shuttle will be some frames ahead, and the hit
 * itself is a delayed act in match.frameActs. Strokes and shows end by such a timer, a smash by
 * landing; both go through actionOverHandle, which frees the participant for the next command. The
 * members current, lastMove, quality, stance and leadFrames carry the state between these steps,
 * so the order in which they are written matters.
 */
#include "Classes/Match/Simulation/PlayerControl.h"

#include <algorithm>
#include <cmath>

#include "Classes/Match/Simulation/LongTask.h"
#include "Classes/Match/Simulation/MatchSimulation.h"

namespace {

using Figure = GameAnimationType;

// By height, then quality; the last one swings into the air.
constexpr Figure hitAnimations[3][5] = {
    {Figure::lowBack, Figure::lowFront, Figure::low, Figure::low, Figure::low},
    {Figure::middleBack, Figure::middleFront, Figure::middle, Figure::middle, Figure::middle},
    {Figure::highBack, Figure::highFront, Figure::high, Figure::high, Figure::high}};

// A stroke looks at least 6 frames ahead and needs 24 more to recover, so the shortest one keeps
// him for 30 frames. A smash is judged 12 frames before its hit.
constexpr int firstLeadFrames = 6, recoverFrames = 24, smashLeadFrames = 12;
constexpr float tiredSpeed = 2, badStep = 4;
constexpr int accelerateAfter = 12;
// After a rally he is glad or angry first, then he goes where the next one begins.
constexpr int homeAfter = 50;
constexpr float fullSkill = 100;

// Indexed by SkillType, whose order differs from that of the ActType values. A new skill needs its
// entry at the same place as in that enum.
constexpr ActType skillActs[] = {ActType::useAgility,   ActType::useTechnic,
                                 ActType::useEndurance, ActType::useStrongSmash,
                                 ActType::useMulti,     ActType::useSlowDown};

// Valid for the six skill acts only, since the act's number is used as an index.
int skillTask(ActType act)
{
    // In the order of ActType, starting at useAgility: useTechnic is 9, 9 - 6 = 3, which gives
    // technicTask.
    constexpr int tasks[] = {agilityTask, strongSmashTask, multiTask,
                             technicTask, enduranceTask,   slowDownTask};
    return tasks[static_cast<int>(act) - static_cast<int>(ActType::useAgility)];
}

} // namespace

// The match must have its random streams and its listener ready by now, because both are used
// here. Each kind of luck gets a stream of its own, so a draw for one doesn't shift the others.
// maxEndurance is at least 1, which keeps the divisions by it valid even for a participant without
// endurance.
PlayerControl::PlayerControl(StandSide side, const Participant& data, MatchSimulation& match)
    : match(match), side(side), data(data),
      movementStream(match.random.addEvent(side == StandSide::left ? 10 : 50)),
      endurance(data.endurance), maxEndurance(std::max(data.endurance, 1.0f)),
      badSmashStream(match.random.addEvent(0)), badMissStream(match.random.addEvent(0)),
      threatStream(match.random.addEvent(0))
{
    play(Figure::ready, true);
}

// The delayed act holds a bare pointer to this participant, who must still exist when it runs. The
// call through the member pointer is still virtual, so an override in a derived class is the one
// that runs.
void PlayerControl::after(int frames, const char* name, void (PlayerControl::*act)())
{
    match.frameActs.pushFrameAct(
        this, frames, [this, act] { (this->*act)(); }, name);
}

void PlayerControl::play(GameAnimationType type, bool loop)
{
    // Walking asks for its figure every frame; without this check the loop would start over each
    // time and never get past its first picture. Figures that play once do start again.
    if (loop && animationLoops && animation == type)
        return;
    animation = type;
    animationLoops = loop;
    match.listener.figurePlays(side, type, loop);
}

void PlayerControl::pushNextAction(ActType act)
{
    match.commands.pushAct(act, side);
}

bool PlayerControl::isWaitingForServe() const
{
    // Never true in training, so the narrower serve bounds and the free steps before a serve don't
    // apply there.
    return match.getRallyState() == RallyState::waiting && !match.isTraining();
}

bool PlayerControl::isServing() const
{
    return isWaitingForServe() && match.getNextHitter() == this;
}

// Where they stand

namespace {

// A half of the court, without its margins at the net and at the screen's edge.
float boundOf(const Court& court, StandSide side, StandSide end, float fromNet, float fromEdge)
{
    // The end that isn't his own side lies at the net. On a court 1136 wide with the net at 568,
    // the serve bounds are 100 to 313 on the left and 823 to 1036 on the right; in a rally they
    // are 20 to 478 and 658 to 1116.
    if (end != side)
        return court.net() - sign(side) * fromNet;
    return side == StandSide::left ? court.spare() + fromEdge
                                   : court.width - court.spare() - fromEdge;
}

} // namespace

float PlayerControl::getServeBounds(StandSide end) const
{
    return boundOf(match.court, side, end, 255, 100);
}

float PlayerControl::getBounds(StandSide end) const
{
    return isWaitingForServe() ? getServeBounds(end) : boundOf(match.court, side, end, 90, 20);
}

// Somebody who stands outside already is not moved, he only gets no further.
float PlayerControl::clampToBounds(float x) const
{
    // Widening the range to include his own position also keeps the lower limit from exceeding the
    // upper one, which std::clamp requires. Someone at 400 when the serve bounds 100 to 313 come
    // into force gets the range 100 to 400: he can go back, but not nearer to the net.
    return std::clamp(x, std::min(getBounds(StandSide::left), position.x),
                      std::max(getBounds(StandSide::right), position.x));
}

bool PlayerControl::servesShort() const
{
    // Measured from the bound at the net. For a left server on the smallest court that bound is
    // 313, so from x = 264 on he serves short.
    return !match.tables.areas.isBeginner && std::abs(position.x - getBounds(otherSide(side))) < 50;
}

engine::Vec2 PlayerControl::getServePositon() const
{
    return {position.x + 70 * sign(side), 330};
}

engine::Rect PlayerControl::getHitRectConfig(HitAreaHeight h, HitQuality q) const
{
    return match.tables.areas.player.at(h, q);
}

engine::Rect PlayerControl::rectTransform(const engine::Rect& rect, engine::Vec2 feet) const
{
    // The tables describe the zones for a figure that faces right. For the right side they are
    // mirrored about the feet: a zone from 20 to 80 ahead of feet at 800 covers 720 to 780.
    const float x = side == StandSide::left ? feet.x + rect.x : feet.x - rect.maxX();
    return {x, rect.y + feet.y, rect.width, rect.height};
}

engine::Rect PlayerControl::getHitRect(HitAreaHeight h, HitQuality q) const
{
    return rectTransform(getHitRectConfig(h, q), position);
}

// What they can

int PlayerControl::getEnduranceState() const
{
    // While the endurance skill is on he counts as fresh, whatever is left, so every rule that
    // asks for tiredness is lifted at once.
    if (skillActive && data.skill == SkillType::endurance)
        return 0;
    const float share = endurance / maxEndurance;
    // fatigueLimitMax is tested first because it is the lower limit: whoever is below it is below
    // fatigueLimit too.
    return share < match.tables.fatigueLimitMax ? 2 : share < match.tables.fatigueLimit ? 1 : 0;
}

float PlayerControl::getSpeedL() const
{
    // Towards smaller x is backwards for the left side and forwards for the right one, and the two
    // have different speeds.
    const bool back = side == StandSide::left;
    const float base = back ? data.speedBack : data.speedForward;
    // Tested before tiredness, so the agility skill also makes a tired participant fast.
    if (skillActive && data.skill == SkillType::agility)
        return base * 1.5f;
    if (getEnduranceState() > 0)
        return tiredSpeed;
    // movingFrames goes up before the step is taken, so a person gets the acceleration from the
    // 13th frame of a run on. A computer has it from the first.
    const bool runs = movingFrames > accelerateAfter || isComputer();
    return runs ? base + (back ? data.accelerationBack : data.accelerationForward) : base;
}

float PlayerControl::getSpeedR() const
{
    const bool back = side == StandSide::right;
    const float base = back ? data.speedBack : data.speedForward;
    if (skillActive && data.skill == SkillType::agility)
        return base * 1.5f;
    // Unlike to the left, a tired one still gets going.
    if (movingFrames > accelerateAfter || isComputer())
        return base + (back ? data.accelerationBack : data.accelerationForward);
    return getEnduranceState() > 0 ? tiredSpeed : base;
}

bool PlayerControl::getPerfectHitThreat()
{
    return match.random.getRandOfEvent(threatStream, true) < data.perfectThreatRate;
}

bool PlayerControl::getBadHitMiss()
{
    // A fresh person is spared without drawing a number, unless the areas are full ones. A
    // computer always takes the draw.
    if (!isComputer() && !match.tables.areas.isFull && getEnduranceState() == 0)
        return false;
    return match.random.getRandOfEvent(badMissStream, true) < data.badMissRate;
}

bool PlayerControl::getBadSmashSuccess()
{
    // The draw happens only for a tired participant, as || stops at the first true side.
    return getEnduranceState() == 0 ||
           match.random.getRandOfEvent(badSmashStream, true) <= data.badSmashSuccessRate;
}

bool PlayerControl::getShouldPauseBirdie()
{
    return skillActive && data.skill == SkillType::slowDown;
}

// Commands

bool PlayerControl::setAction(const ActControl& act)
{
    // A stroke (1) keeps out moves and further strokes, but lets in a skill (2) or a show (3).
    // Acts of the same category don't replace each other, except in category 0, where every
    // command gets in.
    const bool accepted = current.category == 0 || act.category > current.category;
    if (accepted) {
        if (side == StandSide::left && getEnduranceState() == 2)
            match.listener.exhausted();
        switch (act.act) {
        case ActType::stop:
            standStill();
            current = act;
            movingFrames = 0;
            break;
        case ActType::moveLeft:
        case ActType::moveRight:
            // The sound belongs to a change of direction, so a repeated command for the same one
            // is silent.
            if (lastMove != act.act)
                match.listener.played(act.act == ActType::moveLeft ? "footstepL" : "footstepR");
            current = act;
            movingFrames = 0;
            break;
        case ActType::hitShort:
        case ActType::hitLong:
            swing(act.act);
            current = act;
            // swing has to run first, because it sets leadFrames. With the shortest lead of 6 the
            // act is over after 30 frames.
            after(leadFrames + recoverFrames, "actNormalHit", &PlayerControl::actionOverHandle);
            break;
        case ActType::smash:
            play(Figure::smash, false);
            // Opens the one judgement this jump gets; updateNetPostion asks for it once he is in
            // the air. No timer for the end is set here, since landing ends the act.
            smashResolved = false;
            busy = true;
            costEndurance(data.costSmash);
            current = act;
            after(7, "actJump", &PlayerControl::startSmashJump);
            break;
        case ActType::useAgility:
        case ActType::useStrongSmash:
        case ActType::useMulti:
        case ActType::useTechnic:
        case ActType::useEndurance:
        case ActType::useSlowDown:
            // current stays as it is, so a skill that starts in the middle of a stroke or a run
            // doesn't interrupt it.
            skillHandel();
            if (side == StandSide::left && !match.isTraining())
                match.listener.taskCounts(skillTask(act.act));
            break;
        case ActType::setWon:
            play(Figure::setWon, false);
            current = act;
            after(120, "actShowOff", &PlayerControl::actionOverHandle);
            break;
        case ActType::matchWon:
            play(Figure::matchWon, false);
            current = act;
            after(150, "actShowWin", &PlayerControl::actionOverHandle);
            break;
        case ActType::matchLost:
            play(Figure::matchLost, false);
            current = act;
            after(150, "actShowLose", &PlayerControl::actionOverHandle);
            break;
        }
    }
    // Remembered even if the command was refused: a direction pressed during a stroke is taken up
    // when the stroke ends, and a release during it is respected as well.
    if (act.category == 0)
        lastMove = act.act;
    return accepted;
}

void PlayerControl::standStill()
{
    if (isServing())
        play(servesShort() ? Figure::serveReadyShort : Figure::serveReadyLong, true);
    else
        play(getEnduranceState() > 0 ? Figure::readyTired : Figure::ready, true);
}

void PlayerControl::swing(ActType act)
{
    leadFrames = firstLeadFrames;
    if (isServing()) {
        // A neutral stance, so walk doesn't shift him during the serve.
        stance = HitQuality::good;
        play(servesShort() ? Figure::serveShort : Figure::serveLong, false);
    } else {
        caculateHitAct(firstLeadFrames);
        stance = quality;
        if (quality == HitQuality::none)
            strikeTheAir();
        play(hitAnimations[static_cast<int>(height)][static_cast<int>(stance)], false);
    }
    busy = true;
    // Must come before the cost and hitControl, which both read quality. For a serve nothing was
    // searched, and quality would still be that of an earlier stroke.
    serverCheck();
    costEndurance(
        data.strokeCost(act == ActType::hitShort ? data.costShort : data.costLong, quality));
    hitControl(act);
}

void PlayerControl::serverCheck()
{
    // Ordinary strokes keep what caculateHitAct found. A serve always counts as good, and only its
    // height depends on where he stands.
    if (!isServing())
        return;
    quality = HitQuality::good;
    height = servesShort() ? HitAreaHeight::middle : HitAreaHeight::low;
}

void PlayerControl::actionOverHandle()
{
    // A direction that is still held goes on.
    pushNextAction(lastMove);
    // current must be cleared first, or the stop, being of the lowest category, would be refused
    // by the act that is just ending. The direction was queued before that because accepting the
    // stop sets lastMove to stop.
    current = {};
    setAction(ActControl(ActType::stop));
    busy = false;
    match.listener.figureSpeed(side, 1);
}

// Strokes

bool PlayerControl::findStroke(int frames)
{
    // The shuttle is taken from the future, but his own position from now: a step made during the
    // swing isn't foreseen.
    const engine::Vec2 birdie = match.preGetBirdiePos(frames);
    const float net = match.court.net();
    if (side == StandSide::left ? birdie.x > net : birdie.x < net)
        return false;
    bool found = false;
    // The break leaves only the inner loop, so a zone of a greater height replaces one found lower
    // down. Within one height, badBack goes before badFront and badFront before good. A shuttle in
    // the good low zone and the badFront middle zone thus gives a middle, badFront stroke.
    for (const auto h : {HitAreaHeight::low, HitAreaHeight::middle, HitAreaHeight::high})
        for (const auto q : {HitQuality::badBack, HitQuality::badFront, HitQuality::good}) {
            const engine::Rect zone = getHitRect(h, q);
            if (zone.width > 0 && zone.contains(birdie)) {
                height = h;
                quality = q;
                found = true;
                break;
            }
        }
    // Perfect is a refinement of good: its zone counts only where good was already found.
    if (found && quality == HitQuality::good &&
        getHitRect(height, HitQuality::perfect).contains(birdie))
        quality = HitQuality::perfect;
    return found;
}

void PlayerControl::caculateHitAct(int frames)
{
    // What remains if no frame fits: a swing in the air, shown with the last entry of the high
    // row.
    quality = HitQuality::none;
    height = HitAreaHeight::high;
    leadFrames = firstLeadFrames;
    // A person who swings a little early still gets it.
    const int last = isComputer() ? frames : std::max(frames, match.tables.delayHitFrame);
    // The earliest frame that meets the shuttle wins. With a delayHitFrame of 10, a person's swing
    // tries 6, 7, 8, 9 and 10 frames ahead; a computer tries just the one it asked for.
    for (int ahead = frames; ahead <= last; ++ahead) {
        if (!findStroke(ahead))
            continue;
        leadFrames = ahead;
        const int state = getEnduranceState();
        // Exhaustion turns every stroke that reaches the shuttle into a badFront one, while mere
        // tiredness only takes away perfect.
        if (state == 2)
            quality = HitQuality::badFront;
        else if (state == 1 && quality == HitQuality::perfect)
            quality = HitQuality::good;
        return;
    }
}

void PlayerControl::hitControl(ActType act)
{
    // Nothing is scheduled for a miss, so the shuttle isn't touched, yet the swing still runs its
    // full time.
    if (quality == HitQuality::none) {
        match.listener.played("Hitair");
        return;
    }
    // Comes after the figure was chosen and the cost was taken, so both still follow the quality
    // he reached himself. The changed stance also stops the sideways step of a bad stroke.
    if (skillActive && data.skill == SkillType::technic)
        quality = stance = HitQuality::perfect;
    match.listener.figureReaches(side, isServing() ? getServePositon()
                                                   : match.preGetBirdiePos(leadFrames));
    // Slows the swing so that the racket arrives with the shuttle: a lead of 12 instead of 6 plays
    // it at half speed.
    match.listener.figureSpeed(side, static_cast<float>(firstLeadFrames) / leadFrames);
    match.frameActs.pushFrameAct(
        this, leadFrames - 1, [this, act] { normalHitActPreHanle(act); }, "hitControl3");
}

void PlayerControl::normalHitActPreHanle(ActType act)
{
    const Court& court = match.court;
    // What the shuttle needs to get to the net. The distances below add to it how far beyond the
    // net it should land.
    const float away = std::abs(match.getBirdie().x - court.net());
    // The first stroke of a rally is left out, because the shuttle isn't flying yet at a serve.
    if (skillActive && data.skill == SkillType::multi &&
        match.getRallyState() == RallyState::flying) {
        match.hitMultiBall(*this, away, act, height, quality);
        return;
    }
    match.listener.figureSpeed(side, std::min(12.0f / leadFrames, 1.0f));
    const MatchTables& tables = match.tables;
    const float u = match.random.getRandO_1(movementStream);
    float distance = away;
    if (isServing())
        distance += 250 + 50 * u;
    else if (act == ActType::hitLong)
        distance +=
            court.net() - court.margin() - tables.longMin - u * (tables.longMax - tables.longMin);
    else
        distance += tables.shortMin + u * (tables.shortMax - tables.shortMin);
    normalHitAct(act, distance);
}

void PlayerControl::normalHitAct(ActType act, float distance)
{
    match.hitBirdie(*this, distance, act, height, quality);
    crowd = height == HitAreaHeight::high && quality == HitQuality::perfect;
}

void PlayerControl::startSmashJump()
{
    // From the ground at 190, a start of 9.5 carries him to about 317, and 5 only to about 229.
    // judgeSmash needs more than 285, so the small jump never meets the shuttle.
    jump.y = match.getNextHitter() == this ? 9.5f : 5;
    const float speed = lastMove == ActType::moveLeft ? getSpeedL() : getSpeedR();
    // lastMove is -1, 0 or 1, so he jumps in the direction held and straight up without one.
    jump.x = speed * static_cast<int>(lastMove);
    // Lifts him off at once, since advanceJump takes anyone at ground level for landed.
    position.y += jump.y;
}

// One frame in the air. False once on the ground.
bool PlayerControl::advanceJump(engine::Vec2& at, engine::Vec2& speed) const
{
    if (at.y <= Court::ground)
        return false;
    at.x = clampToBounds(at.x + 0.7f * speed.x);
    at.y += speed.y;
    // He rises losing 0.4 a frame and falls gaining 0.7, so the way down is shorter than the way
    // up.
    speed.y -= speed.y >= 0 ? 0.4f : 0.7f;
    if (at.y > Court::ground)
        return true;
    at.y = Court::ground;
    speed = {};
    return false;
}

engine::Vec2 PlayerControl::preGetFutruePostion(int frames) const
{
    // Works on copies with the same step as the real jump, so the forecast agrees with it as long
    // as the bounds don't change.
    engine::Vec2 at = position, speed = jump;
    while (frames-- > 0 && advanceJump(at, speed))
        ;
    return at;
}

void PlayerControl::judgeSmash()
{
    const engine::Vec2 feet = preGetFutruePostion(smashLeadFrames);
    // Not high enough yet at the time of the hit; the jump stays unjudged and is looked at again
    // in the next frame.
    if (feet.y <= 285)
        return;
    // Set before the outcome is known, so a miss too uses up the only try of this jump.
    smashResolved = true;
    const engine::Vec2 birdie = match.preGetBirdiePos(smashLeadFrames);
    const float net = match.court.net();
    const bool mine = side == StandSide::left ? birdie.x <= net : birdie.x >= net;
    const auto reaches = [&](HitQuality q) {
        // The zones are placed at the feet he will have in 12 frames, to match the shuttle of the
        // same moment.
        return rectTransform(getHitRectConfig(HitAreaHeight::smash, q), feet).contains(birdie);
    };
    if (!mine || !reaches(HitQuality::good)) {
        match.listener.played("Hitair");
        return;
    }
    height = HitAreaHeight::smash;
    quality = reaches(HitQuality::perfect) ? HitQuality::perfect : HitQuality::good;
    match.listener.figureReaches(side, birdie);
    after(smashLeadFrames - 1, "smashHitSuccess", &PlayerControl::smashHitActPreHandle);
}

void PlayerControl::smashHitActPreHandle()
{
    if (skillActive && data.skill == SkillType::strongSmash)
        quality = HitQuality::perfect;
    if (side == StandSide::left && !match.isTraining())
        match.listener.taskCounts(smashesTask);
    smashAct();
}

void PlayerControl::smashAct()
{
    crowd = true;
    const float u = match.random.getRandO_1(movementStream);
    const float away = std::abs(match.getBirdie().x - match.court.net());
    match.hitBirdie(*this, 240 + 160 * u + away, ActType::smash, height, quality);
    ++statistics.smashes;
}

// Every frame

void PlayerControl::update()
{
    if (!match.isTraining())
        costEndurance(-data.recovery);
    // Runs after the recovery and before the step. A skill that runs out here no longer speeds up
    // this frame's movement.
    skillEnergyUpdate();
    if (current.act == ActType::moveLeft || current.act == ActType::moveRight)
        ++movingFrames;
    updateNetPostion();
}

void PlayerControl::updateNetPostion()
{
    // Taken before both the walk and the jump, so the distance covered in the air counts as well.
    const float before = position.x;
    walk();
    if (position.y > Court::ground) {
        // Landing ends the smash one frame later, through the same handler as the timed acts.
        if (!advanceJump(position, jump))
            after(1, "jump", &PlayerControl::actionOverHandle);
        else if (!smashResolved)
            judgeSmash();
    }
    statistics.walked += std::abs(position.x - before);
}

float PlayerControl::getHome() const
{
    return std::clamp(position.x, getServeBounds(StandSide::left),
                      getServeBounds(StandSide::right));
}

// Between two rallies he walks to where he may stand for the serve. Until the round begins, a thumb
// or a plan has the first say.
bool PlayerControl::walkHome()
{
    const bool waits = isWaitingForServe();
    // The increment stands last on purpose: only frames in which he stands still after a decided
    // rally are counted. He sets off in the 51st of them.
    const bool rests = match.getRallyState() == RallyState::landed && !match.isTraining() &&
                       !match.isDecided() && current.act == ActType::stop &&
                       ++framesSincePoint > homeAfter;
    const float x = position.x, target = getHome();
    const bool goes = (waits || rests) && current.category == 0 && x != target;
    if (goes) {
        const bool goesLeft = target < x;
        const float step = goesLeft ? getSpeedL() : getSpeedR();
        // The last step is cut to end exactly on the target. Otherwise x != target would stay true
        // and he would swing back and forth around it.
        position.x = goesLeft ? std::max(x - step, target) : std::min(x + step, target);
        play(goesLeft ? Figure::moveLeft : Figure::moveRight, true);
    } else if (goesHome && current.act == ActType::stop) {
        // Runs once after arriving, as goesHome is still that of the last frame, and replaces the
        // walking figure.
        standStill();
    }
    goesHome = goes;
    return goes;
}

void PlayerControl::walk()
{
    // In the air the way home has to wait; on the ground it takes the place of the held direction
    // for this frame.
    if (position.y <= Court::ground && walkHome())
        return;
    const bool serving = isServing();
    switch (current.act) {
    case ActType::hitShort:
    // badBack moves him 4 px a frame away from the net and badFront 4 towards it, for as long as
    // the stroke is the running act.
    case ActType::hitLong:
        // Reaching for it costs the stance.
        if (stance == HitQuality::badBack)
            position.x = clampToBounds(position.x - badStep * sign(side));
        else if (stance == HitQuality::badFront)
            position.x = clampToBounds(position.x + badStep * sign(side));
        return;
    case ActType::moveLeft:
    case ActType::moveRight: {
        const bool goesLeft = current.act == ActType::moveLeft;
        const float to = position.x + (goesLeft ? -getSpeedL() : getSpeedR());
        position.x = clampToBounds(to);
        costEndurance(data.costMove);
        const bool tired = getEnduranceState() > 0;
        // A difference from the wanted position means the bound held him. A server pressed against
        // the one at the net then takes the short serve's pose instead of walking on the spot.
        if (serving && position.x != to && servesShort())
            play(Figure::serveReadyShort, true);
        else if (serving)
            play(goesLeft ? Figure::serveMoveLeft : Figure::serveMoveRight, true);
        else if (goesLeft)
            play(tired ? Figure::moveLeftTired : Figure::moveLeft, true);
        else
            play(tired ? Figure::moveRightTired : Figure::moveRight, true);
        return;
    }
    default:
        return;
    }
}

bool PlayerControl::costEndurance(float amount)
{
    // Before a serve only costs are waived; gains pass, which the refill in startNewRound relies
    // on. Whatever is waived counts as affordable.
    if (match.isTraining() || (side == StandSide::left && match.getSetup().tutorialStep < 3) ||
        (amount > 0 && isWaitingForServe()))
        return true;
    // Asked before the clamp, which hides the shortfall: with 3 left, a cost of 5 returns false
    // and leaves 0.
    const bool sufficed = endurance - amount >= 0;
    endurance = std::clamp(endurance - amount, 0.0f, maxEndurance);
    const bool tired = getEnduranceState() > 0;
    // A figure that rests gets no new command when he recovers, so the tired pose has to be
    // replaced here.
    if (animation == Figure::readyTired && !tired)
        play(Figure::ready, true);
    // tiredShown is never reset, so the listener hears of it once for each participant object.
    if (side == StandSide::left && tired && !tiredShown) {
        tiredShown = true;
        match.listener.tired();
    }
    return sufficed;
}

// Skills

void PlayerControl::costSkill(float amount)
{
    // Energy can't be gained while a skill is on, or its duration would stretch. Draining isn't
    // affected by that.
    if (match.getSetup().tutorialStep < 3 ||
        (amount < 0 && (skillActive || skillEnergy >= fullSkill)))
        return;
    skillEnergy = std::clamp(skillEnergy - amount, 0.0f, fullSkill);
}

void PlayerControl::skillEnergyUpdate()
{
    const bool flies = match.getRallyState() == RallyState::flying;
    if (skillActive) {
        // Spread over the flight at 60 frames a second: 5 seconds cost a third of a point a frame
        // and empty 100 in about 300 frames. Between rallies the skill is on but doesn't run down.
        if (flies && data.skillSeconds > 0)
            costSkill(fullSkill / data.skillSeconds / 60);
    } else if (match.isTraining()) {
        costSkill(-0.2f);
    } else if (flies) {
        costSkill(-data.energyPerFrame);
    }

    // The energy stays full until setAction lets the skill in. If a show keeps it out, this is
    // still true in the next frame and the command is queued again.
    if (skillEnergy >= fullSkill && !skillActive) {
        match.listener.played("SkillReady");
        pushNextAction(skillActs[static_cast<int>(data.skill)]);
        if (side == StandSide::left)
            match.listener.skillReady();
    } else if (skillEnergy <= 0 && skillActive) {
        skillActive = false;
        match.listener.skillTurned(side, false);
        // The other skills are asked for where they matter and end with the flag; this one has an
        // effect on the shuttle that must be lifted.
        if (data.skill == SkillType::slowDown)
            match.pauseBallEffect(false);
    }
}

void PlayerControl::skillHandel()
{
    // The energy isn't taken here: it is full at this point and serves as the clock that
    // skillEnergyUpdate runs down.
    skillActive = true;
    ++statistics.skillUses;
    match.listener.skillTurned(side, true);
    match.listener.played("SkillActive");
}

// Rounds

void PlayerControl::afterHit(PlayerControl& hitter, float)
{
    // The other side's strokes are ignored, since quality describes his own.
    if (hitter.side != side)
        return;
    ++statistics.strokes;
    ++strokesThisRally;
    statistics.badStrokes += isBad(quality);
    statistics.perfectStrokes += quality == HitQuality::perfect;
}

void PlayerControl::afterSocred(StandSide scorer)
{
    // Counts points won while crowd is set, that is after a smash or a perfect high stroke, not
    // smashes alone.
    statistics.smashWins += scorer == side && crowd;
    framesSincePoint = 0;
}

void PlayerControl::startNewRound(StandSide)
{
    // More than can be missing; the clamp in costEndurance makes it a full refill.
    costEndurance(-maxEndurance);
    // Queued ahead of the direction, so that he stops first and then runs on. lastMove is read
    // now, before the stop is carried out and overwrites it.
    pushNextAction(ActType::stop);
    // The thumb that still holds a direction won't say so again.
    if (!isComputer())
        pushNextAction(lastMove);
    crowd = false;
    strokesThisRally = 0;
}
