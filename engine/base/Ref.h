#pragma once

#include <new>
#include <type_traits>
#include <utility>

namespace engine {

// Base of everything that is counted: nodes, actions, timelines, data holders. An object starts
// with one reference, which belongs to its maker; autorelease() gives that reference to the
// running turn of the frame loop, so that a fresh object lives until the turn ends unless somebody
// retains it. Main thread only.
class Ref {
public:
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;

    void retain() { ++references; }
    void release();
    // Releases once at the end of this turn.
    void autorelease();
    int getReferenceCount() const { return references; }

    // Counted objects alive in the process: a test compares it before and after.
    static long liveCount();

protected:
    Ref();
    virtual ~Ref();

private:
    int references = 1;
    // Shared with the weak handles; told when the object dies.
    struct Life;
    Life* life = nullptr;
    friend class WeakBase;
};

// Releases the autoreleased objects that nobody took. The frame loop calls it last in every turn.
void drainAutoreleased();

// Holds a counted object for as long as the handle lives.
template <class T> class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* object) : object(object) { take(); }
    Ptr(const Ptr& other) : object(other.object) { take(); }
    Ptr(Ptr&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ptr(const Ptr<U>& other) : object(other.get())
    {
        take();
    }
    ~Ptr() { drop(object); }
    Ptr& operator=(Ptr other) noexcept
    {
        std::swap(object, other.object);
        return *this;
    }

    T* get() const { return object; }
    T* operator->() const { return object; }
    T& operator*() const { return *object; }
    explicit operator bool() const { return object != nullptr; }
    void reset() { drop(std::exchange(object, nullptr)); }

private:
    void take()
    {
        if (object)
            object->retain();
    }
    static void drop(T* was)
    {
        if (was)
            was->release();
    }
    T* object = nullptr;
};
template <class T, class U> bool operator==(const Ptr<T>& a, const Ptr<U>& b)
{
    return a.get() == b.get();
}
template <class T> bool operator==(const Ptr<T>& a, const T* b)
{
    return a.get() == b;
}

// Knows whether an object still lives, without keeping it alive. What may outlive a screen (a
// server reply, a timer, a video's end) holds one of these. Main thread only.
class WeakBase {
public:
    WeakBase() = default;
    explicit WeakBase(Ref* object);
    WeakBase(const WeakBase& other);
    WeakBase& operator=(const WeakBase& other);
    ~WeakBase();

protected:
    Ref* alive() const;

private:
    Ref::Life* life = nullptr;
};

template <class T> class Weak : public WeakBase {
public:
    Weak() = default;
    Weak(T* object) : WeakBase(object) {}
    // Null once the object is gone.
    T* get() const { return static_cast<T*>(alive()); }
    explicit operator bool() const { return alive() != nullptr; }
};

// Makes an object the way the whole game does: without throwing, with its init(), and autoreleased.
// Null when init() refuses.
template <class T, class... Arguments> T* make(Arguments&&... arguments)
{
    T* object = new (std::nothrow) T();
    if (!object)
        return nullptr;
    if (!object->init(std::forward<Arguments>(arguments)...)) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

} // namespace engine
