#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "engine/scene/Layer.h"

// Where the loading screen leads.
enum class Layers : int { match = 0, mainMenu = 2, levelActivity = 3, offlineMenu = 4, versus = 5 };

class MainLayer5;

// Stands between the big scenes: frees what the last one showed and opens the next.
class Loading : public engine::ColorLayer {
public:
    static Loading* create(Layers target) { return engine::make<Loading>(target); }
    bool init(Layers target);
    void onEnterTransitionDidFinish() override;

    // Fades to a scene that holds the loading screen for this target.
    static void fadeTo(Layers target);

private:
    using ColorLayer::init;
    void preLoad();
    void buildMainMenu();
    void growBar(float to, float seconds, void (Loading::*then)());
    void switchScene();

    Layers target = Layers::offlineMenu;
    int menuStep = 0;
    // The scene's; a match that was asked for before may take its place meanwhile.
    engine::Weak<MainLayer5> mainLayer;
    engine::Node* loadingBar = nullptr;
    BackKeyEntry backKey;
};
