#pragma once

#include <vector>

// What matches are worth, the ranks that they lead to, and how they are counted. `win` is the
// player's; `quit` says that he gave the match up, which is worth nothing. What the kind of match
// adds to it is told by its row, and given as a factor.
class CaculateTools {
public:
    // Random points within a rank level.
    static int getRankBetweenLvl(int level);
    // A random opponent for so many rank points.
    static int getAIWithRank(int points);

    // Rewards, and what they are made of
    static int caculateCoin(bool win, float modeFactor, bool quit);
    static int caculateExp(bool win, float modeFactor, bool quit);
    static int caculateSkillExp(bool win, int leftScore, int rightScore, int skillUses);
    static int caculateRank(bool win, int winsInARow, bool quit);
    // Ranked ones, should the player win the next match. From some number on they don't grow.
    static int getWinsInARowAfterNext();
    static float getCoinFactorOfResult(bool win) { return win ? 1 : 0.4f; }
    static float getCoinFactorOfTalent();
    static float getExpFactorOfResult(bool win) { return win ? 1 : 0.5f; }
    static float getExpFactorOfTalent();
    static float getExpLevelFactor();
    // The chest of a ranked match, -1 for none. Every win brings a better one closer, so ask once.
    static int caculateChest(bool win, int playerLevel);
    // Placings are 0 to 3.
    static int caculateTournamentChest(int placing);

    // Gives the player the level that his experience is worth, and stores both. Answers what each
    // level on the way asked for, the last one included, as the bar has to run through them.
    static std::vector<int> caculateExpWithLevel(int experience);
    static void caculateUpgrade(int experience) { caculateExpWithLevel(experience); }

    // Count a match of each kind, at its end. Its batch is the caller's.
    static void matchOverStatics(bool win);
    static void tournamentOverStatiscs(bool win) { countGame(win); }
    static void localNetAndWorldCup(bool win) { countGame(win); }

    // For the statistics
    static void matchScoreEvent(int leftScore, int rightScore, bool quit);
    static void tournamentEvent(int round);
    static void matchEvent(bool win);

private:
    static void countGame(bool win);
};
