#include "Classes/Developer/Physics/Box2dSprite.h"

#include "engine/files/Files.h"

#include <numbers>
#include <vector>

using namespace engine;

namespace {

constexpr float degrees = 180 / std::numbers::pi_v<float>;

b2Vec2 toMetres(Vec2 place)
{
    return {place.x / pixelsPerMetre, place.y / pixelsPerMetre};
}

} // namespace

const ShapeCache& Box2dSprite::getShapes()
{
    static const ShapeCache shapes = [] {
        ShapeCache read;
        read.load(files().readText("Physics.plist"));
        return read;
    }();
    return shapes;
}

Box2dSprite* Box2dSprite::create(kBodyType kind, const b2BodyDef& definition, Sprite* picture,
                                 const b2FixtureDef& fixture, b2World& world)
{
    auto* sprite = make<Box2dSprite>();
    b2Body* body = world.CreateBody(&definition);
    body->CreateFixture(&fixture);
    sprite->bind(kind, *body, picture);
    return sprite;
}

Box2dSprite* Box2dSprite::create(kBodyType kind, const b2BodyDef& definition, Sprite* picture,
                                 const std::string& shape, b2World& world)
{
    auto* sprite = make<Box2dSprite>();
    b2Body* body = world.CreateBody(&definition);
    getShapes().addFixtures(*body, shape);
    sprite->bind(kind, *body, picture);
    sprite->follow();
    return sprite;
}

Box2dSprite* Box2dSprite::createBox(kBodyType kind, float width, float height, float x, float y,
                                    b2World& world)
{
    b2BodyDef definition;
    definition.position = toMetres({x, y});
    auto* sprite = make<Box2dSprite>();
    b2Body* body = world.CreateBody(&definition);
    addBox(*body, width, height);
    sprite->bind(kind, *body, nullptr);
    return sprite;
}

void Box2dSprite::bind(kBodyType newKind, b2Body& newBody, Sprite* picture)
{
    kind = newKind;
    body = &newBody;
    body->GetUserData().pointer = reinterpret_cast<std::uintptr_t>(this);
    if (!picture)
        return;
    const Size size = picture->getContentSize();
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    picture->setPosition(size.width / 2, size.height / 2);
    addChild(picture);
}

void Box2dSprite::setBox2dPosition(Vec2 position, float angle)
{
    setPosition(position);
    body->SetTransform(toMetres(position), angle);
}

void Box2dSprite::setBox2dScale(float factor, b2Body& body)
{
    for (b2Fixture* fixture = body.GetFixtureList(); fixture; fixture = fixture->GetNext()) {
        if (fixture->GetType() == b2Shape::e_circle) {
            auto& circle = static_cast<b2CircleShape&>(*fixture->GetShape());
            circle.m_radius *= factor;
            circle.m_p *= factor;
        } else if (fixture->GetType() == b2Shape::e_polygon) {
            auto& polygon = static_cast<b2PolygonShape&>(*fixture->GetShape());
            std::vector<b2Vec2> corners(polygon.m_vertices, polygon.m_vertices + polygon.m_count);
            for (b2Vec2& corner : corners)
                corner *= factor;
            polygon.Set(corners.data(), polygon.m_count);
        }
    }
    body.ResetMassData();
}

void Box2dSprite::follow()
{
    const b2Vec2& place = body->GetPosition();
    setPosition(place.x * pixelsPerMetre, place.y * pixelsPerMetre);
    setRotation(body->GetAngle() * -degrees);
}

void Box2dSprite::destroy()
{
    cleanup();
    body->GetWorld()->DestroyBody(body);
    removeFromParent();
}
