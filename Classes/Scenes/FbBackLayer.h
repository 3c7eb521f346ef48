#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

// A small form for a suggestion, which goes to the phone. What the game's own server should read is
// written in HttpFeedBack.
class FbBackLayer : public BaseLayer {
public:
    static FbBackLayer* create() { return engine::make<FbBackLayer>(); }
    bool init() override;

private:
    void sendMailCallBack();
};
