#pragma once

#include <array>
#include <vector>

// What a rank level is like: its opponents, its start and its matches.
struct RankAIRange {
    int AIRangeMin = 0, AIRangeMax = 0; // opponents' numbers
    int name = 0;                       // text id
    int cupNum = 0;                     // rank points at which it starts
    // The opponent of the promotion match against a man and a woman.
    int playOffDressM = 0, playOffDressF = 0, playOffPropertyM = 0, playOffPropertyF = 0;
    int totalSets = 0, totalScore = 0;
};

// The numbers that designers tune, from "easyConfigData.json". Read-only after initParams.
class JsonConfig {
public:
    // Row k is rank level k + 1.
    static std::vector<RankAIRange> rankDatas;
    // Shortest and longest short stroke, then the same of a long one.
    static std::array<int, 4> hitDistanceDatas;
    // Where the lessons on moving right, moving left, hitting short and hitting long take place.
    static std::array<int, 4> m_tutorialConfig;
    // Rank levels of a tournament's opponents by difficulty: 6 rows of 4 for the other groups, then
    // 6 rows of 3 for the player's.
    static std::array<int, 42> m_tournamentConfig;
    // The last frame ahead in which a stroke looks for the shuttle.
    static int m_iDelayHitFrame;

    static void initParams();
};

// The rank level of so many rank points, from 1.
int getRankLvl(int points);
// The points at which a rank level starts; 0 for a level that isn't there.
int getLvlRank(int level);
