#pragma once

#include <vector>

#include <box2d/box2d.h>

// Air as a fluid that fills the court up to a surface: it lifts a body a little, and damps its
// motion and its spin. The physics library has no such thing, so that step() has to be called right
// before each step of the world.
class b2BuoyancyController {
public:
    // The fluid lies where dot(normal, point) < offset.
    b2Vec2 normal{0, 1};
    float offset = 0;
    float density = 0;
    b2Vec2 velocity{0, 0};
    float linearDrag = 0;
    float angularDrag = 0;
    bool useDensity = false;
    b2Vec2 gravity{0, 0};

    void AddBody(b2Body* body) { bodies.push_back(body); }
    void RemoveBody(b2Body* body);
    void Clear() { bodies.clear(); }

    void Step();

private:
    std::vector<b2Body*> bodies;
};

// The area of a shape below the surface, and the middle of that area in the world.
float submergedArea(const b2Shape& shape, const b2Vec2& normal, float offset,
                    const b2Transform& place, b2Vec2& middle);
