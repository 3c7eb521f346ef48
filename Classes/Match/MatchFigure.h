#pragma once

#include "Classes/Match/Simulation/AnimationTable.h"
#include "Classes/Match/Simulation/MatchTypes.h"

class CharacterData;
class LoadEffect;
class PlayerAnimate;
namespace engine {
class Node;
class Sprite;
} // namespace engine

// One participant as the court shows him: his figure, its shadow on the floor and the light of his
// skill. All of them belong to the court.
class MatchFigure {
public:
    MatchFigure(engine::Node* court, StandSide side, CharacterData& who);

    void setVisible(bool visible);
    // Scripts know him by the half of the screen that he stands on.
    void setMirrored(bool mirrored);
    void follow(engine::Vec2 feet);
    void play(GameAnimationType animation, bool loop);
    void setSpeed(float scale);
    // The stroke that it shows meets the shuttle there.
    void reachFor(engine::Vec2 shuttle);
    void turnSkill(bool on);
    // Joy or anger about a point, as soon as the figure stands; it never delays the next serve.
    void feel(bool won);
    // Whatever it felt, or was about to, is over.
    void calmDown();

    engine::Vec2 getFeet() const;

private:
    LoadEffect* makeLight(const char* end) const;

    engine::Node* court;
    const StandSide side;
    // The px a frame at which the run that it shows doesn't slide; 0 when it doesn't run.
    float stride = 0;
    // What the match asked for last, and what is to be shown before it.
    GameAnimationType wanted = GameAnimationType::idle;
    bool wantedLoops = false;
    GameAnimationType feeling = GameAnimationType::none;
    const SkillType skill;
    PlayerAnimate* figure;
    engine::Sprite* shadow;
    // Made when the skill is first used.
    LoadEffect* lightBelow = nullptr;
    LoadEffect* lightAbove = nullptr;
};
