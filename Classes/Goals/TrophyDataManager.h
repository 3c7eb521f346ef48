#pragma once

// The player's trophies.
// NOT_BUILT_YET: trophies; there is none whose words could change.
class TrophyDataManager {
public:
    static void initData() {}
    static void updateStringAfterChangedLanguge() {}
};
