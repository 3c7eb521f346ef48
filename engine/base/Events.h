#pragma once

#include "engine/base/Ref.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Owner;

// A named event for whoever listens. It carries an untyped pointer, valid during the dispatch only.
struct CustomEvent {
    const std::string& name;
    void* data;
};

using CustomEventHandle = std::shared_ptr<struct CustomEventListener>;

// Delivers custom events at once, on the caller's stack, in the order of adding. Listeners may come
// and go during a dispatch; a removed one is never called again. Main thread only.
class CustomEvents {
public:
    static CustomEvents& get();

    // Bound to a node, a listener ends with it; unbound, its owner removes it.
    CustomEventHandle add(const std::string& name, std::function<void(const CustomEvent&)> listener,
                          Owner* owner = nullptr);
    void dispatch(const std::string& name, void* data = nullptr);

    void remove(const CustomEventHandle& listener);
    void removeNamed(const std::string& name);
    void removeOf(Owner* owner);
    void removeAll();
    std::size_t count() const { return listeners.size(); }

private:
    std::vector<CustomEventHandle> listeners;
};

// Posts notes to observers by name. Observers are not retained: they unregister in their
// destructors. Main thread only.
class NotificationCentre {
public:
    static NotificationCentre& get();

    // The handler gets the object that was posted, possibly null.
    void addObserver(const void* observer, const std::string& name,
                     std::function<void(Ref*)> handler);
    // A counted observer may let itself go in its handler.
    template <class Observer>
    requires std::is_base_of_v<Ref, Observer>
    void addObserver(Observer* observer, const std::string& name, std::function<void(Ref*)> handler)
    {
        addObserver(static_cast<const void*>(observer), name,
                    [observer, handler = std::move(handler)](Ref* object) {
                        const Ptr<Observer> alive(observer);
                        handler(object);
                    });
    }
    void post(const std::string& name, Ref* object = nullptr);
    void removeObserver(const void* observer, const std::string& name);
    void removeObserver(const void* observer);

private:
    struct Entry;
    std::vector<std::shared_ptr<Entry>> entries;
};

} // namespace engine
