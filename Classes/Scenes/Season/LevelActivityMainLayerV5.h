#pragma once

#include "Classes/Core/KeyBackControl.h"
#include "Classes/Events/LevelActivityDataManager.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "engine/ui/Scrolling.h"

class LevelActivityLevelPanel;
class LevelActivityTreaureProgress;
class LoadEffect;
class Tips;

// The season's map: its levels on pages side by side, the bar with its treasures above them, and
// the season's stamina. A level that the player has just won is finished before his eyes.
class LevelActivityMainLayerV5 : public BaseLayer, private engine::TableSource {
public:
    // The way into a match takes the map off its scene by this.
    static constexpr int tag = 32123;

    static LevelActivityMainLayerV5* create() { return engine::make<LevelActivityMainLayerV5>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void keyBackCallBack() override;
    void update(float seconds) override;

private:
    // Once the levels are there
    void initUI();
    void showTimeLeft();
    void leave();

    // Pages
    engine::Size tableCellSizeForIndex(engine::TableView*, int) override;
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;
    int numberOfCellsInTableView(engine::TableView*) override;
    LevelActivityLevelPanel* getPanelOf(int level) const;
    int getPageOf(int level) const;
    engine::Vec2 getPlaceOf(int page) const;
    int getShownPage() const;
    void turnBy(int pages);
    void turnTo(int page, float seconds);

    // Levels. Nothing on the map can be touched while it is busy.
    void setBusy(bool busy);
    void levelTapped(int level);
    void startMatch(const SeasonLevel& level);
    void collect(const SeasonLevel& level);
    void finishLevel(int level);
    void goOnTo(int level);

    // The first visit shows the whole way, and what waits at its end.
    // Who has seen enough taps it away.
    void showTutorialAnim();
    void endTutorialAnim();
    void showLastPrize();

    // The season's package waits in a chest, and opens by itself after some levels of a day.
    void checkAndShowChest();
    void openChest();

    BackKeyEntry backKey;
    engine::TableView* pages = nullptr;                // a child
    engine::Node *land = nullptr, *ground = nullptr;   // likewise
    LevelActivityTreaureProgress* treasures = nullptr; // likewise
    LoadEffect* chest = nullptr;                       // likewise
    engine::Weak<Tips> lastPrize;
    int toAnimate = 0;
    bool busy = false;
    // On the way to a match or to the menu: there is no other way now.
    bool isLeaving = false;
};
