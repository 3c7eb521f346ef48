#pragma once

#include "engine/scene/Node.h"

// The right column of the main menu: offers that end. It hangs down from its place.
// NOT_BUILT_YET: its entries.
class RightItemsContainerNode : public engine::Node {
public:
    static RightItemsContainerNode* create() { return engine::make<RightItemsContainerNode>(); }
};
