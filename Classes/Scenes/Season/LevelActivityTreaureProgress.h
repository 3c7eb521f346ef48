#pragma once

#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/Common/CsbNode.h"

#include <vector>

class LoadEffect;
class Tips;

// A chest on the bar above the season's map.
class LevelActivityTreaureHolder : public BaseNode {
public:
    static LevelActivityTreaureHolder* create(const SeasonTreasure& treasure,
                                              const std::function<void()>& tapped)
    {
        return engine::make<LevelActivityTreaureHolder>(treasure, tapped);
    }
    bool init(const SeasonTreasure& treasure, const std::function<void()>& tapped);
    void refreshUI();
    const SeasonTreasure& getTreasure() const { return treasure; }
    engine::Node* getTipsPlace();

private:
    using Node::init;
    SeasonTreasure treasure;
    LoadEffect* chest = nullptr; // a child
};

// That bar: how far the player is on the whole way, and what he gets for it.
class LevelActivityTreaureProgress : public CsbNode_abstract {
public:
    static LevelActivityTreaureProgress* create()
    {
        return engine::make<LevelActivityTreaureProgress>();
    }
    void initAfterLoadFromCsb();
    void refreshUI();

private:
    void holderTapped(LevelActivityTreaureHolder& holder);
    void showTips(LevelActivityTreaureHolder& holder);

    std::vector<LevelActivityTreaureHolder*> holders; // children
    Tips* tips = nullptr;                             // likewise
    int explained = -1;
};
