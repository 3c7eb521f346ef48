#include "engine/base/Ref.h"

#include <vector>

namespace engine {

struct Ref::Life {
    Ref* object;
    // The weak handles, and the object itself.
    int holders;
};

namespace {
long live = 0;
// Never destroyed: singletons may release objects while the process ends.
std::vector<Ref*>& waiting()
{
    static auto* objects = new std::vector<Ref*>();
    return *objects;
}
} // namespace

Ref::Ref()
{
    ++live;
}

Ref::~Ref()
{
    --live;
    if (!life)
        return;
    life->object = nullptr;
    if (--life->holders == 0)
        delete life;
}

void Ref::release()
{
    if (--references > 0)
        return;
    // Weak handles must not find an object whose destructor already runs, and whoever holds it for
    // a moment inside that destructor must not end it once more.
    if (life)
        life->object = nullptr;
    references = 1 << 30;
    delete this;
}

void Ref::autorelease()
{
    waiting().push_back(this);
}

long Ref::liveCount()
{
    return live;
}

void drainAutoreleased()
{
    // Destructors may hand over more objects, which are freed in the same turn.
    while (!waiting().empty()) {
        std::vector<Ref*> now;
        now.swap(waiting());
        for (Ref* object : now)
            object->release();
    }
}

WeakBase::WeakBase(Ref* object)
{
    if (!object)
        return;
    if (!object->life)
        object->life = new Ref::Life{object, 1};
    life = object->life;
    ++life->holders;
}

WeakBase::WeakBase(const WeakBase& other) : life(other.life)
{
    if (life)
        ++life->holders;
}

WeakBase& WeakBase::operator=(const WeakBase& other)
{
    WeakBase copy(other);
    std::swap(life, copy.life);
    return *this;
}

WeakBase::~WeakBase()
{
    if (life && --life->holders == 0)
        delete life;
}

Ref* WeakBase::alive() const
{
    return life ? life->object : nullptr;
}

} // namespace engine
