#include "Classes/Versus/Court/CourtView.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundControl.h"
#include "Classes/Scenes/Common/Screen.h"
#include "engine/base/Random.h"
#include "engine/scene/Actions.h"

#include <cmath>
#include <numbers>

using namespace engine;
using Type = GameAnimationType;

namespace {

// How far a stroke's animation is when its racket meets the shuttle, and when the rules let it.
constexpr int strokeImpact = 6, smashImpact = 19, strokeMeets = 10, smashMeets = 24;
// Whoever moves farther in a frame was put there.
constexpr float farthestMove = 60;
constexpr int smashAct = 2;
constexpr int matchWon = 2;

StandSide standSide(Side side)
{
    return side == Side::left ? StandSide::left : StandSide::right;
}

float toFloat(std::int64_t fixed)
{
    return static_cast<float>(fixed) / 65536;
}

Vec2 between(const FixedPoint_Vec2& before, const FixedPoint_Vec2& now, float way)
{
    const Vec2 from{toFloat(before.x), toFloat(before.y)}, to{toFloat(now.x), toFloat(now.y)};
    return (to - from).length() > farthestMove ? to : from + (to - from) * way;
}

// The rules say forwards and backwards, a figure on the court left and right.
Type onCourt(Type type, Side side)
{
    if (side == Side::left)
        return type;
    constexpr std::pair<Type, Type> runs[] = {{Type::moveLeft, Type::moveRight},
                                              {Type::moveLeftTired, Type::moveRightTired},
                                              {Type::serveMoveLeft, Type::serveMoveRight}};
    for (const auto& [left, right] : runs)
        if (type == left || type == right)
            return type == left ? right : left;
    return type;
}

bool isStroke(Type type)
{
    const int number = static_cast<int>(type);
    return (number >= 14 && number <= 20) || (number >= 24 && number <= 28);
}

void playSound(const char* name)
{
    SoundControl::sharedCenter().myPlayEffect(name);
}

const char* either(const char* one, const char* other)
{
    return randomFloat() < 0.5f ? one : other;
}

} // namespace

bool CourtView::init(Side side)
{
    if (!Node::init())
        return false;
    mine = side;
    court.width = m_screenSize.width;
    stage = MatchStage::create(court);
    addChild(stage);
    const Global& global = Global::In();
    CharacterData nobody;
    stage->addFigure(standSide(mine), global.m_player ? *global.m_player : nobody);
    stage->addFigure(standSide(getOther(mine)), global.m_opponent ? *global.m_opponent : nobody);
    return true;
}

MatchFigure& CourtView::figureOf(Side side) const
{
    return *stage->getFigure(standSide(side));
}

void CourtView::show(const NetVersusMatch::News& news)
{
    for (const Side side : {Side::left, Side::right})
        showPlayer(side, news);
    showShuttle(news);
    for (const CourtEvent& event : news.events)
        happened(event, news.court);
    // The next point begins.
    if (!news.court.shuttleShown)
        for (const Side side : {Side::left, Side::right})
            figureOf(side).calmDown();
}

void CourtView::showPlayer(Side side, const NetVersusMatch::News& news)
{
    const auto index = static_cast<std::size_t>(side);
    const CourtState::Player& player = news.court.players[index];
    MatchFigure& figure = figureOf(side);
    Shown& state = shown.at(index);
    if (state.started != player.started) {
        state.started = player.started;
        const Type type{player.animation};
        figure.play(onCourt(type, side), player.loops);
        const bool smashes = type == Type::smash;
        state.meets = !isStroke(type) ? 0 : news.court.frame + (smashes ? smashMeets : strokeMeets);
        // None yet: it is set below, also to nothing.
        state.speed = -1;
    }
    if (!news.stalled)
        figure.follow(between(news.before.players[index].feet, player.feet, news.way) +
                      Vec2{court.net(), 0});
    const bool smashes = player.animation == static_cast<int>(Type::smash);
    const float speed = news.stalled                      ? 0.0f
                        : news.court.frame >= state.meets ? 1.0f
                        : smashes                         ? float(smashImpact) / smashMeets
                                                          : float(strokeImpact) / strokeMeets;
    if (speed == state.speed)
        return;
    state.speed = speed;
    figure.setSpeed(speed);
}

