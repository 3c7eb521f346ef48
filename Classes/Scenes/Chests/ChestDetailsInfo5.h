#pragma once

#include "Classes/Economy/UserChestInfoModel.h"
#include "Classes/Scenes/Common/CsbNode.h"

#include <string>

// Tells what the tapped slot holds, what it costs, and what the player can do with it.
class ChestDetailsInfo5 : public CsbNode_abstract {
public:
    static ChestDetailsInfo5* create() { return engine::make<ChestDetailsInfo5>(); }

    // Its arrow points at the slot, which stands there.
    void show(const UserChestInfoModel& slot, bool anotherUnlocks, float slotMiddle);
    void hide() { play("none"); }
    void showTime(const std::string& time);

private:
    void showContent(const ChestInfoModel& chest);
    void play(const std::string& state);
    engine::Ptr<engine::Timeline> timeline;
};
