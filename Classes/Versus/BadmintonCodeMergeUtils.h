#pragma once

#include "Classes/Versus/Rooms/RoomKeeper.h"

#include <functional>

namespace engine {
class Scene;
}

// Where the match between two phones meets the rest of the game. It takes from there who the player
// is, and gives back an opponent, a match and its result. What two players agreed on when they met
// is kept here until they meet others.
class BadmintonCodeMergeUtils {
public:
    // The player as he takes a seat.
    static BadmintonRoomClientInfo
    getMyLocalBadmintonRoomClientInfo(BadmintonRoomClientInfo::EN_ROOM_OWNERSHIP_TYPE ownership);

    // Both seats are taken: the players are presented to each other, and their match follows.
    static void onP2pAdressedGetted(const RoomKeeper::Joined& joined);
    static const RoomKeeper::Joined& getSimpleProcedureJoinRoom();
    static engine::Scene* createGameScene();
    // Sets won. An aborted match counts for nothing.
    static void goToSummaryScene(int mine, int opponents, bool aborted);

    // Why something didn't work, and what to do next: the ids of their texts.
    enum class RoomNotice : int {
        otherVersion = 233,
        gone = 677,
        full = 678,
        otherNetwork = 717,
        notOpened = 3320,
        otherBet = 3530
    };
    static void popUpRoomTips(RoomNotice notice);
};
