#pragma once

#include <functional>

// Counts towards the player's trophies.
// NOT_BUILT_YET: trophies; the player has none that could count.
class TrophyFacadeTools {
public:
    using Done = std::function<void(bool success)>;

    // What a player did before there were trophies.
    static void oldPlayerUploadOnce(const Done& done) { done(true); }
    static void deltaAddCount_network(int /*trophy*/, int /*delta*/, const Done& done)
    {
        if (done)
            done(false);
    }
    static void setCountWithMaxValue(int /*trophy*/, int /*value*/, const Done& /*done*/) {}
};
