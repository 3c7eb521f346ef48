#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

// The arena that the player's rank has brought him to: its picture, and its hall all around.
class PlayGroundNode : public MainMenuWidget {
public:
    static PlayGroundNode* create() { return engine::make<PlayGroundNode>(); }
    void initAfterLoadFromCsb() override;

private:
    void show(int arena);
};
