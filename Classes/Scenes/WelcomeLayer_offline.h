#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

// Loads the player and the sounds for a game without a server, then shows its main menu.
class WelcomeLayer_offline : public BaseLayer {
public:
    static WelcomeLayer_offline* create() { return engine::make<WelcomeLayer_offline>(); }
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    void preLoad();
    void handleAfterCurrentStepCompleted();
    void updateLoadingBarProgress();
    // On a thread of their own.
    static void subThreadFunc_handleDatabase();
    static void subThreadFunc_loadSounds();

    int step = -1;
    engine::Node* loadingBar = nullptr;
};

// Shown while an older save is brought to the current version, which replaces this scene.
class UpdateLocalDatabaseLayer : public BaseLayer {
public:
    static UpdateLocalDatabaseLayer* create() { return engine::make<UpdateLocalDatabaseLayer>(); }
    bool init() override;
    void preLoad();
};
