#pragma once

#include <string>

namespace engine {
class Node;
}

// Where a match is played: the scene file's name for its court, the picture behind the line-up and
// the summary, and what hangs in the hall where it isn't the file's own.
struct Arena {
    std::string court, lineUp;
    std::string front = {}, back = {}, animation = {};
    // The host country's
    bool hasFlag = false;
};

// Which arena belongs to what is played: one for each rank level from 1 to 10, and some of their
// own for other modes.
class PlayGroundMgr {
public:
    static int getTotalCountOfPlayGround();
    static bool isRankLevelLargerThanTotalCountOfPlayGround();

    // The player's arena, and the one below it.
    static int getPlayGroundIndex();
    static int getLastRankLevelPlayGroundIndex();

    // Their small pictures for the menus, and an arena's whole hall.
    static std::string getPlayGroundFrameNameByIndex(int index);
    static std::string getPlayGroundFrameName();
    static std::string getLastRankLevelPlayGroundFrameName();
    static std::string getPlayGroundCsbNameByIndex(int index);

    // The arenas of the modes. A festival dresses the hall of ranked matches. Each region of the
    // world cup and each tournament's cup has a court of its own; a tournament's last rounds are
    // played in the great hall.
    static Arena getRankArena();
    static Arena getTrainingArena();
    static Arena getVersusArena();
    static Arena getTournamentArena();
    static Arena getWorldCupArena();
    static Arena getSeasonArena();

    // For the mode that is played: the scene file behind a match, and the picture behind the
    // line-up and the summary.
    static std::string getInGamePlayGroundCsbName();
    static std::string getPrepareAndSummaryPlayGroundFileName();
    // Hangs up what isn't the file's own.
    static void dress(engine::Node* hall);
};
