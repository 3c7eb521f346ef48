#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

// A text over the whole screen. Closed, it stays in the scene unseen.
class PopUpConfirm_FullScreen : public BaseLayer {
public:
    static PopUpConfirm_FullScreen* create() { return engine::make<PopUpConfirm_FullScreen>(); }
    bool init() override;
    void setContentText(const std::string& text);
};
