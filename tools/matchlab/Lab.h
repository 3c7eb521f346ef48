#pragma once

#include "Classes/Character/CharacterData.h"
#include "Classes/Match/Simulation/MatchSimulation.h"
#include "tests/engine/TemporaryFolder.h"
#include "tools/matchlab/Tally.h"
#include "tools/matchlab/Walker.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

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
    // With the looks and the skill of another number.
    static Participant getOpponent(int ID, int dress);
    // From 1 to 100, evenly.
    static Participant ofStrength(int strength);
    // The one in the middle of a rank.
    static Participant ofRank(int rank) { return getOpponent(10 * rank - 5); }
    // The same one with another skill, or with none at -1.
    static Participant withSkill(Participant computer, int skill);
    // Whom a player without rank points meets; drawn anew each time.
    Participant getFirstOpponent();
    // Somebody with a new player's clothes, for whom a Walker plays.
    const Participant& getPlayer() const { return player->getParticipant(); }

    static MatchSetup getSetup(const Participant& left, const Participant& right, int rank);
    // A match in a cup or the season, of somebody who has climbed the first five ranks: by then
    // opponents answer as many strokes without delay as they ever do.
    MatchSetup getCupSetup(MatchFormat format, const Participant& opponent) const;
    // The hand plays for whoever isn't a computer.
    Tally play(const Participant& left, const Participant& right, int rank, int playerLevel,
               int matches, const Hand& hand = {});
    void play(const MatchSetup& setup, int playerLevel, const Hand& hand, Tally& tally);
    // An offline match of a player with a new player's clothes. The listener hears it.
    void playOffline(const Hand& hand, const Participant& opponent, int seed, Tally& tally);
    // How many of his offline matches somebody wins, ten by ten, from the first one on.
    std::vector<int> winsOffline(const Hand& hand, int tens, int seed);
    // A ranked match of somebody's way up: whether it went to the last set or a few points decided
    // it, the rank in which he played it, whether a higher one was at stake, and his points after
    // it.
    struct Ranked {
        bool won, close;
        int rank;
        bool isPlayOff;
        int points;
    };
    // What he wears and has learned by a match; a new player's things where nobody says.
    using Gear = std::function<Participant(int match)>;
    // How well he plays by a match.
    using Practice = std::function<Hand(int match)>;
    std::vector<Ranked> playRanked(const Practice& practice, int matches, int seed,
                                   const Gear& gear = {});

private:
    // Whom somebody meets is drawn by the luck that the whole game shares.
    static void setLuck(int seed);

    TemporaryFolder folder;
    std::map<int, std::unique_ptr<MatchSimulation::Assets>> assets;
    // Made once the files are in place, as he reads them.
    std::optional<CharacterData> player;
};
