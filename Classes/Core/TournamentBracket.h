#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_TournamentInfo.h"

#include <array>
#include <memory>
#include <string>

// One entrant of the tournament.
struct PlayerInfo {
    int ID = 0; // the computer opponent; 0: the player
    int rankPoints = 0;
    bool isMale = true;
    // In a group round the points won, later the sets.
    std::array<int, 7> results{};
    std::string name;
};

// The 32 entrants of a tournament, and who of them came how far. The first is the player. Entrants
// are known by their place in the list; rounds count from 0. What happens to them is told by
// Career/TournamentRules.h.
struct TournamentBracket {
    static constexpr int entrantCount = 32, last16 = 32, last8 = 48, last4 = 56, finalPair = 60,
                         slotCount = 62;
    static constexpr int groupRounds = 3, roundCount = 7;
    static constexpr int player = 0, nobody = -1;

    // Of a tournament in which so many rounds were played. Null when this can't be one.
    static std::unique_ptr<TournamentBracket>
    create(int round, const SocketSendMsgUtils_TournamentInfo::Entrants& rows,
           const SocketSendMsgUtils_TournamentTeamInfo::Places& places);
    // In groups, without anybody's name.
    TournamentBracket();

    // The entry is paid, but the draw never reached the server.
    bool isBlank() const;

    std::array<PlayerInfo, entrantCount> entrants;
    // The groups of four, then each round's pairs.
    std::array<int, slotCount> slots{};
    // The server has been asked for the prize.
    bool isEnding = false;
};
