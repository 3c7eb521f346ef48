/*
 * Collects what the host reports and hands it to listeners when deliver() runs. A touch that
 * begins is offered front to back; the records that claim it become the finger's holders, and
 * later phases go to these alone. Handlers may remove nodes or listeners, end touches or change
 * scenes, so the code walks copies, looks fingers up again after a call and keeps the current node
 * and listener alive meanwhile. Records are shared, and their removed flag tells a walk in
 * progress that one has been taken out.
 */
#include "engine/scene/Input.h"

#include "engine/scene/Director.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <map>
#include <string>

namespace engine {

namespace {
// One registration. The add() overloads fill exactly one of the three handles. The node is a bare
// pointer and isn't kept alive by the record.
struct Record {
    Node* node;
    TouchHandle single;
    MultiTouchHandle multi;
    KeyHandle keys;
    bool removed = false;

    // The listener's address serves as its identity for Input::remove(), whichever kind it is.
    const void* handle() const
    {
        return single ? (const void*)single.get() : multi ? (const void*)multi.get() : keys.get();
    }
};
using RecordPtr = std::shared_ptr<Record>;

// A finger that is down. It stays in the map without holders too, so that offerHeldTouches() can
// still find it.
struct Finger {
    Touch touch;
    std::vector<RecordPtr> holders;
};

// One queued event; kind decides which of the other fields mean something.
struct Happening {
    enum Kind { touch, key, text, deletion } kind;
    int finger = 0;
    TouchPhase phase = TouchPhase::began;
    Vec2 location;
    Key code = Key::none;
    bool pressed = false;
    std::string words;
};
} // namespace

struct Input::Machinery {
    std::vector<RecordPtr> records;
    std::map<int, Finger> fingers;
    std::vector<Happening> waiting;
    // Whose phase is being delivered, and of which finger: it ends that touch by itself.
    Record* speaking = nullptr;
    int speakingFinger = 0;
    bool ignoring = false;
    TextTarget* target = nullptr;

    std::vector<RecordPtr> of(Node* node) const
    {
        // The result shares the records, so callers can walk it while handlers change the main
        // list.
        std::vector<RecordPtr> found;
        for (const auto& record : records)
            if (record->node == node)
                found.push_back(record);
        return found;
    }

    // Listeners in the order of drawing, last drawn last.
    void collect(Node* node, bool shown, bool forKeys, std::vector<RecordPtr>& found) const
    {
        shown = shown && node->isVisible();
        // A hidden node hides its whole subtree from touches, but keys still reach it.
        if (!shown && !forKeys)
            return;
        bool self = false;
        const auto addSelf = [&] {
            self = true;
            // The flag spares a search through the records for nodes that never had a listener.
            if (!node->registered)
                return;
            for (const auto& record : records)
                if (record->node == node && bool(record->keys) == forKeys)
                    found.push_back(record);
        };
        for (Node* child : node->getChildren()) {
            // The node comes just before its first child with z of 0 or more, the same place where
            // Node::visit() draws it.
            if (!self && child->getLocalZOrder() >= 0)
                addSelf();
            collect(child, shown, forKeys, found);
        }
        if (!self)
            addSelf();
    }

