/*
 * Flies a shuttle through a Box2D world and records a trace point per step, in px and degrees.
 * applyHit() has to come first: it clears the end flags and launches the shuttle, after which
 * preCaculate() steps the world until the flight is over. In a step the air adds its forces, the
 * world moves the bodies, and BeginContact() may report a landing from within that move. Decoys
 * fly in the same world and the same steps, but only the real shuttle decides when the flight
 * ends.
 */
#include "Classes/Match/Simulation/Box2dEngine.h"

#include <cmath>

#include "Classes/Match/Simulation/ShapeCache.h"

namespace {

constexpr float gravity = -50;
constexpr float airSurface = 25;
constexpr float hardLanding = 40, atRest = 1;
// What a landing leaves of the speed.
constexpr float keptAcross = 0.55f, keptUp = 0.35f;
// A shuttle that hasn't come down by now lies on the net. It lands there, so that play goes on.
constexpr std::size_t longestFlight = 1500;

kBodyType kindOf(const b2Fixture* fixture)
{
    return static_cast<kBodyType>(
        const_cast<b2Fixture*>(fixture)->GetBody()->GetUserData().pointer);
}

} // namespace

Box2dBirdie::Box2dBirdie(b2World& world, b2BuoyancyController& air, const ShapeCache& shapes,
                         bool isDecoy)
{
    b2BodyDef definition;
    definition.type = b2_dynamicBody;
    definition.position.Set(9.375f, 7.5f);
    definition.userData.pointer =
        static_cast<uintptr_t>(isDecoy ? kBodyType::fakeBirdie : kBodyType::birdie);
    skirt = world.CreateBody(&definition);
    shapes.addFixtures(*skirt, "shuttlecock2");
    air.AddBody(skirt);

    head = world.CreateBody(&definition);
    b2CircleShape ball;
    ball.m_radius = 0.3125f;
    b2FixtureDef fixture;
    fixture.shape = &ball;
    fixture.density = 2;
    fixture.friction = 0.5f;
    // Fixtures that share a negative group never collide, so the heads of the shuttle and its
    // decoys pass through each other.
    fixture.filter.groupIndex = -1;
    head->CreateFixture(&fixture);

    b2RevoluteJointDef joint;
    // Both bodies start at the same place, so the skirt's origin is pinned to the head's centre
    // and the skirt can swing around it.
    joint.Initialize(skirt, head, head->GetWorldCenter());
    world.CreateJoint(&joint);
}

void Box2dBirdie::setBox2dPosition(engine::Vec2 position, float angle)
{
    const b2Vec2 place(position.x / pixelsPerMetre, position.y / pixelsPerMetre);
    skirt->SetTransform(place, angle);
    head->SetTransform(place, 0);
    for (b2Body* body : {skirt, head}) {
        body->SetLinearVelocity({0, 0});
        body->SetAngularVelocity(0);
        // A sleeping body would keep touching the floor that it has left.
        body->SetAwake(true);
    }
}

// The shuttle's constructor already uses the world and the air, so both must stay declared before
// it in the class.
Box2dEngine::Box2dEngine(float netX, const ShapeCache& shapes)
    : netX(netX), shapes(shapes), world({0, gravity}), birdie(world, air, shapes, false)
{
    createPhysicalWorld();
}

void Box2dEngine::createPhysicalWorld()
{
    createBox(kBodyType::floor, 1800, 2, netX, 170);
    createBox(kBodyType::wall, 2, 1000, netX - 900, 670);
    createBox(kBodyType::wall, 2, 1000, netX + 900, 670);
    // Centred at 235 and 130 high, the net reaches from y = 170 to 300; its right edge is at netX.
    createBox(kBodyType::net, 4, 130, netX - 2, 235);

    air.offset = airSurface;
    air.density = 0.3f;
    air.linearDrag = 2;
    air.angularDrag = 6;
    air.gravity = world.GetGravity();

    world.SetContactListener(this);
}

void addBox(b2Body& body, float width, float height)
{
    b2PolygonShape box;
    box.SetAsBox(width / 2 / pixelsPerMetre, height / 2 / pixelsPerMetre);
    b2FixtureDef fixture;
    fixture.shape = &box;
    fixture.density = 10;
    fixture.friction = 1;
    fixture.restitution = 0.2f;
    body.CreateFixture(&fixture);
}

