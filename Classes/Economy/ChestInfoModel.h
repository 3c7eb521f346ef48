#pragma once

#include "Classes/DataStore/ItemTables.h"

#include <string>

// A kind of reward in a chest: how likely it is, in per cent, and how much of it there is, both
// ends included.
struct PropModel_abstract {
    int outPutChance = 0, minimumOutputCount = 0, maximumOutPutCount = 0;
};

// A certain item
struct PropEquipSpecificModel : PropModel_abstract {
    EquipType equipType = EquipType::none;
    int equipId = 0;
};

// Any item of a quality
struct PropEquipQualityModel : PropModel_abstract {
    int equipQualityType = 0; // from 1; 0: none
    std::string getEquipQualityTypeImageName() const;
};

// A chest as designed.
struct ChestInfoModel {
    int chestId = -1; // -1: there is no such chest
    int chestStyle = 0;
    int unlockTime = 0; // seconds
    PropModel_abstract coins, diamonds, tickets, equipPieces;
    PropEquipSpecificModel equipSpecific;
    PropEquipQualityModel equipQuality;

    // From the design tables.
    static ChestInfoModel read(int chestId);

    // Its look: a file with the animations Chest_Win, Ready_Loop, Open and OpenLoop, and a picture.
    std::string getChestStyleCsbFilePath() const { return getChestStyleCsbFilePath(chestStyle); }
    std::string getChestFileName() const { return getChestFileName(chestStyle); }
    static std::string getChestStyleCsbFilePath(int chestStyle);
    static std::string getChestFileName(int chestStyle);
};
