#pragma once

#include "Classes/Economy/PhysicalPowerSystemManager.h"
#include "Classes/Scenes/MainMenu/MainMenuWidget.h"

class Tips;

// Shows the player's stamina, and offers more when tapped.
class PhysicalPowerNode_abstract : public MainMenuWidget,
                                   public PhysicalPowerSystemAppearanceProtocol {
public:
    void onEnter() override;
    void onExit() override;
    void buttonClicked();

protected:
    virtual void addTipsPhysicalPowerIsAlreadyMax(Tips* tips) = 0;

private:
    void showAlreadyMaxPhysicalPowerTips();

    Tips* alreadyMax = nullptr; // a child, once it was needed
};
