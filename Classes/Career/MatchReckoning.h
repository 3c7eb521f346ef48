#pragma once

#include "Classes/Career/MatchResult.h"
#include "Classes/Career/MatchRewards.h"

#include <functional>

// What a match that is over means for the player's account, an operation for each kind of match. It
// counts the match, books what it brought, and gives that back for showing. All of it is one
// message, which the server takes whole or not at all: `done` hears which.
class MatchReckoning {
public:
    using Done = std::function<void(bool success)>;
    // What the kind of match adds, from its row.
    struct Factors {
        float coins, experience;
    };

    static MatchRewards ranked(const MatchResult& result, Factors factors, const Done& done);
    static MatchRewards tournament(const MatchResult& result, Factors factors, const Done& done);
    // What it means for the cup is settled when its screen opens again.
    static MatchRewards worldCup(const MatchResult& result, Factors factors, const Done& done);
    // Between two phones: the winner takes the stake.
    static MatchRewards versus(const MatchResult& result, Factors factors, const Done& done);
    // On the season's map. The level pays there; here it is finished.
    static MatchRewards season(const MatchResult& result, Factors factors, const Done& done);
    // One of the two that guide a newcomer's first steps: he wins, and nothing that a ranked match
    // counts is counted.
    static MatchRewards guided(const MatchResult& result, Factors factors, const Done& done);
    // The server knows nothing of it.
    static void offline(const MatchResult& result);
};
