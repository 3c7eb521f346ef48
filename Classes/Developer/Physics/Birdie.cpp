#include "Classes/Developer/Physics/Birdie.h"

bool Birdie::init(b2World& world)
{
    if (!init())
        return false;
    b2BuoyancyController none;
    const Box2dBirdie bodies(world, none, getShapes(), false);
    head = bodies.head;
    Sprite* picture = Sprite::create("Birdie.png");
    picture->setRotation(90); // it lies on its side
    bind(kBodyType::birdie, *bodies.skirt, picture);
    head->GetUserData() = getBody()->GetUserData();
    return true;
}

void Birdie::setBox2dPosition(engine::Vec2 position, float angle)
{
    Box2dSprite::setBox2dPosition(position, angle);
    head->SetTransform(getBody()->GetPosition(), 0);
    for (b2Body* body : {getBody(), head}) {
        body->SetLinearVelocity({0, 0});
        body->SetAngularVelocity(0);
        body->SetAwake(true);
    }
    head->GetWorld()->ClearForces();
}

void Birdie::destroy()
{
    head->GetWorld()->DestroyBody(head);
    Box2dSprite::destroy();
}
