#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Events/Lottery.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// The lucky wheel. Its pointer runs to the prize that the player already has; no touch counts until
// he has seen it.
class LotteryLayer : public BaseLayer {
public:
    static LotteryLayer* create(std::function<void()> closed = {})
    {
        return engine::make<LotteryLayer>(std::move(closed));
    }
    bool init(std::function<void()> closed);

private:
    using BaseLayer::init;
    void reset();
    void showDay();
    void spin();
    void turnTo(const Lottery::Prize& prize);
    void close();

    std::function<void()> onClose;
    BackKeyEntry backKey;
    bool busy = false;
};
