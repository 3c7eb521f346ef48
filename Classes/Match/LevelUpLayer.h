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

    // The match that brings a new level notes its chest in its own message, so that it isn't lost
    // with a game that ends before it is open.
    static void noteChest(int level);
    static int getNotedChest(); // -1 without one
    static void openChest(int chest, const std::function<void()>& closed,
                          const std::function<void(bool success)>& done);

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
