#pragma once

#include "Classes/Developer/DeveloperRow.h"

// Gives the player any level, rank, money or chest, and makes his account new.
class DebugLayer : public DeveloperWindow {
public:
    // `changed` runs after each change that the server took, for a menu that shows the player.
    static DebugLayer* create(std::function<void()> changed = {})
    {
        return engine::make<DebugLayer>(std::move(changed));
    }
    bool init(std::function<void()> changed);

private:
    using Layer::init;
    void btnCallBack(int index);
    void showNumbers();
    std::function<void()> changed;
};
