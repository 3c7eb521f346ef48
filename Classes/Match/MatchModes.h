#pragma once

#include "Classes/Core/GameMode.h"
#include "Classes/Economy/PhysicalPowerAnalyticsUtil.h"
#include "Classes/Match/Simulation/MatchScore.h"
#include "Classes/Scenes/Loading.h"
#include "Classes/Scenes/PlayGroundMgr.h"

#include <optional>
#include <string>

class GameLayer;
class GameModeAni;
class MatchEnd;

// All that tells one kind of match from another: a row a mode. Whoever needs to know asks the row
// instead of testing the mode. No field has a value of its own, so that the compiler names what a
// row lacks, and a mode without a row.
struct MatchMode {
    // For the reports of levels begun, won and lost; empty for none.
    const char* name;
    // For rank points: the opponent's play and the help follow the player's rank, new strokes are
    // taught, and leaving the game costs points.
    bool isForRank;
    // With the shuttle machine, and no score
    bool isPractice;

    // The opponent: who he is, where nobody has chosen him yet; his rank points, from
    // a draw between 0 and 1; and the name of the request for his data.
    void (*chooseOpponent)();
    int (*drawRankPoints)(float draw);
    const char* (*opponentRequest)();
    // Books the point of stamina that the match costs. Without it nothing is paid here, and the
    // opponent comes from the device's own tables.
    std::optional<PhysicalPowerAnalyticsUtil::Actionpoint_cost> stamina;

    // Before it: how the players meet, and which scene follows.
    void (GameModeAni::*meet)();
    bool hasSkills;
    Layers scene;

    Arena (*arena)();
    MatchFormat (*format)();
    // Everybody reaches as far as a beginner, whatever his level.
    bool hasEqualReach;

    // Whether a lost match may go on, for something in return.
    bool (*offersRetry)();
    // What follows when it is decided, and when the player leaves it from the pause.
    void (MatchEnd::*end)();
    void (*giveUp)(GameLayer& match);
    // To where the match was started.
    void (*goBack)();

    float (*coinFactor)();
    float experienceFactor;
};

const MatchMode& getMatchMode(GameMode mode);
// Of the mode that is played.
const MatchMode& getMatchMode();

// Rank points for the next computer opponent, as that mode wants them.
int drawOpponentRank();

std::string getModeString(GameMode mode);
