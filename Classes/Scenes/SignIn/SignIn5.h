#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>

// The main menu's gifts for coming back: one a day, in a week's order, and one for each milestone
// of days in all.
class SignIn5 : public BaseLayer {
public:
    // `closed` runs when the player leaves it.
    static SignIn5* create(std::function<void()> closed)
    {
        return engine::make<SignIn5>(std::move(closed));
    }
    bool init(std::function<void()> closed);
    // Shows how the player stands now.
    void refreshSignState();

private:
    using Layer::init;
    void showPrizes();
    void showMilestone(int milestone, bool reached, bool taken);
    void showTotal(int days);
    void collectToday();
    void collectMilestone(int milestone);
    void close();

    std::function<void()> closed;
    BackKeyEntry backKey;
};
