#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

// Tells players of the new version what it brings. No menu leads here today.
class NewVersionCompensateLayer : public BaseLayer {
public:
    // The second time he may also leave the test.
    static NewVersionCompensateLayer* create(bool isSecondEntry)
    {
        return engine::make<NewVersionCompensateLayer>(isSecondEntry);
    }
    bool init(bool isSecondEntry);

private:
    using BaseLayer::init;
    void fillTexts();
    void playButton_onFirstEnterClicked();
    void quitButtonClicked();
};

// The diamonds that thank them, once an account.
class CollectCompensationLayer : public BaseLayer {
public:
    static constexpr int diamonds = 100;

    static CollectCompensationLayer* create() { return engine::make<CollectCompensationLayer>(); }
    bool init() override;

private:
    void collectButtonClicked();
};
