#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

// Loads the player from the server, step by step, then shows the main menu. A step that fails
// begins the whole screen anew; the fourth failure leads back to the login.
class WelcomeLayer_async : public BaseLayer {
public:
    static WelcomeLayer_async* create() { return engine::make<WelcomeLayer_async>(); }
    bool init() override;
    void onEnterTransitionDidFinish() override;

private:
    enum Step {
        newTables = -1,
        oldSave,
        smallValues,
        config, // what comes next asks for the player's rank
        player,
        oldTrophies,
        sounds,
        tournament,
        reminders,
        leftMatch,
        done
    };

    void preLoad();
    // What the running step calls at its end. Only its first call counts, and none once the screen
    // has begun anew.
    std::function<void(bool success)> completion();
    void handleAfterCurrentStepCompleted();
    void updateLoadingBarProgress();
    static void reenterWelcomeSceneOnceNetErrorOccurs();

    void uploadOldSave();
    void loadSmallValues();
    void preload_initUserInfo_network();
    static void commonCallbackFunc();
    void handleLeftMatch();
    // False when the scripted first match comes instead.
    bool showMainMenu();

    int step = newTables;
    engine::Node* loadingBar = nullptr;
};
