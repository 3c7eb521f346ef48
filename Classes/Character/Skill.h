#pragma once

#include "Classes/DataStore/SkillTables.h"
#include "Classes/Match/Simulation/MatchTypes.h"

#include <functional>
#include <string>

// One special skill, and how far the player is with it. It only knows which skill it is, and looks
// the rest up. An operation ending in "_network" changes nothing here before the server has
// accepted it.
class Skill {
public:
    using Done = std::function<void(bool success)>;

    // Also unlocks the skill, if it only waited for the player's level.
    void init(int ID);

    int getID() const { return ID; }
    // Its name in the tables and pictures, not the one that is shown.
    std::string getName() const;
    std::string getMutiLanguageName() const;
    std::string getPictureName() const { return "Skill-" + getName() + ".png"; }

    // As designed
    std::string getDesc() const { return design().Desc; }
    int getQuality() const { return design().Quality; }
    int getMaxLevel() const { return 2 * getQuality(); }
    int getUnlockType() const { return design().UnlockType; }
    int getUnlockValue() const { return design().UnlockValue; }
    int getBuyType() const { return design().BuyType; }
    float getBuyValue() const { return design().BuyValue; }

    // What it does at its level, and what the next one costs
    int getCurrLevel() const { return owned().Level; }
    SkillType getSkillType() const { return static_cast<SkillType>(level().SkillType); }
    float getSkillValue() const { return level().SkillValue; } // seconds of flight that it lasts
    int getUpgradePoint() const { return level().UpgradePoint; }
    int getUpgradeLvl() const { return level().UpgradeLevel; }
    int geUpgradeCurrencyType() const { return level().UpgradeCurrency; }
    int getUpgradeCurrencyValue() const { return level().UpgradePrice; }
    bool canUpgrade() const;

    // How far the player is with it
    bool isUesState() const { return owned().UseState == 1; }
    bool isActiveState() const { return owned().ActiveState == 1; } // he has seen it
    bool isOwnState() const { return owned().OwnState == 1; }
    bool isUnlockState() const { return owned().UnlockState == 1; }
    bool isBuyState() const { return owned().BuyState == 1; }
    int getPointsNum() const { return owned().SkillPoints; }

    void setUseState(bool used) const { set("UseState", used); }
    void setActiveState(int state) const { set("ActiveState", state); }
    void setOwnState() const { set("OwnState", 1); }
    void setBuyState(bool bought) const { set("BuyState", bought); }
    void setPointsNum(int points) const { set("SkillPoints", points); }
    void upgrade() const { set("Level", getCurrLevel() + 1); }

    void setUseState_network(bool used, const Done& done) const { send("UseState", used, done); }
    void setActiveState_network(int state, const Done& done) const
    {
        send("ActiveState", state, done);
    }
    void setOwnState_network(const Done& done) const { send("OwnState", 1, done); }
    void setUnlockState_network(const Done& done) const { send("UnlockState", 1, done); }
    void setBuyState_network(bool bought, const Done& done) const
    {
        send("BuyState", bought, done);
    }
    void setPointsNum_network(int points, const Done& done) const
    {
        send("SkillPoints", points, done);
    }
    // The caller pays.
    void upgrade_network(const Done& done) const { send("Level", getCurrLevel() + 1, done); }

private:
    SkillBaseInfo design() const;
    UserSkillBaseInfo owned() const;
    SkillLevelBaseInfo level() const;
    void set(const std::string& column, int value) const;
    void send(const std::string& column, int value, const Done& done) const;

    int ID = 0;
};
