#pragma once

#include "engine/scene/Node.h"

// Asks the player to show a success to his friends.
// NOT_BUILT_YET: that question; it is empty.
class SharePopUp {
public:
    // The occasion, and how often it has happened.
    static engine::Node* create(int /*occasion*/, int /*count*/) { return engine::Node::create(); }
};
