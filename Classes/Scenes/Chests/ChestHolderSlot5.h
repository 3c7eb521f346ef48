#pragma once

#include "Classes/Economy/UserChestInfoModel.h"
#include "Classes/Scenes/Common/CsbNode.h"

#include <functional>
#include <string>

class LoadEffect;

// Shows one of the player's slots: locked, empty, or with a chest that waits, unlocks or is ready.
class ChestHolderSlot5 : public CsbNode_abstract {
public:
    static ChestHolderSlot5* create() { return engine::make<ChestHolderSlot5>(); }

    void setTappedCallback(std::function<void()> tapped);
    // Only one chest unlocks at a time: the others ask for a tap while none does.
    void show(const UserChestInfoModel& slot, bool anotherUnlocks);
    // The same for a chest that has just been won: it falls into the slot.
    void showArrival(const UserChestInfoModel& slot, bool anotherUnlocks);
    void showTime(const std::string& time);
    void setSelected(bool selected);

private:
    void showChest(const UserChestInfoModel& slot);
    void play(const std::string& state, bool loop = false);

    engine::Ptr<engine::Timeline> timeline;
    LoadEffect* chest = nullptr; // a child
    std::string chestScene;
};
