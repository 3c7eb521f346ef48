#pragma once

#include "engine/scene/Node.h"

// What the entries of the left column open; the main menu does it.
class Protocol_LeftItemsContainer {
public:
    virtual ~Protocol_LeftItemsContainer() = default;
    virtual void ProtocolLeftItemsContainer_showShop() = 0;
    virtual void ProtocolLeftItemsContainer_showTrophy() = 0;
    virtual void ProtocolLeftItemsContainer_showDailyTask() = 0;
    virtual void ProtocolLeftItemsContainer_showDailySignIn() = 0;
};

// The left column of the main menu: shop, trophies, daily tasks and sign-in, with what is new in
// each. It hangs down from its place.
// NOT_BUILT_YET: its entries.
class LeftItemsContainerNode : public engine::Node {
public:
    static LeftItemsContainerNode* create() { return engine::make<LeftItemsContainerNode>(); }
    void setDelegateOfLeftItems(Protocol_LeftItemsContainer*) {}
};
