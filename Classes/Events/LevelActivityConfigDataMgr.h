#pragma once

#include "engine/base/Geometry.h"
#include "engine/data/Model.h"

#include <string>
#include <vector>

// What a season looks like and where its tables are, from two files of the game's package.
namespace NameSpace_LevelActivity {

struct Colour {
    float red = 0, green = 0, blue = 0;
    MODEL_FIELDS(red, green, blue)

    engine::Color toColor() const
    {
        return {std::uint8_t(unsigned(red)), std::uint8_t(unsigned(green)),
                std::uint8_t(unsigned(blue))};
    }
};

struct LevelActivityBasicInfo {
    std::string csbFile;
    std::vector<int> levelIndexesForPopOutPkg;
    int firstLevelIndex = 1, countOfLevelsInSection = 1;
    std::string bgMusicFile;
    MODEL_FIELDS(csbFile, levelIndexesForPopOutPkg, firstLevelIndex, countOfLevelsInSection,
                 bgMusicFile)
};

struct LevelActivityDb {
    std::string userTableName, levelTableName, timeTableName, rewardsTableName;
    MODEL_FIELDS(userTableName, levelTableName, timeTableName, rewardsTableName)
};

struct LevelActiviyUI {
    std::string bgSpriteFilePath, bgEffectNode, levelBgSprite;
    Colour mainTitleFontColor, levelProgressColor, treatureProgressColor;
    std::string ornamentSprite, bossHeadName;
    bool shouldPopOutSummary = false;
    MODEL_FIELDS(bgSpriteFilePath, bgEffectNode, levelBgSprite, mainTitleFontColor,
                 levelProgressColor, treatureProgressColor, ornamentSprite, bossHeadName,
                 shouldPopOutSummary)
};

struct PhysicalPowerModel {
    std::string mainSpriteName, tipSrpiteName;
    MODEL_FIELDS(mainSpriteName, tipSrpiteName)
};

struct MultiLanguageTextId {
    int mainTitle = 0;
    MODEL_FIELDS(mainTitle)
};

struct LevelActiviyModel {
    LevelActivityBasicInfo levelActivityBasicInfo;
    LevelActivityDb levelActivityDb;
    LevelActiviyUI levelActiviyUI;
    PhysicalPowerModel physicalPowerModel;
    MultiLanguageTextId multiLanguageTextId;
    MODEL_FIELDS(levelActivityBasicInfo, levelActivityDb, levelActiviyUI, physicalPowerModel,
                 multiLanguageTextId)
};

} // namespace NameSpace_LevelActivity

// Read once, at the first question.
class LevelActivityConfigDataMgr {
public:
    // Names the season's file, its keys, and the reason of its changes.
    static const char* getLevelActivityName() { return "SF2020"; }
    static const NameSpace_LevelActivity::LevelActiviyModel& getLevelActiviyModel();
    // Of a page's place. Pages take the layouts by turns.
    static engine::Vec2 getLevelActivityPosition(int section, int place);
    // A key of the phone's store that every season has anew.
    static std::string getUserDefaultKey(const std::string& what);
    static void playBgMusic();
};
