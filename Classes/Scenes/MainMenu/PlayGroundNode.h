#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

// The arena that the player's rank has brought him to: its picture, and its hall all around.
class PlayGroundNode : public MainMenuWidget {
public:
    static PlayGroundNode* create() { return engine::make<PlayGroundNode>(); }
    void initAfterLoadFromCsb() override;

    // Celebrates a promotion that the player has not seen yet. `done` hears whether a new arena
    // came with it.
    void checkAndPlayUpgradeRankLevelAnim(const std::function<void(bool changed)>& done);

private:
    void show(int arena);
};
