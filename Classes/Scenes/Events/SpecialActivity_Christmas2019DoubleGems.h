#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// Tells that each pack of diamonds counts twice once, and leads to the shop.
class SpecialActivity_Christmas2019DoubleGems : public BaseLayer {
public:
    static SpecialActivity_Christmas2019DoubleGems*
    create(std::function<void(bool toShop)> closed = {})
    {
        return engine::make<SpecialActivity_Christmas2019DoubleGems>(std::move(closed));
    }
    bool init(std::function<void(bool toShop)> closed);

private:
    using BaseLayer::init;
    void close(bool toShop);

    std::function<void(bool toShop)> onClose;
    BackKeyEntry backKey;
};
