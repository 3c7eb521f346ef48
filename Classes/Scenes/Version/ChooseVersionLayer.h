#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

// Asks whether the player wants to try the new version. No menu leads here today.
class ChooseVersionLayer : public BaseLayer {
public:
    // At the start of the game; otherwise the old version is where he comes from.
    static ChooseVersionLayer* create(bool atStart)
    {
        return engine::make<ChooseVersionLayer>(atStart);
    }
    static engine::Scene* createScene();
    bool init(bool atStart);

private:
    using BaseLayer::init;
    void betaVersionButtonClicked();
    void oldVersionButtonClicked();

    bool isAtStart = false;
};

// Makes sure of it. The choice is the account's.
class ChooseVersionConfirmationLayer : public BaseLayer {
public:
    static ChooseVersionConfirmationLayer* create()
    {
        return engine::make<ChooseVersionConfirmationLayer>();
    }
    static engine::Scene* createScene();
    bool init() override;

private:
    void beSureButtonClicked();
    void reconsiderButtonClicked();
};

// Stands while the data is made ready, which nothing can be drawn during.
class ChooseVersionTransitionLayer : public engine::Layer {
public:
    static ChooseVersionTransitionLayer* create()
    {
        return engine::make<ChooseVersionTransitionLayer>();
    }
    static engine::Scene* createScene();
    bool init() override;
};
