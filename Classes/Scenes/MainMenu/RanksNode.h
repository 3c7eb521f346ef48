#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

// The player's rank: its name, his points, and how far the next one is.
class RanksNode : public MainMenuWidget {
public:
    static RanksNode* create() { return engine::make<RanksNode>(); }
    void initAfterLoadFromCsb() override;
};