void CourtView::showShuttle(const NetVersusMatch::News& news)
{
    const Vec2 place = between(news.before.shuttle, news.court.shuttle, news.way);
    const FixedPoint_Vec2 way = news.court.shuttle - news.before.shuttle;
    if (!news.court.shuttleShown)
        shuttleAngle = 0;
    else if (way != FixedPoint_Vec2{})
        shuttleAngle =
            -90 - std::atan2(toFloat(way.y), toFloat(way.x)) * 180 / std::numbers::pi_v<float>;
    stage->followBirdie(
        {.x = place.x + court.net(), .y = place.y, .angle = shuttleAngle, .landed = false},
        news.court.shuttleShown);
}

void CourtView::happened(const CourtEvent& event, const CourtState& now)
{
    const bool isMine = event.side == mine;
    const Vec2 place{toFloat(event.place.x) + court.net(), toFloat(event.place.y)};
    switch (event.kind) {
    case CourtEvent::steps:
        if (isMine)
            playSound(event.value == 0 ? "footstepR" : "footstepL");
        break;
    case CourtEvent::swings:
        swings(event, now);
        break;
    case CourtEvent::stroke:
        struck(event);
        break;
    case CourtEvent::missed:
        if (isMine)
            playSound("Hitair");
        break;
    case CourtEvent::landed:
        stage->landed({.place = place,
                       .effect = event.act == smashAct && event.value == 0
                                     ? either("impact1", "impact2")
                                     : nullptr});
        break;
    case CourtEvent::point:
        pointWon(event);
        break;
    case CourtEvent::serviceOver:
        runAction(sequence({delay(static_cast<float>(event.value) / 1000),
                            call([] { playSound("service over"); })}));
        break;
    default: // the boards'
        break;
    }
}

// Nobody stretches after a shuttle that his racket can't meet.
void CourtView::swings(const CourtEvent& event, const CourtState& now)
{
    constexpr Vec2 farthest{200, 340};
    const Type type{now.players[static_cast<int>(event.side)].animation};
    const bool serves = type == Type::serveLong || type == Type::serveShort;
    const Vec2 place{toFloat(event.place.x) + court.net(), toFloat(event.place.y)};
    MatchFigure& figure = figureOf(event.side);
    const Vec2 way = place - figure.getFeet();
    if ((serves || now.shuttleShown) && std::abs(way.x) < farthest.x &&
        std::abs(way.y) < farthest.y)
        figure.reachFor(place);
}

void CourtView::struck(const CourtEvent& event)
{
    const bool smashes = event.act == smashAct;
    const HitQuality quality{event.quality};
    const Stroke stroke{.side = standSide(event.side),
                        .act = smashes          ? ActType::smash
                               : event.act == 1 ? ActType::hitLong
                                                : ActType::hitShort,
                        .quality = quality,
                        .place = {toFloat(event.place.x) + court.net(), toFloat(event.place.y)},
                        .effect = smashes ? "BigSmash" : either("Hit1", "Hit2")};
    stage->struck(stroke);
    stage->showQuality(stroke, true);
    playSound(smashes              ? quality == HitQuality::perfect ? "Strong Smash" : "Smash"
              : event.side == mine ? "HitM"
                                   : "HitR");
}

void CourtView::pointWon(const CourtEvent& event)
{
    const bool isMine = event.side == mine;
    playSound(!isMine                                     ? "Crowd-Boo"
              : event.act == smashAct || event.value != 0 ? "Crowd-Cheering"
                                                          : "crowd_new2");
    const bool isLast = event.value == matchWon;
    stage->showCrowds(isMine, isLast, isLast);
    for (const Side side : {Side::left, Side::right})
        figureOf(side).feel(side == event.side);
}
