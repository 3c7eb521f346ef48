#pragma once

#include "Classes/Scenes/Common/LoadEffect.h"
#include "Classes/Scenes/MainMenu/RightItemsContainerNode.h"
#include "engine/scene/Layer.h"

// The reward buttons of the older main menu: coins once for sharing the game or following its page,
// coins once a day for a video, the anniversary and the starter pack. They stand in the menu's own
// nodes.
class MenuShare : public engine::Layer {
public:
    static MenuShare* create(engine::Node* menu) { return engine::make<MenuShare>(menu); }
    bool init(engine::Node* menu);

    void addShareAndWatchVideoBtn();
    // It comes and goes with its days.
    void refreshAnniversaryButton();
    // Takes the starter pack away once it was bought.
    void checkLimitPack();
    // (0, 0) when it is gone.
    engine::Vec2 getLimitPackCenterWorldPos() const;

private:
    using Layer::init;
    LoadEffect* addButton(const char* file, engine::Vec2 place, const char* button,
                          void (MenuShare::*tapped)());
    void showShareButton();
    void askToShareOrFollow();
    void watchVideo();
    void showStarterPack();

    engine::Node* menu = nullptr; // the parent
    engine::Ptr<LoadEffect> shareButton, videoButton, starterPack;
    engine::Ptr<RightItem> anniversaryButton;
};
