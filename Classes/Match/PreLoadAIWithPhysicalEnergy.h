#pragma once

#include <functional>

// Finds the opponent and starts what comes before a match.
// NOT_BUILT_YET: opponents; no match begins.
class PreLoadAIWithPhysicalEnergy {
public:
    static void preGetAIId() {}
    static void preLoadOpponent(const std::function<void(bool started)>&) {}
};
