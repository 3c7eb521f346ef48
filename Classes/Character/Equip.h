#pragma once

#include "Classes/DataStore/ItemTables.h"

#include <functional>
#include <string>

// One item of the player's wardrobe: what it is, what it gives him, and how far he is with it. It
// only knows which item it is, and looks the rest up, so a copy is never out of date. An operation
// ending in "_network" changes nothing here before the server has accepted it.
class Equip {
public:
    using Done = std::function<void(bool success)>;

    // Also unlocks the item, if it only waited for the player's level, and all others that did.
    void init(EquipType kind, int ID);
    // The kind by its design table's name; "-1" is none.
    void init(const std::string& table, int ID);

    EquipType getEquipType() const { return kind; }
    int getEquipID() const { return ID; }
    // Its name in the tables and pictures, not the one that is shown.
    std::string getName() const { return design().Name; }
    std::string getMutiLanguageName() const;
    std::string getPictureName() const;

    // As designed
    std::string getDesc() const { return design().Desc; }
    int getQuality() const;
    int getMaxLevel() const { return 2 * getQuality(); }
    int getSex() const { return design().Sex; } // 2: only for women
    int getOrderID() const { return design().SortID; }
    int getUnlockType() const;
    int getUnlockValue() const { return design().UnlockValue; }
    int getBuyType() const;
    float getBuyValue() const { return design().BuyValue; }
    // What it is worth to somebody who has it already.
    int getBlockNum() const;

    // What it gives at its level, and what the next one costs
    int getEquipLevel() const { return owned().Level; }
    int getTalentType() const;
    float getTalentValue() const { return level().TalentValue; }
    int getUpgradeLvl() const { return level().UpgradeLevel; }
    int getUpgradeBlock() const { return level().UpgradeBlock; }
    int geUpgradeCurrencyType() const;
    int getUpgradeCurrencyValue() const { return level().UpgradePrice; }
    bool canUpgrade() const;

    // How far the player is with it
    bool getUseState() const { return owned().UseState == 1; }
    bool getActiveState() const { return owned().ActiveState == 1; } // he has seen it
    bool isOwned() const { return owned().OwnState == 1; }
    bool isUnlocked() const { return owned().UnlockState == 1; }
    bool isBuyState() const { return owned().BuyState == 1; }
    bool isEquiped() const { return kind == EquipType::Skin ? getUseState() : isBuyState(); }

    void setUseState(bool used) const { set("UseState", used); }
    void setActiveState(int state) const { set("ActiveState", state); }
    void setBuyState(bool bought) const { set("BuyState", bought); }
    void own_local() const;
    void upgrade() const;
    // For what the server has granted already. Counts for the tasks and, in the caller's batch, for
    // the trophies.
    void own() const;

    void setUseState_network(bool used, const Done& done) const;
    // This one is seen at once, whatever the server says.
    void setActiveState_network(int state, const Done& done) const;
    void own_network(const Done& done) const;
    // Leaves putting it on here to the caller.
    void ownThenUse_network(const Done& done) const;
    // The caller pays.
    void upgrade_network(const Done& done) const;

private:
    bool isItem() const { return kind < EquipType::Skill; }
    ItemBaseInfo design() const;
    UserItemBaseInfo owned() const;
    ItemLevelBaseInfo level() const;
    void set(const std::string& column, int value) const;

    void send(const UserItemBaseInfo& row, EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
              const Done& done) const;
    void grant(const std::string& batch, EN_EQUIP_AND_SKILL_OPERATION_TYPE operation,
               const Done& done) const;
    void own_taskHandle() const;
    void own_taskHandle_network() const;
    void rememberAsNewest() const;

    EquipType kind = EquipType::none;
    int ID = 0;
};
