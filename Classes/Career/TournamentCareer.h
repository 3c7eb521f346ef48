#pragma once

#include "Classes/Core/TournamentBracket.h"
#include "Classes/Economy/ChestRewardData.h"

#include <array>
#include <functional>
#include <vector>

// The player's tournament without a screen: from the fee to the prize. Each step is one message
// that the server takes whole or not at all, and only then counts here; a game that ends in between
// goes on from the last one. The tournament itself stands in Global.
class TournamentCareer {
public:
    using Done = std::function<void(bool success)>;

    // By difficulty: the fee in coins, and what a match brings more or less than a ranked one. A
    // harder cup leaves a champion more.
    static constexpr std::array<int, 6> tournamentCostCoin = {0, 50, 100, 150, 200, 200};
    static constexpr std::array<float, 6> coinFactors = {0.4f, 0.6f, 0.8f, 1, 1.2f, 1.3f};
    // For winning every match.
    static int getMostCoins(int difficulty);

    static bool isRunning();
    // Pays for a new one and begins it. The player has the coins.
    static void enter(int difficulty, const Done& done);

    // Where the tournament stands: draws it if need be, and plays what the computer opponents have
    // to play of the last round. Again it gives the same.
    struct Standing {
        TournamentBracket bracket;
        // Before the last round's matches of the others were played
        TournamentBracket before;
        int played = 0;
        bool isNew = false;
        // In the next round; after the last one, the champion
        bool isIn = false;
        bool isOver() const { return !isIn || played == TournamentBracket::roundCount; }
    };
    static Standing getStanding();
    static void save(const Standing& standing);
    // How it ends without him
    static TournamentBracket getLastRounds(const Standing& standing);

    // Whom the player meets next, for PreLoadAIWithPhysicalEnergy. Null without anybody.
    static const PlayerInfo* getNextOpponent();
    // Counts the match that was played, in the caller's message.
    static void countMatch(int leftSets, int rightSets, bool quit);

    // Ends it, early too, and gives the player what he has won. The chest is open by then: the
    // rewards are for showing. Without success it goes on running.
    struct End {
        int placing = 32;
        int chest = -1; // none
        std::vector<ChestRewardData> rewards;
    };
    static void finish(const Standing& standing,
                       const std::function<void(bool success, const End& end)>& done);
};
