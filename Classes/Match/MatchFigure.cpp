#include "Classes/Match/MatchFigure.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Match/PlayerAnimate.h"
#include "Classes/Scenes/Common/LoadEffect.h"

#include <utility>

using namespace engine;

namespace {

constexpr float figureScale = 0.6f;
// A jump of this height leaves a fifth of the shadow.
constexpr float highestJump = 150;
constexpr float lightAhead = 20;

// Types of runs to smaller and larger x, free, tired and about to serve; and the px a frame at
// which their feet, forwards and backwards, stay where they stand.
constexpr struct {
    GameAnimationType toLeft, toRight;
    float forwards, backwards;
} runs[] = {{GameAnimationType::moveLeft, GameAnimationType::moveRight, 6.3f, 4.8f},
            {GameAnimationType::moveLeftTired, GameAnimationType::moveRightTired, 2, 2},
            {GameAnimationType::serveMoveLeft, GameAnimationType::serveMoveRight, 6.3f, 4.8f}};

constexpr const char* lights[] = {
    "PassiveSkill_Agility", "PassiveSkill_Agility", "PassiveSkill_Endurance",
    "PassiveSkill_Power",   "ActiveSkill",          "PassiveSkill_Endurance"};

bool stands(GameAnimationType type)
{
    return type == GameAnimationType::ready || type == GameAnimationType::readyTired;
}

} // namespace

MatchFigure::MatchFigure(Node* court, StandSide side, CharacterData& who)
    : court(court), side(side), skill(who.getParticipant().skill), figure(PlayerAnimate::create()),
      shadow(Sprite::create("Shadow.png"))
{
    court->addChild(shadow, side == StandSide::left ? 0 : 1);
    figure->setRatio(float(sign(side)) * figureScale, figureScale);
    who.setAnimate(figure->getSkeleton());
    setMirrored(false);
    court->addChild(figure, 3);
    for (const auto after : {GameAnimationType::pointWon, GameAnimationType::pointLost})
        for (const auto stance : {GameAnimationType::ready, GameAnimationType::readyTired})
            figure->setMix(after, stance, 0.15f);
    figure->setAnimationEndCallBack([this](GameAnimationType ended) {
        if (ended != feeling)
            return;
        feeling = GameAnimationType::none;
        figure->displayAnimation(wanted, wantedLoops);
    });
}

void MatchFigure::setVisible(bool visible)
{
    figure->setVisible(visible);
    shadow->setVisible(visible);
}

void MatchFigure::setMirrored(bool mirrored)
{
    figure->setName((side == StandSide::left) != mirrored ? "leftFigure" : "rightFigure");
}

void MatchFigure::follow(Vec2 feet)
{
    if (stride > 0)
        figure->setAniSpeed(std::clamp(std::abs(feet.x - getFeet().x) / stride, 0.5f, 2.0f));
    figure->setPosition(feet);
    shadow->setPosition(feet.x, Court::ground);
    shadow->setScale(1 - 0.8f * (feet.y - Court::ground) / highestJump);
    if (lightBelow)
        lightBelow->setPosition(feet.x + lightAhead, Court::ground);
}

Vec2 MatchFigure::getFeet() const
{
    return figure->getPosition();
}

void MatchFigure::play(GameAnimationType animation, bool loop)
{
    if (stride > 0)
        setSpeed(1);
    stride = 0;
    wanted = animation;
    wantedLoops = loop;
    if (stands(animation) && feeling != GameAnimationType::none) {
        figure->displayAnimation(feeling, false);
        return;
    }
    for (const auto& run : runs) {
        if (animation != run.toLeft && animation != run.toRight)
            continue;
        // The match names a direction on the court. Who looks to the left runs forwards to the
        // left.
        if (side == StandSide::right)
            animation = animation == run.toLeft ? run.toRight : run.toLeft;
        stride = animation == run.toRight ? run.forwards : run.backwards;
        break;
    }
    figure->displayAnimation(animation, loop);
}

void MatchFigure::feel(bool won)
{
    feeling = won ? GameAnimationType::pointWon : GameAnimationType::pointLost;
    if (stands(wanted))
        play(wanted, wantedLoops);
}

void MatchFigure::calmDown()
{
    if (std::exchange(feeling, GameAnimationType::none) != GameAnimationType::none &&
        stands(wanted))
        play(wanted, wantedLoops);
}

void MatchFigure::setSpeed(float scale)
{
    figure->setAniSpeed(scale);
}

void MatchFigure::reachFor(Vec2 shuttle)
{
    figure->reachFor(shuttle);
}

LoadEffect* MatchFigure::makeLight(const char* end) const
{
    const auto type = static_cast<std::size_t>(skill);
    const char* name = type < std::size(lights) ? lights[type] : "ActiveSkill";
    return LoadEffect::createEffect(std::string("VFX_") + name + end);
}

void MatchFigure::turnSkill(bool on)
{
    if (on && !lightBelow) {
        lightBelow = makeLight("_Bot.csb");
        lightAbove = makeLight("_Top.csb");
        if (lightBelow) {
            lightBelow->setPosition(getFeet().x + lightAhead, Court::ground);
            court->addChild(lightBelow, 1);
        }
        if (lightAbove)
            figure->addChild(lightAbove);
    }
    for (LoadEffect* light : {lightBelow, lightAbove}) {
        if (!light)
            continue;
        if (on)
            light->playThenLoop("start", "loop");
        else
            light->pushFrames("stop", false);
    }
}
