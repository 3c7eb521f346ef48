#pragma once

#include "Classes/Character/TalentDataManager.h"
#include "Classes/Scenes/Common/BaseLayer.h"
#include "Classes/Scenes/DressingRoom/TalentCell.h"

// The dressing room's page of talents: what the player can still learn, or what he has learnt. The
// server says what learning cost.
class MenuTalent : public BaseLayer, public engine::TableSource, public TalentDataRefreshProtocol {
public:
    static MenuTalent* create() { return engine::make<MenuTalent>(); }
    bool init() override;

    void onEnter() override;
    void onExit() override;
    void cleanup() override;

    // A tap on the background
    void clickBackgroundPanel() { select(none); }

    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;
    int numberOfCellsInTableView(engine::TableView* table) override;

    void learnTalentDataRefreshedCallback(const TalentModel& learnt) override;
    void switchTalentDataTypeSucceed() override;

private:
    static constexpr int none = -1;
    static const std::vector<TalentModel>& talents();
    void select(int index);
    void fillColumn(TalentDoubleCell& column, int index);
    void refreshColumns();
    void showTalents();
    void refreshDescUI();
    void refreshExclamation();
    void buyTalentButtonClicked(TalentCell& cell);
    void flyToLearnt(const TalentModel& talent, engine::Vec2 from);

    engine::TableView* table = nullptr; // children
    engine::Node* news = nullptr;       // a mark: something learnt wasn't looked at yet
    int selected = none;                // in the list that is shown
    bool starting = false;              // the cells arrive
    bool waiting = false;               // for the server
};
