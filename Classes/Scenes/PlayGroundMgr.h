#pragma once

#include <string>

// Which arena belongs to what is played: one for each rank level from 1 to 10, and some of their
// own for other modes.
class PlayGroundMgr {
public:
    static int getTotalCountOfPlayGround();
    static bool isRankLevelLargerThanTotalCountOfPlayGround();

    // Small pictures for the menus, of the player's arena and of the one below it.
    static std::string getPlayGroundFrameNameByIndex(int index);
    static std::string getPlayGroundFrameName();
    static std::string getLastRankLevelPlayGroundFrameName();

    // The scene file behind a match, and the picture behind the line-up and the summary.
    static std::string getInGamePlayGroundCsbName();
    static std::string getPrepareAndSummaryPlayGroundFileName();
};
