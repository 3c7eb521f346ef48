#pragma once

#include "Classes/Events/LevelActivityDataManager.h"
#include "engine/scene/Layer.h"

#include <string>
#include <utility>
#include <vector>

class Tips;

// The ways to the season's map, and what its screens share.
class LevelActivityUtils {
public:
    static engine::Scene* createSceneOfLevelActivityMain();
    static void replaceSceneToLevelActivityMain();

    // Until the levels close; "" while that is far.
    static std::string getTimeLeft();

    // Pictures, and how many there are of each.
    using Prizes = std::vector<std::pair<std::string, std::string>>;
    // What is certain of a treasure
    static Prizes getPrizes(const SeasonTreasure& treasure);
    static Prizes getPrizes(const SeasonLevel& level);
    // A bubble that says which level gives what, and closes by itself.
    static Tips* createTips(int kind, float seconds, int level, const Prizes& prizes);

    // Tells at the lobby's button that the season opens soon, or is open. Null when there is
    // nothing to tell; that is asked once a run, until the player has been on the map.
    static Tips* getLevelActivityOpenTips();

    // Whether he has seen the map from end to end.
    static bool isCompletedLevelActivityTutorial();
    static void setHasCompletedLevelActivityTutorial();
};