void Box2dEngine::createBox(kBodyType kind, float width, float height, float x, float y)
{
    b2BodyDef definition;
    definition.position.Set(x / pixelsPerMetre, y / pixelsPerMetre);
    definition.userData.pointer = static_cast<uintptr_t>(kind);
    addBox(*world.CreateBody(&definition), width, height);
}

void Box2dEngine::applyHit(engine::Vec2 impulse, engine::Vec2 position, float dt)
{
    flightOver = landed = hard = false;
    birdie.skirt->SetLinearDamping(0);
    applyImpulse(birdie, impulse, position, dt, trace);
}

void Box2dEngine::createFakeBirdie(engine::Vec2 impulseA, engine::Vec2 impulseB,
                                   engine::Vec2 position, float dt)
{
    for (auto* decoy : {&fakeA, &fakeB})
        if (!*decoy)
            *decoy = std::make_unique<Box2dBirdie>(world, air, shapes, true);
    applyImpulse(*fakeA, impulseA, position, dt, traceA);
    applyImpulse(*fakeB, impulseB, position, dt, traceB);
}

void Box2dEngine::applyImpulse(Box2dBirdie& shuttle, engine::Vec2 impulse, engine::Vec2 position,
                               float dt, Trace& into)
{
    into.clear();
    step = dt;
    // The head flies first: turned from hanging straight down into the direction of the stroke.
    const float angle = std::atan2(std::abs(impulse.x), -impulse.y);
    // An impulse of (30, 20) gives atan2(30, -20), about 2.16 rad or 124 degrees. Right of the net
    // the turn is mirrored by its sign.
    shuttle.setBox2dPosition(position, position.x > netX ? -angle : angle);
    shuttle.skirt->ApplyLinearImpulse({impulse.x, impulse.y}, shuttle.head->GetWorldCenter(), true);
}

bool Box2dEngine::preCaculate(int count)
{
    if (flightOver)
        return false;
    // The steps all run even when the flight ends among them, so a trace can hold points from
    // after the end. False means that nothing was stepped.
    for (int i = 0; i < count; ++i)
        stepWorld();
    return true;
}

void Box2dEngine::stepWorld()
{
    // Box2D uses up the forces in its step, so the air has to add them anew before each one.
    air.Step();
    world.Step(step, 1, 1);

    if (!landed && trace.size() >= longestFlight)
        landed = flightOver = true;

    // Decoy points carry the real shuttle's landed and hard flags, as a decoy's own contacts are
    // ignored.
    const auto point = [&](const Box2dBirdie& shuttle) {
        const b2Vec2 at = shuttle.skirt->GetPosition();
        return TracePoint{at.x * pixelsPerMetre, at.y * pixelsPerMetre,
                          shuttle.skirt->GetAngle() * -57.29578f, landed, hard};
    };
    trace.push_back(point(birdie));
    if (fakeA)
        traceA.push_back(point(*fakeA));
    if (fakeB)
        traceB.push_back(point(*fakeB));

    if (landed && birdie.skirt->GetLinearVelocity().Length() < atRest)
        flightOver = true;
}

void Box2dEngine::BeginContact(b2Contact* contact)
{
    const kBodyType a = kindOf(contact->GetFixtureA()), b = kindOf(contact->GetFixtureB());
    const auto ground = [](kBodyType kind) {
        return kind == kBodyType::floor || kind == kBodyType::wall;
    };
    // Box2D gives the two fixtures in either order, so both are tried. Touching the net is no
    // landing.
    if (!(a == kBodyType::birdie && ground(b)) && !(b == kBodyType::birdie && ground(a)))
        return;
    landed = true;
    const b2Vec2 speed = birdie.skirt->GetLinearVelocity();
    if (speed.Length() > hardLanding)
        hard = true;
    // Each new contact slows the shuttle again, until stepWorld() finds it at rest. A speed of
    // (30, -40) has length 50, which is hard, and becomes (16.5, -14).
    birdie.skirt->SetLinearVelocity({keptAcross * speed.x, keptUp * speed.y});
}
