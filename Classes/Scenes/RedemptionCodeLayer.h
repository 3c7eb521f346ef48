#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

namespace engine {
class TextField;
}

// Takes a code that is worth coins.
class RedemptionCodeLayer : public BaseLayer {
public:
    static RedemptionCodeLayer* create() { return engine::make<RedemptionCodeLayer>(); }
    bool init() override;

private:
    void send();
    void showRefused();

    engine::TextField* field = nullptr;
    engine::Node* spinner = nullptr; // a child, while the host answers
    BackKeyEntry backKey;
};
