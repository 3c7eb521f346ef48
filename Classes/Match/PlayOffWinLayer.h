#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// Celebrates a new rank level. A new arena's picture then flies to where the menu shows it.
class PlayOffWinLayer : public BaseLayer {
public:
    static PlayOffWinLayer* create() { return engine::make<PlayOffWinLayer>(); }
    bool init() override;
    // When the picture lands on its twin in the menu, and when all is over.
    void setUpgradeAnimFinishedCallback(std::function<void()> arrived,
                                        std::function<void()> finished, engine::Node* twin);

private:
    void playUpgradeAnim();
    void flyArena();

    bool started = false;
    std::function<void()> onArrival, onFinished;
    engine::Ptr<engine::Node> target;
    BackKeyEntry backKey;
};
