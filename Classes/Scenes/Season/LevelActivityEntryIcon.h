#pragma once

#include "Classes/Scenes/Common/CsbNode.h"

// The season's icon in the main menu, with the time that is left.
class LevelActivityEntryIcon : public CsbNode_autoLoad {
public:
    static LevelActivityEntryIcon* create() { return engine::make<LevelActivityEntryIcon>(); }
    void initAfterLoadFromCsb() override;

private:
    void updateTimer();
};
