#pragma once

#include <functional>

// The anniversary's window, and its trades with the server.
class AnniversaryUtils {
public:
    enum State { before = -1, running = 0, over = 1 };
    static State getProgressStateOfAnniversary();

    // One draw for two balls. The prize is the player's, and shows, when `done` hears of success.
    static void luckyDraw(const std::function<void(bool success)>& done);

    // What the finished share of the tasks is worth afterwards, once.
    static int getSummaryCoins(int finished, int total);
    static void takeSummary(const std::function<void(bool success)>& done);
    static bool getHasReceivedAnniversarySummaryRewards();

    // Notes what was paid just before the game ended; the words after "draw" and "summary".
    static void settleDraw(int row, int usedBefore);
    static void settleSummary();

    // The event's screen opens by itself once a day.
    static bool getTodayHasForcedPopedAnniversaryMainLayer();
    static void setTodayHasForcedPopedAnniversaryMainLayer(bool popped);
};
