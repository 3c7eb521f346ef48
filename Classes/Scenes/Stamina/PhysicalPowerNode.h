#pragma once

#include "Classes/Scenes/Stamina/PhysicalPowerNode_abstract.h"

#include <vector>

// One point of the stamina bar; the root of its own file.
class PhysicalPowerEnergyTile : public CsbNode_abstract {
public:
    static PhysicalPowerEnergyTile* create() { return engine::make<PhysicalPowerEnergyTile>(); }
    engine::Size getTileContentSize();
    void playEmptyAnim() { play("Empty", 1); }
    void playStartAnim() { play("StartAnim", 1); }
    void playAddAnim() { playStartAnim(); }
    void playConsumeAnim() { play("ConsumeAnim", 2); }

private:
    void play(const char* animation, float speed);
};

// Shows the stamina as a row of tiles, of which those shine that the player has.
class PhysicalPowerNode : public PhysicalPowerNode_abstract {
public:
    static PhysicalPowerNode* create() { return engine::make<PhysicalPowerNode>(); }
    void initAfterLoadFromCsb() override;

    void increasePhysicalPower(int delta, int current) override;
    void consumePhysicalPower(int delta, int current) override;
    void initPhysicalPower(int current, int max) override
    {
        refreshMaxPhysicalPowerValue(current, max);
    }
    void refreshMaxPhysicalPowerValue(int current, int max) override;

private:
    void addTipsPhysicalPowerIsAlreadyMax(Tips* tips) override;
    std::vector<PhysicalPowerEnergyTile*> tiles; // children of the bar, from the left
};
