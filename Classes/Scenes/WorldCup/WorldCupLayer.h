#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/WorldCup/WorldCupMap.h"

#include <optional>
#include <string>

class PlayerAnimate;

// The world cup's screens, from the choice of a region to its prize. Each opening settles first
// what the last match left behind, so a match leads back to a new one. What happens is
// WorldCupCareer's; this shows it.
class WorldCupLayer : public BaseLayer {
public:
    enum CURTYPE {
        regions = 0,
        rewards = 1,
        levels = 2,
        round = 3,
        exchange = 4,
        cupOver = 6,
        teams = 7,
        congratulation = 8,
        nothing = 9
    };

    static WorldCupLayer* create() { return engine::make<WorldCupLayer>(); }
    bool init() override;
    ~WorldCupLayer() override;

    void keyBackCallBack() override;

protected:
    // The screen of where the player stands
    void showStage();
    virtual void showLayer(CURTYPE type);
    virtual void leave();
    bool isOpen() const { return shown != nothing; }

private:
    void initLayer();
    void open();
    void showBackground(const char* picture);
    void playanimation(CURTYPE type);
    void setBlocked(bool blocked);
    void explain(const std::string& words);
    void count(const std::string& words);
    void countEntries();
    void backButtonClicked();

    // The player's figure on a place of the screen, in his nation's outfit.
    void standAt(const char* place);
    void dressFor(int team);

    // Regions, their rewards and the nations: WorldCupRegions.cpp
    void initSelectDifflculty();
    void initRegion(int region);
    void DiffBtnClicked(int region);
    void infoBtnClicked(int region);
    void chooseCard(int region, CURTYPE next);
    void PrizeClicked();
    void setCurInfoData(int region);
    void showinfo();
    void initSelectTeam();
    void setcurTeam(int team);
    void moveBannarBtnClicked(int step);
    void CutShowClicked();
    void CutShowUnlock();
    void SelectTeamBtnClicked();

    // Cups and matches: WorldCupCups.cpp
    void initLevelLayer();
    void setRanking();
    void selectLevelBtnClicked(int cup);
    void initReadyPanle();
    void showSteps(int round);
    void PlayBtnClicked();
    void initClearLayer();
    void celebrate();
    void collectClicked();
    void initCongratulate();
    // Of the first three
    static std::string getTrophyOf(int place);
    // A draw of flags that grants nothing; no button leads there.
    void initExchangeLayer();
    void changeBanner(float wait, float passed);
    void ShareClicked(int place);

    engine::Ptr<engine::Timeline> timeline;
    std::optional<WorldCupMap> map;
    PlayerAnimate* figure = nullptr; // stands on one of the panels
    engine::Weak<engine::Node> confetti;
    CURTYPE shown = nothing;
    int chosenRegion = -1; // looked at, and not paid for yet
    int shownTeam = 0;
    bool waiting = false;    // for the server
    bool celebrates = false; // with music of its own
    bool travels = false;    // he has just won a cup, or left one
};
