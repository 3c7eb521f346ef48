#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

// The developers' drawer, a scene of its own. It lists the tools in DebugLayer5.cpp.
class DebugLayer5 : public BaseLayer {
public:
    static DebugLayer5* create() { return engine::make<DebugLayer5>(); }
    bool init() override;
    void onEnter() override;
    void keyBackCallBack() override { backKeyPressed(); }

private:
    // What lies over the drawer, or the drawer itself
    void closeTopmost();
    BackKeyEntry backKey;
};

// From now on every main menu has a button that opens the drawer, and rooms tell their details.
void addDeveloperTools();
