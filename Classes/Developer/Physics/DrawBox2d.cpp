#include "Classes/Developer/Physics/DrawBox2d.h"

#include "Classes/Match/Simulation/BaseEngine.h"
#include "engine/render/Sprite.h"
#include "engine/ui/Widgets.h"

#include <box2d/b2_draw.h>

#include <algorithm>
#include <cstdio>

using namespace engine;

namespace {

constexpr float lineRadius = 1, axisLength = 12;
constexpr Vec2 numbersPlace{130, 540};

struct ProfileLine {
    const char* name;
    float b2Profile::*milliseconds;
};
constexpr ProfileLine profileLines[] = {
    {"step", &b2Profile::step},
    {"collide", &b2Profile::collide},
    {"solve", &b2Profile::solve},
    {"solve init", &b2Profile::solveInit},
    {"solve velocity", &b2Profile::solveVelocity},
    {"solve position", &b2Profile::solvePosition},
    {"solveTOI", &b2Profile::solveTOI},
    {"broad-phase", &b2Profile::broadphase},
};

Vec2 toPixels(const b2Vec2& place)
{
    return {place.x * pixelsPerMetre, place.y * pixelsPerMetre};
}

Color toColor(const b2Color& color, float opacity = 1)
{
    const auto byte = [](float share) { return std::uint8_t(std::clamp(share, 0.0f, 1.0f) * 255); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a * opacity)};
}

// What the world asks for, as shapes of a node.
class Pen : public b2Draw {
public:
    explicit Pen(DrawNode& node) : node(node) {}

    void DrawPolygon(const b2Vec2* corners, int32 count, const b2Color& color) override
    {
        for (int32 i = 0; i < count; ++i)
            DrawSegment(corners[i], corners[(i + 1) % count], color);
    }
    void DrawSolidPolygon(const b2Vec2* corners, int32 count, const b2Color& color) override
    {
        std::vector<Vec2> outline;
        std::transform(corners, corners + count, std::back_inserter(outline), toPixels);
        node.polygon(outline, toColor(color, 0.5f));
        DrawPolygon(corners, count, color);
    }
    void DrawCircle(const b2Vec2& middle, float radius, const b2Color& color) override
    {
        node.dot(toPixels(middle), radius * pixelsPerMetre, toColor(color, 0.5f));
    }
    void DrawSolidCircle(const b2Vec2& middle, float radius, const b2Vec2& axis,
                         const b2Color& color) override
    {
        DrawCircle(middle, radius, color);
        DrawSegment(middle, middle + radius * axis, color);
    }
    void DrawSegment(const b2Vec2& from, const b2Vec2& to, const b2Color& color) override
    {
        node.segment(toPixels(from), toPixels(to), lineRadius, toColor(color));
    }
    void DrawTransform(const b2Transform& place) override
    {
        const float length = axisLength / pixelsPerMetre;
        DrawSegment(place.p, place.p + length * place.q.GetXAxis(), {1, 0, 0});
        DrawSegment(place.p, place.p + length * place.q.GetYAxis(), {0, 1, 0});
    }
    void DrawPoint(const b2Vec2& place, float size, const b2Color& color) override
    {
        node.dot(toPixels(place), size / 2, toColor(color));
    }

private:
    DrawNode& node;
};

} // namespace

bool DrawBox2d::init(b2World& shown)
{
    if (!Layer::init())
        return false;
    world = &shown;
    shapes = DrawNode::create();
    addChild(shapes);
    numbers = Text::create("", "", 15);
    numbers->enableOutline({10, 26, 60}, 2);
    numbers->setAlignment(Align::left);
    numbers->setAnchorPoint({0, 1});
    numbers->setPosition(numbersPlace);
    addChild(numbers);
    scheduleUpdate();
    return true;
}

void DrawBox2d::update(float)
{
    Step(settings);
}

void DrawBox2d::Step(const Settings& settings)
{
    Pen pen(*shapes);
    for (const auto& [wanted, flag] : {std::pair(settings.drawShapes, b2Draw::e_shapeBit),
                                       std::pair(settings.drawJoints, b2Draw::e_jointBit),
                                       std::pair(settings.drawAABBs, b2Draw::e_aabbBit),
                                       std::pair(settings.drawPairs, b2Draw::e_pairBit),
                                       std::pair(settings.drawCOMs, b2Draw::e_centerOfMassBit)})
        if (wanted)
            pen.AppendFlags(flag);
    shapes->clear();
    world->SetDebugDraw(&pen);
    world->DebugDraw();
    world->SetDebugDraw(nullptr);
    numbers->setString(describe(settings));
}

std::string DrawBox2d::describe(const Settings& settings)
{
    std::string text;
    const auto line = [&text](const char* format, auto... values) {
        char written[200];
        std::snprintf(written, sizeof written, format, values...);
        text += std::string(written) + "\n";
    };
    if (settings.pause)
        line("%s", "****PAUSED****");
    if (settings.drawStats) {
        line("bodies/contacts/joints = %d/%d/%d", world->GetBodyCount(), world->GetContactCount(),
             world->GetJointCount());
        line("proxies/height/balance/quality = %d/%d/%d/%g", world->GetProxyCount(),
             world->GetTreeHeight(), world->GetTreeBalance(), double(world->GetTreeQuality()));
    }
    const b2Profile& now = world->GetProfile();
    ++steps;
    for (const auto& [name, part] : profileLines) {
        total.*part += now.*part;
        longest.*part = std::max(longest.*part, now.*part);
        if (settings.drawProfile)
            line("%s [ave] (max) = %5.2f [%6.2f] (%6.2f)", name, double(now.*part),
                 double(total.*part / float(steps)), double(longest.*part));
    }
    return text;
}
