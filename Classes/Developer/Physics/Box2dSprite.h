#pragma once

#include "Classes/Match/Simulation/Box2dEngine.h"
#include "Classes/Match/Simulation/ShapeCache.h"
#include "engine/render/Sprite.h"

// A picture bound to a body, whose user data it is. The world outlives it.
class Box2dSprite : public engine::Sprite {
public:
    using Sprite::init;
    // The picture may be null, and stands in the middle. The shape is one of "Physics.plist".
    static Box2dSprite* create(kBodyType kind, const b2BodyDef& definition, engine::Sprite* picture,
                               const b2FixtureDef& fixture, b2World& world);
    static Box2dSprite* create(kBodyType kind, const b2BodyDef& definition, engine::Sprite* picture,
                               const std::string& shape, b2World& world);
    // One that never moves, in px.
    static Box2dSprite* createBox(kBodyType kind, float width, float height, float x, float y,
                                  b2World& world);
    static const ShapeCache& getShapes();

    // In px and radians
    virtual void setBox2dPosition(engine::Vec2 position, float angle);
    // Every shape of the body, around the body's own place
    static void setBox2dScale(float factor, b2Body& body);
    // The picture goes where the body is.
    void follow();
    // Takes the body with it.
    virtual void destroy();

    b2Body* getBody() const { return body; }
    kBodyType getKind() const { return kind; }

protected:
    void bind(kBodyType kind, b2Body& body, engine::Sprite* picture);

private:
    kBodyType kind = kBodyType::none;
    b2Body* body = nullptr;
};
