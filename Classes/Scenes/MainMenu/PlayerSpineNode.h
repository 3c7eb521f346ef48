#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

class PlayerAnimate;
class Tips;

// The player's figure, dressed as he is. It runs to its other place when a panel opens, and back.
class PlayerSpineNode : public MainMenuWidget {
public:
    static PlayerSpineNode* create() { return engine::make<PlayerSpineNode>(); }
    void initAfterLoadFromCsb() override;

    void moveToSubMenu_BeforeStart();
    void moveToSubMenu_AtTheLastFrame();
    void moveToMainMenu_BeforeStart();
    void moveToMainMenu_AtTheLastFrame();

private:
    void initStrengthNode();
    void explainLock();
    void hideStrengthNode();
    void initPlayerAnimation();
    void dress();
    void stand();
    void run(float direction);
    void playSfx_characterMove();

    PlayerAnimate* figure = nullptr; // a child
    Tips* lockTip = nullptr;         // one too
};
