#pragma once

#include "Classes/Character/Equip.h"
#include "Classes/Scenes/DressingRoom/GearMenu.h"

#include <map>

class Protocol_UserTreasureUI;

// The dressing room of the main menu: what the player could wear, one kind at a time, tried on by
// his own figure before he buys it. Skills and talents have a page each.
class MenuTrain5 : public GearMenu {
public:
    static MenuTrain5* create(Protocol_UserTreasureUI* treasure)
    {
        return engine::make<MenuTrain5>(treasure);
    }
    bool init(Protocol_UserTreasureUI* treasure);

    // One page for each EquipType, the skills' included.
    static constexpr int skillPage = itemKindCount, talentPage = skillPage + 1, noPage = -1;
    void showStuffCategory(int page, bool isNew, int selectID);
    void onArrowBtnClicked(int direction);
    void onEquipHolderClicked(int page);
    void onTalentClicked();
    int getPage() const { return currentPage; }

    void onEnterTransitionDidFinish() override;
    void onExitTransitionDidStart() override;
    void onExit() override;

private:
    using Layer::init;
    void bindUI();
    void onBackgroundClicked();
    void checkDefaultDisplayEquip();
    void showItems(EquipType kind, bool isNew, int selectID);
    void showNewEquipTips(engine::Node* cell, int kind);
    void refreshHolders();
    void setHolderQulity(int holder, int quality);
    void setHolderSelectedState(int page);
    void showPanels(bool title, bool items);
    int getWornID(int page) const;

    std::string getDescriptionOfAll() const override;
    void onSelected(GearCell* cell) override;
    void onSeen(GearCell& cell) override;
    void onUpgradeOffered(engine::Node& button) override;
    void onUsed() override { refreshHolders(); }

    Protocol_UserTreasureUI* treasure = nullptr;
    engine::Node* skillPanel = nullptr;     // a child, that holds those two pages
    engine::Weak<engine::Node> upgradeTips; // about what its page has chosen
    int currentPage = noPage;
    // By table, the items that the player has seen for the first time.
    std::map<std::string, std::vector<int>> seen;
};
