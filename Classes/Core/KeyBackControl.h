#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>

// The phone's back key closes what is in front. Who opens pushes a handler, which closes him again;
// the key runs the one on top. Pop-ups use a BackKeyEntry, which goes with them.
class KeyBackControl {
public:
    using Handler = std::function<void()>;

    // While the top entry has the same name, nothing happens.
    void pushKeyBackCallFunc(const std::string& name, Handler handler);
    void popKeyBackCallFunc();
    // The handler takes its entry away itself.
    void keyBackCalled();
    void clear();
    std::size_t count();

private:
    friend class BackKeyEntry;
    struct Entry {
        std::string name;
        Handler handler;
        // Taken away by its owner, wherever it stands.
        bool gone = false;
    };
    void sweep();
    std::deque<std::shared_ptr<Entry>> entries;
};

// What is in front of the player closes. Before the login nothing does.
void backKeyPressed();

// One owner's place on the stack. It leaves with its owner, and takes no other's place with it:
// pop-ups may close in any order, and may outlive the stack.
class BackKeyEntry {
public:
    BackKeyEntry() = default;
    BackKeyEntry(const BackKeyEntry&) = delete;
    BackKeyEntry& operator=(const BackKeyEntry&) = delete;
    ~BackKeyEntry() { remove(); }

    // Without a stack (before the login) the key does nothing.
    void push(KeyBackControl* stack, const std::string& name, KeyBackControl::Handler handler);
    void remove();

private:
    std::shared_ptr<KeyBackControl::Entry> entry;
};
