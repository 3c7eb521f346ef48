#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

class Tips;

// The season's stamina above its map, with the way to get more.
class LevelPhysicalPowerNodeByQv : public BaseNode {
public:
    static LevelPhysicalPowerNodeByQv* create()
    {
        return engine::make<LevelPhysicalPowerNodeByQv>();
    }
    bool init() override;
    void refreshUI();

private:
    void addBtnCallBack();
    void showAlreadyMax();
    Tips* alreadyMax = nullptr; // a child
};
