#pragma once

#include "Classes/Economy/PhysicalPowerNode_abstract.h"

// The main menu's count of the player's stamina.
class PhysicalPowerNode5 : public PhysicalPowerNode_abstract {
public:
    static PhysicalPowerNode5* create() { return engine::make<PhysicalPowerNode5>(); }
    void initAfterLoadFromCsb() override;

private:
    void addTipsPhysicalPowerIsAlreadyMax(Tips* tips) override;
    void refresh(int value, int max);
};
