#pragma once

#include "Classes/Character/CharacterData.h"

#include <functional>
#include <memory>

// Every match against a computer begins here: finds the opponent, pays for the match, and opens
// what comes before it.
class PreLoadAIWithPhysicalEnergy {
public:
    // Makes a new opponent of these rows; he is known by number only.
    static std::shared_ptr<CharacterData> saveAIId(int behaviour, int property, int dress);
    // No match follows, so nobody may lose points for leaving it.
    static void forgetMatch();
    // Chooses the next one, as the mode wants him.
    static void preGetAIId();
    static void chooseRankedOpponent();
    static void chooseTournamentOpponent();
    static void chooseWorldCupOpponent();
    static void chooseOfflineOpponent();

    // Loads him and opens the presentation. Online that takes the server and one stamina point;
    // nothing opens without them.
    static void preLoadOpponent(const std::function<void(bool started)>& done);
    // The level activity has its own opponents and its own stamina.
    static void startLevelActivityGame(int opponent, int dress);
};
