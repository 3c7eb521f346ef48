#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include <box2d/box2d.h>

// Named body shapes, read from a property list, so that the outline of the shuttle can be drawn and
// weighed without touching code. Each name holds a list of convex polygons in pixels, with the
// material of each. 32 px make a metre.
class ShapeCache {
public:
    // Adds the shapes of a property list's text. False, with nothing added, when it is malformed.
    bool load(std::string_view propertyList);

    // Gives the body every polygon of the named shape. False when there is no such shape.
    bool addFixtures(b2Body& body, const std::string& name) const;

private:
    struct Part {
        b2PolygonShape polygon;
        float density = 0, friction = 0, restitution = 0;
        b2Filter filter;
    };
    std::map<std::string, std::vector<Part>> shapes;
};
