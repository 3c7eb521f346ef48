#pragma once

#include "Classes/Match/Simulation/MatchSimulation.h"

// What the session says about the match that starts now: its mode, its players, and where they are.
MatchSetup getMatchSetup(MatchFormat format);

// The files and tables of a match.
std::unique_ptr<MatchSimulation::Assets> loadMatchAssets();