    std::vector<RecordPtr> frontToBack(bool forKeys) const
    {
        std::vector<RecordPtr> found;
        if (Scene* scene = Director::get().getRunningScene())
            collect(scene, true, forKeys, found);
        std::reverse(found.begin(), found.end());
        // The stable sort keeps the reversed order among equals. With A, B and C drawn in that
        // order and C at global z -1, reversing gives C, B, A and sorting gives B, A, C.
        std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) {
            return a->node->getGlobalZOrder() > b->node->getGlobalZOrder();
        });
        return found;
    }

    void tell(const RecordPtr& record, TouchPhase phase, const Touch& touch)
    {
        // Saved and put back, because a handler can cause another tell() for a different record or
        // finger.
        const auto last = std::exchange(speaking, record.get());
        const auto lastFinger = std::exchange(speakingFinger, touch.id);
        const Ptr<Node> alive(record->node);
        const auto call = [phase](const auto& listener, const auto& touches) {
            const auto& handler = phase == TouchPhase::moved   ? listener.moved
                                  : phase == TouchPhase::ended ? listener.ended
                                                               : listener.cancelled;
            if (handler)
                handler(touches);
        };
        // The local copy keeps the listener, and thus the handler that is running, alive even if
        // the handler removes it.
        if (const TouchHandle single = record->single)
            call(*single, touch);
        else if (const MultiTouchHandle multi = record->multi)
            call(*multi, std::vector{touch});
        speaking = last;
        speakingFinger = lastFinger;
    }

    void begin(int id, Vec2 location)
    {
        // The host began the same finger again without ending it: the earlier touch is cancelled,
        // so its holders still get their last phase.
        if (fingers.count(id))
            finish(id, TouchPhase::cancelled);
        const Touch touch{id, location, location, location};
        fingers[id].touch = touch;
        for (const auto& record : frontToBack(false)) {
            // The list was made before the first call, and an earlier listener may have removed
            // this one or taken its node off the screen.
            if (record->removed || !record->node->isRunning())
                continue;
            const Ptr<Node> alive(record->node);
            const auto last = std::exchange(speaking, record.get());
            const auto lastFinger = std::exchange(speakingFinger, id);
            bool claimed = false;
            bool swallowed = false;
            if (const MultiTouchHandle listener = record->multi) {
                if (listener->began)
                    listener->began({touch});
                // A listener for many touches claims each finger, even without a began handler,
                // and doesn't stop those behind it.
                claimed = true;
            } else if (const TouchHandle listener = record->single) {
                claimed = listener->began && listener->began(touch);
                swallowed = claimed && listener->swallow;
            }
            speaking = last;
            speakingFinger = lastFinger;
            const auto finger = fingers.find(id);
            // A scene change or an interruption inside the call ended this touch.
            if (finger == fingers.end())
                return;
            // A listener that was removed or left the screen inside its own began doesn't become a
            // holder.
            if (claimed && !record->removed && record->node->isRunning())
                finger->second.holders.push_back(record);
            if (swallowed)
                return;
        }
    }

    void move(int id, Vec2 location)
    {
        const auto finger = fingers.find(id);
        if (finger == fingers.end() || finger->second.touch.location == location)
            return;
        Touch& touch = finger->second.touch;
        touch.previous = touch.location;
        touch.location = location;
        // Copies, as a handler may end this touch or change its holders. holds() then checks
        // before each call that the record still has the finger.
        const Touch now = touch;
        const auto holders = finger->second.holders;
        for (const auto& record : holders)
            if (!record->removed && holds(id, record))
                tell(record, TouchPhase::moved, now);
    }

    bool holds(int id, const RecordPtr& record) const
    {
        const auto finger = fingers.find(id);
        return finger != fingers.end() &&
               std::find(finger->second.holders.begin(), finger->second.holders.end(), record) !=
                   finger->second.holders.end();
    }

    void finish(int id, TouchPhase phase)
    {
        // One by one: when a holder takes another one's node away, that one is told, too.
        for (auto found = fingers.find(id); found != fingers.end(); found = fingers.find(id)) {
            auto& holders = found->second.holders;
            if (holders.empty()) {
                fingers.erase(found);
                return;
            }
            const RecordPtr record = holders.front();
            const Touch touch = found->second.touch;
            // Taken out before it is told: if the handler removes its own listener, letGo() finds
            // nothing left to cancel.
            holders.erase(holders.begin());
            tell(record, phase, touch);
        }
    }

    // The node goes, or its listener: whoever holds a touch learns that it is over.
    void letGo(const RecordPtr& record)
    {
        // Gathered first and told afterwards, since handlers may change the map of fingers.
        std::vector<Touch> held;
        for (auto& [id, finger] : fingers)
            if (std::erase(finger.holders, record))
                held.push_back(finger.touch);
        // If a listener holds fingers 1 and 2 and removes itself while handling a move of finger
        // 1, it is told of a cancel for finger 2 alone.
        for (const Touch& touch : held)
            if (record.get() != speaking || touch.id != speakingFinger)
                tell(record, TouchPhase::cancelled, touch);
    }

    template <class Condition> void remove(Condition condition)
    {
        std::vector<RecordPtr> gone;
        // The records leave the list before a handler is called, so that handlers may add or
        // remove others without disturbing this pass.
        std::erase_if(records, [&](const RecordPtr& record) {
            if (!condition(*record))
                return false;
            gone.push_back(record);
            return true;
        });
        for (const auto& record : gone) {
            letGo(record);
            record->removed = true;
        }
    }

    void key(Key code, bool pressed)
    {
        // One event goes through the whole chain, so a stop() in one handler is seen here right
        // after its call.
        KeyEvent event{code};
        for (const auto& record : frontToBack(true)) {
            if (record->removed || !record->node->isRunning())
                continue;
            const Ptr<Node> alive(record->node);
            const KeyHandle listener = record->keys;
            const auto& call = pressed ? listener->pressed : listener->released;
            if (call)
                call(code, event);
            if (event.stopped)
                return;
        }
    }
};

