#pragma once

#include <memory>

#include <box2d/box2d.h>

#include "Classes/Match/Simulation/BaseEngine.h"
#include "Classes/Match/Simulation/BuoyancyController.h"

class ShapeCache;

// What a body is; stored as its user data.
enum class kBodyType { none = 0, birdie = 1, floor = 2, wall = 3, net = 4, fakeBirdie = 6 };

// Floor, wall or net, of a size in px, around the body's place.
void addBox(b2Body& body, float width, float height);

// A shuttle in the physics world: a light skirt that feels the air, and a heavy head in front of it
// that turns it into the flight.
class Box2dBirdie {
public:
    Box2dBirdie(b2World& world, b2BuoyancyController& air, const ShapeCache& shapes, bool isDecoy);

    // At rest at the place in px, turned by the angle in radians.
    void setBox2dPosition(engine::Vec2 position, float angle);

    b2Body* skirt = nullptr;
    b2Body* head = nullptr;
};

// The court as a physics world, with the net in its middle. Knows nothing of pictures: a match and
// the tool that measures strokes fly the same shuttle. Two engines don't share anything.
class Box2dEngine : public BaseEngine, private b2ContactListener {
public:
    // The shapes hold "shuttlecock2", the shuttle's skirt, and outlive the engine.
    Box2dEngine(float netX, const ShapeCache& shapes);

    void applyHit(engine::Vec2 impulse, engine::Vec2 position, float step) override;
    void createFakeBirdie(engine::Vec2 impulseA, engine::Vec2 impulseB, engine::Vec2 position,
                          float step) override;
    bool preCaculate(int count) override;
    const Trace& getBirdieTrace() const override { return trace; }
    const Trace& getBirdieTraceA() const override { return traceA; }
    const Trace& getBirdieTraceB() const override { return traceB; }

    // For looking at the bodies.
    b2World& getWorld() { return world; }

private:
    void createPhysicalWorld();
    void createBox(kBodyType kind, float width, float height, float x, float y);
    void applyImpulse(Box2dBirdie& birdie, engine::Vec2 impulse, engine::Vec2 position, float step,
                      Trace& into);
    void stepWorld();
    void BeginContact(b2Contact* contact) override;

    float netX;
    const ShapeCache& shapes;
    b2World world;
    b2BuoyancyController air;
    Box2dBirdie birdie;
    // Made by the first stroke that needs them.
    std::unique_ptr<Box2dBirdie> fakeA, fakeB;
    Trace trace, traceA, traceB;
    float step = 1 / 60.0f;
    bool flightOver = true, landed = false, hard = false;
};
