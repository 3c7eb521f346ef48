#pragma once

#include <functional>

namespace engine {
class Node;
}
class SellPopUp;

// Shows single offers of the store. The callback runs when the player closes one.
class SellPopUpManager {
public:
    static SellPopUp* createSellPopUpLimitAndAddToParentWithLocalZorder(
        engine::Node* parent, int z, const std::function<void(bool bought)>& closed);
    static SellPopUp*
    createSellPopUpNoAdsAndAddToParentWithLocalZorder(engine::Node* parent, int z,
                                                      const std::function<void()>& closed);
};
