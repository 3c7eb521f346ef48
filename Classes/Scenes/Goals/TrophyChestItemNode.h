#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

class LoadEffect;

// The next chest for trophy score, on top of the trophy screen.
class TrophyChestItemNode : public BaseNode {
public:
    static TrophyChestItemNode* create() { return engine::make<TrophyChestItemNode>(); }
    bool init() override;

    void refreshUI();
    // Where collected score flies to.
    engine::Vec2 getScoreSprite_worldPos();
    // A chest brings more than itself: the trophies count it.
    void setChestClosedCallback(std::function<void()> closed) { chestClosed = std::move(closed); }

private:
    void openChest();
    void showChest(int chestId, bool ready);

    std::function<void()> chestClosed;
    LoadEffect* chest = nullptr; // a child
    std::string chestScene;
    bool opening = false;
};

// Lists all of them.
class TrophyChestDetailsLayer : public BaseLayer {
public:
    static TrophyChestDetailsLayer* create() { return engine::make<TrophyChestDetailsLayer>(); }
    bool init() override;

private:
    BackKeyEntry backKey;
};
