#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_TournamentInfo.h"

#include <array>
#include <memory>
#include <string>

// One entrant of the tournament.
struct PlayerInfo {
    int ID = 0; // the computer opponent; 0: the player
    int rankPoints = 0;
    int points = 0; // won in the group so far
    int index = 0;  // the place in the group stage
    bool isMale = true;
    // In a group round the points won, later the sets.
    std::array<int, 7> results{};
    std::string name;
    PlayerInfo* opponent = nullptr; // of the running round
};

// The 32 entrants of the running tournament, and who of them came how far. The first is the player.
class TournamentBracket {
public:
    static constexpr int entrantCount = 32, last16 = 32, last8 = 48, last4 = 56, finalPair = 60,
                         slotCount = 62;
    static constexpr int groupRounds = 3, roundCount = 7;

    // Of a tournament in which so many rounds were played. Null when this can't be one.
    static std::unique_ptr<TournamentBracket>
    create(int round, const SocketSendMsgUtils_TournamentInfo::Entrants& entrants,
           const SocketSendMsgUtils_TournamentTeamInfo::Places& places);
    TournamentBracket(const TournamentBracket&) = delete;

    std::array<PlayerInfo, entrantCount> entrants;
    // The groups of four, then each round's pairs; null where nobody came yet.
    std::array<PlayerInfo*, slotCount> slots{};

private:
    TournamentBracket() = default;
};
