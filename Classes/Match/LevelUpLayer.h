#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <functional>
#include <string>
#include <vector>

// What is shared of a level: the first row belongs to level 5.
struct ShareLinkData {
    int id = 0;
    std::string sharelink;
    int level = 0;
};

// Tells the player that he has reached a new level and what it opens, and opens the chest that some
// levels bring.
class LevelUpLayer : public BaseLayer {
public:
    static LevelUpLayer* create() { return engine::make<LevelUpLayer>(); }
    bool init() override;

    void setCloseCallBack(std::function<void()> closed) { onClose = std::move(closed); }

private:
    void showOpening();
    void showContinue();
    void continueCallBack();
    void closeLayer();
    void showShareButtons();
    void shareCallBack(int button);
    // "sharelinkJson.json". Empty when there is none.
    static std::vector<ShareLinkData> getEventJson();

    std::function<void()> onClose;
    bool waits = false;
    int chest = -1;
    BackKeyEntry backKey;
};
