#pragma once

#include "Classes/Developer/Physics/Box2dSprite.h"

// The older shuttle: a picture on the same two bodies as the match's, from before there was air.
class Birdie : public Box2dSprite {
public:
    static Birdie* create(b2World& world) { return engine::make<Birdie>(world); }
    bool init(b2World& world);

    // At rest
    void setBox2dPosition(engine::Vec2 position, float angle) override;
    void destroy() override;

private:
    using Box2dSprite::init;
    b2Body* head = nullptr;
};
