#pragma once

#include "Classes/Goals/UserTrophy.h"

#include <vector>

namespace NetModelSpace {
struct UserTrophyNet;
}

// A chest for the score of all trophies together. The player opens them one after another.
struct StaticTrophyChest {
    int ID = -1, chestId = -1, targetScore = -1;
};

// The player's trophies as designed and as the server knows them. TrophyFacadeTools changes them.
class TrophyDataManager {
public:
    // Dispatched when there is more or less to collect, with the difference as an int.
    static constexpr const char* collectableChanged = "CollectableTrophyRewardCountChange";

    static TrophyDataManager& getInstance();
    static void destroyInstance();

    // From the server, with whatever leaves in the same batch.
    static void initData();
    void initStaticTrophyData(const std::vector<NetModelSpace::UserTrophyNet>& told);

    // Null for a type that there isn't, and before they are loaded.
    UserTrophy* getUserTrophyWithType(int type);
    std::vector<UserTrophy*> getUserTrophiesInGroup(EN_TROPHY_GROUP group);
    // For what the server has accepted.
    void change(UserTrophy& trophy, int deltaCount, int deltaStage);

    // Stages reached and not collected.
    int getCountOfPermittedYetNotCollectedRewardInGroup(EN_TROPHY_GROUP group) const;
    int getTotalCountOfPermittedYetNotCollectedRewardInAllGroup() const;

    // Collected so far
    int getTotalScore() const;
    const std::vector<StaticTrophyChest>& getStaticTrophyChestVector() const { return chests; }
    // The next one, or the last when he has them all; null before they are loaded.
    const StaticTrophyChest* getCurrentShouldShowTrophyChest() const;
    static bool isStaticTrophyChestCollected(int ID);

private:
    std::vector<UserTrophy> trophies;
    std::vector<StaticTrophyChest> chests;
};
