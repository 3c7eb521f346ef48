#pragma once

#include "Classes/Economy/IAPUtils.h"
#include "engine/data/Model.h"

#include <map>
#include <string>
#include <vector>

// What a season's package and its letter are, as one file of the game's package says it.
namespace NameSpace_SpecialActivity {

struct WTimeRange {
    int startTime = 0, endTime = 0; // both included, by the server's clock
    MODEL_FIELDS(startTime, endTime)
};

struct RewardCurrency {
    std::string rewardCurrencyType; // "Coins", "Diamonds" or "Tickets"
    int count = 0;
    std::string analysis; // the reason of the change
    float imageScale = 0;
    MODEL_FIELDS(rewardCurrencyType, count, analysis, imageScale)
};

struct RewardEquip {
    std::string rewardEquipType; // "Racket", "Head", "Shirt", "Pant", "Sock", "Shoe" or "Skin"
    int equipId = 0;
    float imageScale = 0;
    MODEL_FIELDS(rewardEquipType, equipId, imageScale)
};

struct SpecialActivityMail {
    bool shouldPopOut = false;
    std::string mailCsbFile, targetNodeName;
    RewardCurrency rewardCurrency;
    std::string mailResDir, mailBottom, mailBackgroundPlist;
    std::map<std::string, std::string> mailBackground;
    MODEL_FIELDS(shouldPopOut, mailCsbFile, targetNodeName, rewardCurrency, mailResDir, mailBottom,
                 mailBackgroundPlist, mailBackground)
};

struct SpecialActiviyChest {
    enum EN_SHOW_IN_SCENE { mainMenu, seasonMap };
    int showInScene = mainMenu;
    std::string csbFile, chestWinAnim, readyLoopAnim, openAnim;
    MODEL_FIELDS(showInScene, csbFile, chestWinAnim, readyLoopAnim, openAnim)
};

struct SpeicalActiviyUI {
    std::string buyType, analysis; // "Iap", "Diamonds" or "Coins"
    int packageTitle = 0, packageDesc = 0;
    // For money, products of the store.
    std::string originalPrice_android, currentPrice_android, originalPrice_ios, currentPrice_ios;
    std::string discountPercentage, charactersImage;
    MODEL_FIELDS(buyType, analysis, packageTitle, packageDesc, originalPrice_android,
                 currentPrice_android, originalPrice_ios, currentPrice_ios, discountPercentage,
                 charactersImage)
};

struct SpeicalActiviyLayer {
    bool showTimer = true;
    std::string csbFile, specialActivityRewardNodeCsb;
    SpeicalActiviyUI speicalActiviyUI;
    std::vector<RewardCurrency> rewardCurrencys;
    std::vector<RewardEquip> rewardEquips;
    MODEL_FIELDS(showTimer, csbFile, specialActivityRewardNodeCsb, speicalActiviyUI,
                 rewardCurrencys, rewardEquips)
};

struct SpecialActiviyModel {
    std::string name; // of the activity, from the file's name
    WTimeRange wTimeRange;
    SpecialActivityMail specialActivityMail;
    SpecialActiviyChest specialActiviyChest;
    SpeicalActiviyLayer speicalActiviyLayer;
    MODEL_FIELDS(wTimeRange, specialActivityMail, specialActiviyChest, speicalActiviyLayer)

    // All that its purchase brings, with the server's count of purchases as its key. Words that
    // name no currency and no item bring nothing.
    IAPPacks getPack() const;
};

// "SpecialActivity_<name>.json". A file that can't be read is an activity that is never on.
SpecialActiviyModel readSpecialActivity(const std::string& name);

} // namespace NameSpace_SpecialActivity
