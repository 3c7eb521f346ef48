#pragma once

// What matches are worth, and the ranks that they lead to.
class CaculateTools {
public:
    // The rank level of so many rank points, from 1.
    static int getRankLvl(int points);
    // The points at which a rank level starts; 0 for a level that isn't there.
    static int getLvlRank(int level);
    // A random opponent of that rank.
    static int getAIWithRank(int points);
};
