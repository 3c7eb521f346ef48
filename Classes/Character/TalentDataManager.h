#pragma once

// The talents that the player can learn.
// NOT_BUILT_YET: talents; a new level brings none.
class TalentDataManager {
public:
    static TalentDataManager& getInstance()
    {
        static TalentDataManager instance;
        return instance;
    }
    bool hasNewTalentUnlockedAfterCharacterUpgrade(int /*before*/, int /*now*/) const
    {
        return false;
    }
};
