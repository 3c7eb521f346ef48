#pragma once

#include "Classes/Match/Simulation/MatchData.h"

// The design tables' numbers for a match. Global reads them at the start of the game, and the reach
// again before every match.

inline int totalRounds = 0;

// What a player starts from, before talents and items. Speeds, recovery and the cost of running are
// those of a second.
inline int cfg_baseEndurance = 0;
inline float cfg_recoverEndurance = 0;
inline float cfg_fatigueState = 0, cfg_exhaustedState = 0;
inline float cfg_moveEndurance = 0;
inline float cfg_hitShortEndurance = 0, cfg_hitLongEndurance = 0, cfg_hitSmashEndurance = 0;
inline float cfg_perfectHitReduceEdu = 0, cfg_badHitCostEdu = 0;
inline float cfg_perfectHitAddEnergy = 0, cfg_goodHitAddEnergy = 0, cfg_badHitAddEnergy = 0;
inline int cfg_badSmashSuccessRate = 0, cfg_perfectNetRate = 0, cfg_badMissRate = 0;
inline int cfg_forwardSpeed = 0, cfg_backwardSpeed = 0;
inline int cfg_forwardAccelerate = 0, cfg_backwardAccelerate = 0;

inline HitAreas hitAreas;
