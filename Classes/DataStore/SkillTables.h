#pragma once

#include <map>
#include <string>

// A skill as designed.
struct SkillBaseInfo {
    int ID = 0;
    std::string Name, Desc;
    int Quality = 0, UnlockType = 0, UnlockValue = 0, BuyType = 0;
    float BuyValue = 0;
    int SortID = 0;
};

// How far the player is with a skill. The states are 0 or 1.
struct UserSkillBaseInfo {
    int ID = 0, Level = 0;
    int UseState = 0, ActiveState = 0, OwnState = 0, UnlockState = 0, BuyState = 0;
    int SkillPoints = 0;
};

// How long a skill lasts at a level, and what the next level costs.
struct SkillLevelBaseInfo {
    int SkillID = 0, SkillLevel = 0, SkillType = 0;
    float SkillValue = 0; // seconds of flight
    int UpgradeLevel = 0, UpgradePoint = 0, UpgradeCurrency = 0, UpgradePrice = 0;
};

using SkillLevelInfo = std::map<int, SkillLevelBaseInfo>;

struct SkillInfo {
    std::map<int, SkillBaseInfo> base;
    std::map<int, UserSkillBaseInfo> user;
    std::map<int, SkillLevelInfo> levels;
};
