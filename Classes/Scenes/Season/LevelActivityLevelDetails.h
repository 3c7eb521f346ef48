#pragma once

#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Scenes/Common/CsbNode.h"

class LoadEffect;

// One level on the season's map: who waits there or what it gives, in a ring, and how far the
// player is with it.
class LevelActivityLevelDetails : public CsbNode_abstract {
public:
    static LevelActivityLevelDetails* create() { return engine::make<LevelActivityLevelDetails>(); }
    void initAfterLoadFromCsb(const std::function<void()>& tapped);
    // The current level is the one to play next.
    void refreshUI(const SeasonLevel& level, bool isCurrent);
    void playChangeStateAnim();
    // Its price flies off.
    void playPaid();

private:
    void showReward(const SeasonLevel& level);
    void showArrow(bool shown);

    LoadEffect *arrow = nullptr, *openedChest = nullptr; // children
};
