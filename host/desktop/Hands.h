#pragma once

#include "engine/base/Geometry.h"

#include <map>
#include <string>

namespace engine {
class Node;
}

// The first visible node of that name in the running scene, or of names joined by "/", each below
// the one before. Null when there is none.
engine::Node* findShown(const std::string& name);

// Fingers that touch nodes by name, the way the window's touches come: what is covered stays
// covered.
class Hands {
public:
    // False when no such node is to be seen, or a finger is on it already.
    bool press(const std::string& name);
    // False when no finger is on it.
    bool release(const std::string& name);
    void tap(engine::Vec2 place);
    void tap(const std::string& name);

private:
    struct Finger {
        int id;
        engine::Vec2 place;
    };
    std::map<std::string, Finger> down;
};
