#pragma once

#include "Classes/Goals/UserTrophy.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "engine/ui/Scrolling.h"

class TrophyCellNode;
class TrophyChestItemNode;

// The player's trophies, one group at a time. He collects the score of what he
// has reached, and with it the chests on top.
class MenuTrophy : public BaseLayer, private engine::TableSource, private engine::TableDelegate {
public:
    static MenuTrophy* create() { return engine::make<MenuTrophy>(); }
    bool init() override;

private:
    void bindTabs();
    void groupButtonClicked(EN_TROPHY_GROUP clicked);
    void refreshTabs();
    void showGroup();
    void refresh();

    void collect(TrophyCellNode& row);
    void flyScore(int score, engine::Vec2 from);

    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;
    int numberOfCellsInTableView(engine::TableView* table) override;
    void tableCellTouched(engine::TableView* table, engine::TableCell* cell) override;

    EN_TROPHY_GROUP group = EN_TROPHY_GROUP::daily;
    std::vector<UserTrophy*> rows;
    engine::TableView* table = nullptr; // children
    TrophyChestItemNode* chests = nullptr;
};
