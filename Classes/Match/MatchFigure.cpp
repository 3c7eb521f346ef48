#include "Classes/Match/MatchFigure.h"

#include "Classes/Character/CharacterData.h"
#include "Classes/Match/LoadEffect.h"
#include "Classes/Match/PlayerAnimate.h"

#include <utility>

using namespace engine;

namespace {

constexpr float figureScale = 0.6f;
// A jump of this height leaves a fifth of the shadow.
constexpr float highestJump = 150;
constexpr float lightAhead = 20;

// To smaller and larger x: free, tired, and about to serve
constexpr std::pair<int, int> runs[] = {{9, 11}, {10, 12}, {32, 31}};

constexpr const char* lights[] = {
    "PassiveSkill_Agility", "PassiveSkill_Agility", "PassiveSkill_Endurance",
    "PassiveSkill_Power",   "ActiveSkill",          "PassiveSkill_Endurance"};

} // namespace

MatchFigure::MatchFigure(Node* court, StandSide side, CharacterData& who)
    : court(court), side(side), skill(who.getParticipant().skill), figure(PlayerAnimate::create()),
      shadow(Sprite::create("Shadow.png"))
{
    court->addChild(shadow, side == StandSide::left ? 0 : 1);
    figure->setRatio(float(sign(side)) * figureScale, figureScale);
    who.setAnimate(figure->getSkeleton());
    court->addChild(figure, 3);
}

void MatchFigure::follow(Vec2 feet)
{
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

void MatchFigure::play(int animation, bool loop)
{
    // The match names a direction on the court. Who looks to the left runs forwards to the left.
    if (side == StandSide::right)
        for (const auto& [toLeft, toRight] : runs) {
            if (animation == toLeft || animation == toRight) {
                animation = toLeft + toRight - animation;
                break;
            }
        }
    figure->displayAnimation(animation, loop);
}

void MatchFigure::reachFor(Vec2 shuttle)
{
    figure->reachFor(shuttle);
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
