#pragma once

#include "engine/scene/Node.h"

#include <functional>

// Shows single offers of the store.
// NOT_BUILT_YET: the offers; none opens.
class SellPopUpManager {
public:
    // The starter pack. Null, and no callback, when there is none to show.
    static engine::Node* createSellPopUpLimitAndAddToParentWithLocalZorder(
        engine::Node* /*parent*/, int /*z*/, const std::function<void(bool bought)>& /*closed*/)
    {
        return nullptr;
    }
};
