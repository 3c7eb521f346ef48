#pragma once

#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

class Tips;

// Shows the player's stamina, and what can be done about it when tapped.
// NOT_BUILT_YET: stamina; it is always full, and nothing refills it.
class PhysicalPowerNode_abstract : public MainMenuWidget {
public:
    void buttonClicked() { showAlreadyMaxPhysicalPowerTips(); }

protected:
    virtual void addTipsPhysicalPowerIsAlreadyMax(Tips* tips) = 0;

private:
    void showAlreadyMaxPhysicalPowerTips();

    Tips* alreadyMax = nullptr; // a child, once it was needed
};
