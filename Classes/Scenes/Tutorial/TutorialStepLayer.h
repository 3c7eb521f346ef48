#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// A page that explains a stroke before the match in which it is learned.
class TutorialStepLayer : public BaseLayer {
public:
    enum Page { skill = 3, middleHit = 4, qualityHit = 5 };

    static TutorialStepLayer* create(int page) { return engine::make<TutorialStepLayer>(page); }
    bool init(int page);

private:
    using BaseLayer::init;
    void btnCallBack();
    void deleteSelf();

    bool isLeaving = false;
    BackKeyEntry backKey;
};
