#pragma once

#include "Classes/Character/CharacterData.h"
#include "Classes/Match/MatchSimulation.h"
#include "tests/engine/TemporaryFolder.h"
#include "tools/matchlab/Tally.h"

#include <map>
#include <memory>

// Plays ranked matches without a picture, with the package as the game reads it. The same call
// always plays the same matches. One at a time.
class Lab {
public:
    Lab();
    ~Lab();

    static constexpr int ranks = 10;
    // How far a player has come by the time he has the rank.
    static int levelAt(int rank) { return rank <= 2 ? 3 : rank <= 4 ? 8 : 12; }

    const MatchSimulation::Assets& getAssets(int playerLevel);
    static Participant getOpponent(int ID);
    // The one in the middle of a rank.
    static Participant ofRank(int rank) { return getOpponent(10 * rank - 5); }
    // Somebody with a new player's clothes, for whom a Walker plays.
    const Participant& getPlayer() const { return player.getParticipant(); }

    static MatchSetup getSetup(const Participant& left, const Participant& right, int rank);
    // A walker sets off so many frames after the other one's stroke.
    Tally play(const Participant& left, const Participant& right, int rank, int playerLevel,
               int matches, int walkerReacts = 15);

private:
    TemporaryFolder folder;
    std::map<int, std::unique_ptr<MatchSimulation::Assets>> assets;
    CharacterData player;
};
