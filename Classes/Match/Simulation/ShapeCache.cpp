#include "Classes/Match/Simulation/ShapeCache.h"

#include <limits>
#include <locale>
#include <sstream>

#include "Classes/Match/Simulation/BaseEngine.h"
#include "engine/files/PropertyList.h"

namespace {

// Corners in px, as "x y, x y, ...".
std::vector<b2Vec2> readCorners(const std::string& text)
{
    std::vector<b2Vec2> corners;
    std::istringstream in(text);
    in.imbue(std::locale::classic());
    for (b2Vec2 corner; in >> corner.x >> corner.y; in.ignore(1, ','))
        corners.push_back(1 / pixelsPerMetre * corner);
    return corners;
}

} // namespace

bool ShapeCache::load(std::string_view propertyList)
{
    const engine::Value list = engine::parsePropertyList(propertyList);
    std::map<std::string, std::vector<Part>> read;
    for (const auto& [name, parts] : list.asMap()) {
        for (const engine::Value& source : parts.asVector()) {
            const engine::ValueMap& values = source.asMap();
            bool fits = true;
            const auto value = [&]<class Number>(const char* key, Number otherwise) {
                const auto found = values.find(key);
                if (found == values.end())
                    return otherwise;
                const double given = found->second.asDouble();
                using Limits = std::numeric_limits<Number>;
                const bool good = given >= Limits::lowest() && given <= Limits::max();
                fits = fits && good;
                return good ? static_cast<Number>(given) : otherwise;
            };
            const auto outline = values.find("polygon");
            if (outline == values.end())
                return false;
            const auto corners = readCorners(outline->second.asString());
            if (corners.size() < 3 || corners.size() > b2_maxPolygonVertices)
                return false;

            Part part;
            part.polygon.Set(corners.data(), static_cast<int>(corners.size()));
            part.density = value("density", 1.0f);
            part.friction = value("friction", 0.5f);
            part.restitution = value("restitution", 0.0f);
            part.filter.categoryBits = value("category", uint16(1));
            part.filter.maskBits = value("mask", uint16(0xFFFF));
            part.filter.groupIndex = value("group", int16(0));
            if (!fits)
                return false;
            read[name].push_back(part);
        }
    }
    for (auto& [name, parts] : read)
        shapes[name] = std::move(parts);
    return !read.empty();
}

bool ShapeCache::addFixtures(b2Body& body, const std::string& name) const
{
    const auto found = shapes.find(name);
    if (found == shapes.end())
        return false;
    for (const auto& part : found->second) {
        b2FixtureDef fixture;
        fixture.shape = &part.polygon;
        fixture.density = part.density;
        fixture.friction = part.friction;
        fixture.restitution = part.restitution;
        fixture.filter = part.filter;
        body.CreateFixture(&fixture);
    }
    return true;
}
