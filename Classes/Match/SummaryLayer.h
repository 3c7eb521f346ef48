#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Scenes/Common/BaseLayer.h"

#include <string>
#include <vector>

namespace engine {
class ProgressTimer;
}

// What a match brought: rank points, coins, experience with every level on the way, skill points
// and a chest. It only shows what the match's end has given already, but for the chest, which the
// player takes by going on. Then it leads back to where the mode is at home.
class SummaryLayer : public BaseLayer {
public:
    static SummaryLayer* create() { return engine::make<SummaryLayer>(); }
    bool init() override;

    // The match's end calls these, in this order, and adds the layer.
    // A rank change of -1: the mode has no rank.
    void initBaseData(int rankChange, int coins, bool won);
    // All experience counted from that level on, and what each level on the way asks for.
    void initLevelData(int level, int experience, std::vector<int> asked, int gained);
    void initChestData(int chest, bool fits);
    void initVideoChestData(int chest, bool offered);
    void initSkillData(int points, int pointsOfNext, int gained, const std::string& picture);

private:
    enum Choice { goOn = 1, video = 2 };
    void stampSound();
    void showPlayer();
    void countUp(const char* name, int change, float after);
    void resetLvlText(int experience, int asked, int level);
    void startSkillProgress();
    void showContinue();
    void offerVideo();
    void listenToBackKey();
    void continueCallBack(Choice choice);
    void insertChest(int chest, bool showsAdvertisement);
    void watchVideo();
    void watchVideoFinishedCallback();
    void continueNetworkFinished();
    void showUpgrade(std::function<void()> next);
    engine::ProgressTimer* addBar(const char* place, const char* picture);

    int chest = -1, videoChest = -1;
    bool chestFits = false, videoOffered = false, levelledUp = false, won = false;
    // A press counts once; the server's answer may bring the buttons back.
    bool answered = true;
    float skillEnd = 0, skillSeconds = 0;
    engine::ProgressTimer* levelBar = nullptr; // children
    engine::ProgressTimer* skillBar = nullptr;
    BackKeyEntry backKey;
};
