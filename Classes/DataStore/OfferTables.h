#pragma once

#include "Classes/DataStore/Rows.h"

#include <map>
#include <string>

// Reward boxes, login rewards, goods and talents as the database can hold them. The game's own
// chests, shop, sign-in and talents have tables and managers of their own.

// What a box may hold: each from an amount to a greatest one, at a rate.
struct RewardBoxBaseInfo {
    int ID = 0, RewardCoins = 0, RewardCoinsMax = 0, RewardCoinsRate = 0, RewardCoinsRateMax = 0,
        RewardDiamonds = 0, RewardDiamondsMax = 0, RewardDiamondsRate = 0,
        RewardDiamondsRateMax = 0, RewardTickets = 0, RewardTicketsMax = 0, RewardTicketsRate = 0,
        RewardTicketsRateMax = 0, RewardEquipType = 0, RewardEquipID = 0, RewardEquipQuality = 0,
        RewardEquipCount = 0, RewardEquipRate = 0, RewardEquipRateMax = 0;
};
using RewardBoxInfo = std::map<int, RewardBoxBaseInfo>;

// A reward for coming back, as designed, and how far the player is with it.
struct LoginRewardBaseInfo {
    int ID = 0;
    std::string Name, Desc;
    int RewardType = 0, RewardCount = 0, RewardBoxID = 0, RewardBoxCount = 0, SortID = 0;
};
struct UserLoginRewardBaseInfo {
    int ID = 0, RewardFinish = 0, RewardReceive = 0;
};
struct LoginRewardInfo {
    std::map<int, LoginRewardBaseInfo> base;
    std::map<int, UserLoginRewardBaseInfo> user;
};

// What the shop sells, as designed, and how often the player bought it.
struct GoodsBaseInfo {
    int ID = 0;
    std::string Name, Desc;
    float Price = 0;
    int BuyCoins = 0, BuyDiamonds = 0, BuyTickets = 0, BuyEquipType = 0, BuyEquipID = 0,
        BuyEquipCount = 0, SortID = 0;
};
struct UserGoodsBaseInfo {
    int ID = 0, BuyTimes = 0;
};
struct GoodsInfo {
    std::map<int, GoodsBaseInfo> base;
    std::map<int, UserGoodsBaseInfo> user;
};

// A talent as designed, and whether the player has seen and learnt it.
struct TalentBaseInfo {
    int ID = 0;
    std::string Name, Desc;
    int Type = 0;
    float Value = 0;
    int UnlockType = 0, UnlockValue = 0, BuyType = 0, BuyValue = 0, SortID = 0;
};
struct UserTalentBaseInfo {
    int ID = 0, ActiveState = 0, OwnState = 0;
};
struct TalentInfo {
    std::map<int, TalentBaseInfo> base;
    std::map<int, UserTalentBaseInfo> user;
};
