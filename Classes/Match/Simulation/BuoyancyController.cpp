/*
 * Finds how much of each awake body lies under the fluid's surface and pushes it accordingly.
 * Step() sums area and middle over a body's fixtures through submergedArea(), which clips polygons
 * and cuts circles by formula. From these sums come a lift against gravity, a drag against the
 * motion relative to the fluid, and a torque against the spin.
 */
#include "Classes/Match/Simulation/BuoyancyController.h"

#include <algorithm>
#include <cfloat>

namespace {

// The middle is left as a sum, weighted by area.
float areaOf(const b2Vec2* corners, int count, b2Vec2& weighted)
{
    float area = 0;
    weighted.SetZero();
    for (int i = 1; i + 1 < count; ++i) {
        // The polygon is a fan of triangles from corner 0, each weighing in with the mean of its
        // corners. Parts are positive because Box2D keeps corners counterclockwise.
        const float part = 0.5f * b2Cross(corners[i] - corners[0], corners[i + 1] - corners[0]);
        area += part;
        weighted += part / 3 * (corners[0] + corners[i] + corners[i + 1]);
    }
    return area;
}

float polygonBelow(const b2PolygonShape& polygon, const b2Vec2& normal, float offset,
                   const b2Transform& place, b2Vec2& middle)
{
    // Clipping one convex polygon with one line adds at most one corner.
    b2Vec2 below[b2_maxPolygonVertices + 1];
    int count = 0;
    // Starting from the last corner has the closing edge clipped too.
    b2Vec2 from = b2Mul(place, polygon.m_vertices[polygon.m_count - 1]);
    float fromDepth = offset - b2Dot(normal, from);
    for (int i = 0; i < polygon.m_count; ++i) {
        const b2Vec2 to = b2Mul(place, polygon.m_vertices[i]);
        const float toDepth = offset - b2Dot(normal, to);
        // The edge crosses the surface where the depth is 0: depths of 3 and -1 put the new corner
        // 3/4 of the way along. The divisor can't be 0, as just one of the depths is positive.
        if ((fromDepth > 0) != (toDepth > 0))
            below[count++] = from + fromDepth / (fromDepth - toDepth) * (to - from);
        if (toDepth > 0)
            below[count++] = to;
        from = to;
        fromDepth = toDepth;
    }
    if (count < 3)
        return 0;
    b2Vec2 weighted;
    const float area = areaOf(below, count, weighted);
    if (area > 0)
        middle = 1 / area * weighted;
    return area;
}

float circleBelow(const b2CircleShape& circle, const b2Vec2& normal, float offset,
                  const b2Transform& place, b2Vec2& middle)
{
    const b2Vec2 centre = b2Mul(place, circle.m_p);
    const float r = circle.m_radius;
    const float depth = offset - b2Dot(normal, centre);
    if (depth <= -r)
        return 0;
    middle = centre;
    if (depth >= r)
        return b2_pi * r * r;
    const float chord = std::sqrt(r * r - depth * depth);
    // With the centre right on the surface, depth is 0 and chord is r: the area is half the disc,
    // and the middle sinks by about 0.42 r.
    const float area = r * r * (std::asin(depth / r) + b2_pi / 2) + depth * chord;
    middle -= 2.0f / 3 * chord * chord * chord / area * normal;
    return area;
}

} // namespace

float submergedArea(const b2Shape& shape, const b2Vec2& normal, float offset,
                    const b2Transform& place, b2Vec2& middle)
{
    switch (shape.GetType()) {
    case b2Shape::e_polygon:
        return polygonBelow(static_cast<const b2PolygonShape&>(shape), normal, offset, place,
                            middle);
    case b2Shape::e_circle:
        return circleBelow(static_cast<const b2CircleShape&>(shape), normal, offset, place, middle);
    default:
        return 0;
    }
}

// Bodies are held as bare pointers, so one has to be removed before the world destroys it. A body
// added twice is pushed twice, and both entries go here.
void b2BuoyancyController::RemoveBody(b2Body* body)
{
    std::erase(bodies, body);
}

void b2BuoyancyController::Step()
{
    for (b2Body* body : bodies) {
        if (!body->IsAwake())
            continue;
        float area = 0, mass = 0;
        b2Vec2 areaMiddle(0, 0), massMiddle(0, 0);
        for (const b2Fixture* f = body->GetFixtureList(); f; f = f->GetNext()) {
            b2Vec2 middle(0, 0);
            const float part =
                submergedArea(*f->GetShape(), normal, offset, body->GetTransform(), middle);
            const float weight = part * (useDensity ? f->GetDensity() : 1);
            area += part;
            areaMiddle += part * middle;
            mass += weight;
            massMiddle += weight * middle;
        }
        // A body wholly above the surface has no area, and the divisions below would fail.
        if (area < FLT_EPSILON || mass < FLT_EPSILON)
            continue;
        areaMiddle *= 1 / area;
        massMiddle *= 1 / mass;

        // With gravity (0, -50), density 0.3 and an area of 2, the lift is 30 upwards.
        body->ApplyForce(-density * area * gravity, massMiddle, true);
        const b2Vec2 past = body->GetLinearVelocityFromWorldPoint(areaMiddle) - velocity;
        body->ApplyForce(-linearDrag * area * past, areaMiddle, true);
        body->ApplyTorque(-body->GetInertia() / body->GetMass() * area *
                              body->GetAngularVelocity() * angularDrag,
                          true);
    }
}
