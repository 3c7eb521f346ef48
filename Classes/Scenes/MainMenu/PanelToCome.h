#pragma once

#include "Classes/Core/BaseLayer.h"

// Stands where a panel of the main menu will be, and says so.
class PanelToCome : public BaseLayer {
public:
    bool init() override
    {
        if (!Layer::init())
            return false;
        initRootNode("PanelToCome.csb", true);
        return true;
    }
};
