#pragma once

#include "engine/base/Geometry.h"

#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Node;

// One finger, from its touch to its release. Locations are design units.
struct Touch {
    int id = 0;
    Vec2 location;
    Vec2 start;
    Vec2 previous;
};

enum class TouchPhase { began = 0, moved = 1, ended = 2, cancelled = 3 };

// Fixed numbers: screens and tests compare them.
enum class Key {
    none = 0,
    back = 6, // Android's back key, and Escape
    leftArrow = 26,
    rightArrow = 27,
    upArrow = 28,
    downArrow = 29,
    keypadEnter = 35,
    space = 59,
    fullStop = 74,
    digit0 = 76, // to 85 for the 9
    a = 124,     // to 149 for the z
    d = 127,
    j = 133,
    k = 134,
    l = 135,
};

// Listens to fingers on behalf of a node: it rests while the node is outside the running scene, and
// is asked in drawing order, front first. One object serves one finger at a time for each claim:
// only when `began` answers true do the other phases follow, and they always end with `ended` or
// `cancelled`.
struct TouchListener {
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved, ended, cancelled;
    // A claimed touch is seen by nobody below.
    bool swallow = false;
};

// All fingers at once, for screens that follow several in one place; swallows nothing.
struct MultiTouchListener {
    std::function<void(const std::vector<Touch>&)> began, moved, ended, cancelled;
};

struct KeyEvent {
    Key key;
    // Set by the layer that handled the key: nobody behind it is asked.
    bool stopped = false;
    void stop() { stopped = true; }
};

struct KeyListener {
    std::function<void(Key, KeyEvent&)> pressed, released;
};

using TouchHandle = std::shared_ptr<TouchListener>;
using MultiTouchHandle = std::shared_ptr<MultiTouchListener>;
using KeyHandle = std::shared_ptr<KeyListener>;

// Hands fingers and keys to the listeners of the nodes on the screen.
class Input {
public:
    Input();
    ~Input();

    void add(Node* node, TouchHandle listener);
    void add(Node* node, MultiTouchHandle listener);
    void add(Node* node, KeyHandle listener);
    // Any kind of listener. A touch that it holds is cancelled first.
    void remove(const void* listener);
    void removeOf(Node* node);
    // Widgets of the old screens fall silent; those made later react.
    void removeAll();
    std::size_t count() const;
    // The node leaves the screen: touches that it holds end as cancelled.
    void releaseOf(Node* node);

    // What the host saw. Delivered at the next turn of the frame loop.
    void touch(int finger, TouchPhase phase, Vec2 location);
    void key(Key key, bool pressed);
    void text(const char* utf8);
    void deleteBackward();

    // The frame loop calls these.
    void deliver();
    // Every held touch ends as cancelled: a call came in, or the scene changes.
    void cancelTouches();
    // Fingers that are down and held by nobody, as what covered the node is gone: they begin now
    // for its listeners.
    void offerHeldTouches(Node* node);
    // While a scene fades in, fingers and keys wait for nobody.
    void setIgnoring(bool ignore);

    // The text field that has the keyboard.
    struct TextTarget {
        virtual void insertText(const char* utf8) = 0;
        virtual void deleteBackward() = 0;
        virtual ~TextTarget() = default;
    };
    void setTextTarget(TextTarget* target);
    TextTarget* getTextTarget() const;

private:
    struct Machinery;
    std::unique_ptr<Machinery> m;
};

} // namespace engine
