#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Economy/OpenChestTimer.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <array>
#include <functional>

class ChestDetailsInfo5;
class ChestHolderSlot5;
class Tips;
struct UserChestInfoModel;

// The row of the player's chest slots on the main menu. A tap on one tells what it holds and what
// he can do with it; a ready chest opens at once. Its file is 1136 wide and stands in the middle.
class MenuChest5 : public BaseLayer, public OpenChestTimerProtocol {
public:
    static MenuChest5* create() { return engine::make<MenuChest5>(); }
    bool init() override;
    ~MenuChest5() override;

    // A player without a chest may want to win one.
    void setMatchClickedCallback(std::function<void()> clicked) { onMatch = std::move(clicked); }

    void refreshWithTimerString(const std::string& timeLeft) override;
    void unlockChestWithTimerFinished() override;

private:
    void bindDetails();
    void refresh();
    void greetNewChests();
    void hintToUnlock();

    void tapped(int slot);
    void select(int slot);
    void deselect();

    // Each for the selected slot
    void unlockSlot();
    void startToUnlock();
    void openNow();
    void speedUpWithVideo();
    void open(int slot);
    bool canPay(int diamonds) const;
    // One request at a time; the row shows what came of it.
    std::function<void(bool success)> whenAnswered(const std::function<void()>& then = {});
    void report(int slot, const char* what) const;

    static constexpr std::size_t slotCount = 5;
    std::array<ChestHolderSlot5*, slotCount> slots{}; // children
    ChestDetailsInfo5* details = nullptr;             // a child
    engine::Weak<Tips> unlockHint;
    int selected = -1;
    bool isAsking = false;
    std::function<void()> onMatch;
    BackKeyEntry backKey;
};
