#pragma once

#include "Classes/Goals/UserTrophy.h"

// Tells the player of stages that his trophies have reached, on whatever screen he is: one notice
// after another. During a rally they wait, and they never cover a button.
class TrophyProgressTipsManager {
public:
    static void showProgressWithTrophyProgressModel(const TrophyProgress& progress);
    static void destroyInstance();
};
