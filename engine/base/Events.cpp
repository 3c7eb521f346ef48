/*
 * Keeps two lists of named callbacks and runs the matching ones directly on the caller's stack.
 * Each sender walks a copy made of shared pointers, so a callback may add or remove entries,
 * itself included, without breaking the walk or freeing the function that is running. Entries
 * added meanwhile are not part of that walk.
 */
#include "engine/base/Events.h"

#include "engine/base/Owner.h"
#include "engine/base/RemoveWhere.h"

#include <algorithm>

namespace engine {

struct CustomEventListener {
    std::string name;
    std::function<void(const CustomEvent&)> run;
    Owner* owner;
    bool removed = false;
};

CustomEvents& CustomEvents::get()
{
    // Never destroyed: late objects still take their listeners back.
    static auto* events = new CustomEvents();
    return *events;
}

CustomEventHandle CustomEvents::add(const std::string& name,
                                    std::function<void(const CustomEvent&)> listener, Owner* owner)
{
    if (owner)
        owner->registered = true;
    listeners.push_back(std::make_shared<CustomEventListener>(
        CustomEventListener{name, std::move(listener), owner}));
    return listeners.back();
}

void CustomEvents::dispatch(const std::string& name, void* data)
{
    // A copy: listeners may come and go meanwhile, and their owner may free the name.
    const std::string kept = name;
    std::vector<CustomEventHandle> now;
    for (const auto& listener : listeners)
        if (listener->name == kept)
            now.push_back(listener);
    for (const auto& listener : now) {
        // Tested before the owner is touched: an earlier listener may have removed this one and
        // let its owner go.
        if (listener->removed)
            continue;
        const Ptr<Owner> alive(listener->owner);
        listener->run({kept, data});
    }
}

void CustomEvents::remove(const CustomEventHandle& listener)
{
    // Compared by address, so another listener with the same name stays, and a null handle matches
    // nothing.
    removeWhere(listeners, [&](const auto& one) { return &one == listener.get(); });
}

void CustomEvents::removeNamed(const std::string& name)
{
    removeWhere(listeners, [&](const auto& one) { return one.name == name; });
}

void CustomEvents::removeOf(Owner* owner)
{
    // A null owner matches the listeners that were added without one.
    removeWhere(listeners, [&](const auto& one) { return one.owner == owner; });
}

void CustomEvents::removeAll()
{
    removeWhere(listeners, [](const auto&) { return true; });
}

struct NotificationCentre::Entry {
    const void* observer;
    std::string name;
    std::function<void(Ref*)> handler;
    bool removed = false;
};

NotificationCentre& NotificationCentre::get()
{
    // Never destroyed: observers unregister while the process ends.
    static auto* centre = new NotificationCentre();
    return *centre;
}

void NotificationCentre::addObserver(const void* observer, const std::string& name,
                                     std::function<void(Ref*)> handler)
{
    // Duplicates are not looked for: an observer added twice under one name is called twice for
    // each post.
    entries.push_back(std::make_shared<Entry>(Entry{observer, name, std::move(handler)}));
}

void NotificationCentre::post(const std::string& name, Ref* object)
{
    const std::string kept = name;
    const auto now = entries;
    for (const auto& entry : now)
        if (!entry->removed && entry->name == kept)
            entry->handler(object);
}

void NotificationCentre::removeObserver(const void* observer, const std::string& name)
{
    removeWhere(entries, [&](const Entry& entry) {
        // The bare address is compared, so an object with several bases must unregister through
        // the same pointer type it registered with.
        return entry.observer == observer && entry.name == name;
    });
}

void NotificationCentre::removeObserver(const void* observer)
{
    removeWhere(entries, [&](const Entry& entry) { return entry.observer == observer; });
}

} // namespace engine
