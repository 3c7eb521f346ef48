#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// Covers the scene while the server is asked, and takes touches and the back key. When that takes
// too long it offers the way back to the login.
class WaitingLayer : public BaseLayer {
public:
    static WaitingLayer* create() { return engine::make<WaitingLayer>(); }
    static WaitingLayer* createAndAddToScene(engine::Scene* scene, int z);
    bool init() override;

    void setCloseCallBack(std::function<void()> closed) { onClose = std::move(closed); }
    void closeAndRemoveFromParent();

private:
    void timeOutFunction();
    std::function<void()> onClose;
    BackKeyEntry backKey;
};
