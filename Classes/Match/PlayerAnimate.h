#pragma once

#include "Classes/Match/RacketReach.h"
#include "Classes/Match/Simulation/AnimationTable.h"
#include "engine/render/Sprite.h"

#include <functional>
#include <optional>

namespace engine {
class Skeleton;
}

// A player's figure. It is asked for types of animations; which of a type's animations it shows is
// drawn by chance. Its feet are at its origin, and it looks to the right.
class PlayerAnimate : public engine::Sprite {
public:
    static PlayerAnimate* create() { return engine::make<PlayerAnimate>(); }
    bool init() override;

    // Once, from the open database, before the first figure is made.
    static void initAnimationData();

    // The type it shows already changes nothing, and neither does one without animations.
    void displayAnimation(GameAnimationType type, bool loop);
    void displayAnimation(int type, bool loop) { displayAnimation(GameAnimationType(type), loop); }
    GameAnimationType getCurrentType() const { return current; }
    // How long it takes from one movement to the other, where it doesn't change at once.
    void setMix(GameAnimationType a, GameAnimationType b, float seconds);
    void mixAll();
    void setAniSpeed(float scale);
    // A negative x turns the figure to the left.
    void setRatio(float x, float y);

    // The stroke that it shows meets the shuttle there, in its parent's space.
    void reachFor(engine::Vec2 place);

    // Shows something livelier after a while of standing.
    void enableBoredState();
    void disableBoredState();
    void showBoredState();

    void addShadow();

    // Hears of every pass that ends, before the figure goes on by itself.
    void setAnimationEndCallBack(std::function<void(GameAnimationType)> ended);

    // What is dressed.
    engine::Skeleton* getSkeleton() const { return skeleton; }

private:
    void passCompleted();

    engine::Skeleton* skeleton = nullptr; // a child
    GameAnimationType current = GameAnimationType::none;
    std::function<void(GameAnimationType)> onAnimationEnd;
    engine::Vec2 toShuttle() const;

    std::optional<RacketReach> reach;
    engine::Vec2 shuttle;
};