Input::Input() : m(std::make_unique<Machinery>()) {}
Input::~Input() = default;

void Input::add(Node* node, TouchHandle listener)
{
    // Makes collect() look at the node, and makes the node's cleanup and destructor drop its
    // records.
    node->registered = true;
    m->records.push_back(std::make_shared<Record>(Record{node, std::move(listener), {}, {}}));
}

void Input::add(Node* node, MultiTouchHandle listener)
{
    node->registered = true;
    m->records.push_back(std::make_shared<Record>(Record{node, {}, std::move(listener), {}}));
}

void Input::add(Node* node, KeyHandle listener)
{
    node->registered = true;
    m->records.push_back(std::make_shared<Record>(Record{node, {}, {}, std::move(listener)}));
}

void Input::remove(const void* listener)
{
    m->remove([&](const Record& record) { return record.handle() == listener; });
}

void Input::removeOf(Node* node)
{
    m->remove([&](const Record& record) { return record.node == node; });
}

void Input::removeAll()
{
    m->remove([](const Record&) { return true; });
}

std::size_t Input::count() const
{
    return m->records.size();
}

void Input::releaseOf(Node* node)
{
    // The records stay, so the node listens again once it is back in the running scene.
    for (const auto& record : m->of(node))
        m->letGo(record);
}

void Input::touch(int finger, TouchPhase phase, Vec2 location)
{
    m->waiting.push_back({Happening::touch, finger, phase, location, {}, {}, {}});
}

void Input::key(Key key, bool pressed)
{
    m->waiting.push_back({Happening::key, 0, {}, {}, key, pressed, {}});
}

void Input::text(const char* utf8)
{
    m->waiting.push_back({Happening::text, 0, {}, {}, {}, {}, utf8});
}

void Input::deleteBackward()
{
    m->waiting.push_back({Happening::deletion, 0, {}, {}, {}, {}, {}});
}

void Input::deliver()
{
    if (m->waiting.empty())
        return;
    std::vector<Happening> now;
    // What handlers queue during delivery lands in the emptied list and waits for the next call.
    now.swap(m->waiting);
    for (const auto& what : now) {
        switch (what.kind) {
        case Happening::touch:
            if (what.phase == TouchPhase::began) {
                // An ignored finger isn't entered, so its later moves and its end do nothing, even
                // if ignoring stops before it is lifted.
                if (!m->ignoring)
                    m->begin(what.finger, what.location);
            } else {
                // An end at a new place is told as a move first. From (10, 10) to an end at (12,
                // 10), holders get moved and then ended, both with (12, 10).
                if (what.phase != TouchPhase::cancelled)
                    m->move(what.finger, what.location);
                if (what.phase != TouchPhase::moved)
                    m->finish(what.finger, what.phase);
            }
            break;
        case Happening::key:
            if (!m->ignoring)
                m->key(what.code, what.pressed);
            break;
        case Happening::text:
            // Looked up for each event, since an earlier one may have changed the target.
            if (m->target)
                m->target->insertText(what.words.c_str());
            break;
        case Happening::deletion:
            if (m->target)
                m->target->deleteBackward();
            break;
        }
    }
}

void Input::cancelTouches()
{
    // finish() erases the finger, so starting again from the first one is sound whatever the
    // handlers did to the map.
    while (!m->fingers.empty())
        m->finish(m->fingers.begin()->first, TouchPhase::cancelled);
}

void Input::offerHeldTouches(Node* node)
{
    std::vector<Touch> free;
    for (const auto& [id, finger] : m->fingers)
        if (finger.holders.empty())
            free.push_back(finger.touch);
    const auto listeners = m->of(node);
    for (const Touch& touch : free)
        for (const auto& record : listeners) {
            const TouchHandle listener = record->single;
            // Listeners for many touches are passed over. The touch still carries its original
            // start, not the place where it is now.
            if (!listener || record->removed || !listener->began || !listener->began(touch))
                continue;
            if (const auto finger = m->fingers.find(touch.id); finger != m->fingers.end())
                finger->second.holders.push_back(record);
        }
}

void Input::setIgnoring(bool ignore)
{
    m->ignoring = ignore;
}

void Input::setTextTarget(TextTarget* target)
{
    // A bare pointer that deliver() uses later: the target has to be unset before it is destroyed.
    m->target = target;
}

Input::TextTarget* Input::getTextTarget() const
{
    return m->target;
}

} // namespace engine
