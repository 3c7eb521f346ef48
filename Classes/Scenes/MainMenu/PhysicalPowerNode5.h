#pragma once

#include "Classes/Scenes/Stamina/PhysicalPowerNode_abstract.h"

// The main menu's count of the player's stamina.
class PhysicalPowerNode5 : public PhysicalPowerNode_abstract {
public:
    static PhysicalPowerNode5* create() { return engine::make<PhysicalPowerNode5>(); }
    void initAfterLoadFromCsb() override;

    void increasePhysicalPower(int, int) override { refresh(); }
    void consumePhysicalPower(int, int) override { refresh(); }
    void initPhysicalPower(int, int) override { refresh(); }
    void refreshMaxPhysicalPowerValue(int, int) override { refresh(); }

private:
    void addTipsPhysicalPowerIsAlreadyMax(Tips* tips) override;
    void refresh();
};
