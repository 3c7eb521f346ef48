#pragma once

#include <algorithm>

// How strong offline opponents are: 1 is the weakest, 100 the strongest. Everybody may be met, but
// nobody plays far better or worse than the player has shown to play himself.
namespace OfflineStrength {

constexpr int weakest = 1, strongest = 100;
constexpr int newcomer = 22;
// The number of the computer opponent who is as strong as that.
constexpr int opponentOf(int strength)
{
    return 300 + strength;
}
constexpr const char* key = "offlineStrength";

// Of an opponent who was drawn from all.
constexpr int ofOpponent(int player, int drawn)
{
    constexpr int middle = 50, spread = 5;
    return std::clamp(player + (drawn - middle) / spread, weakest, strongest);
}

// A clear result tells more than a close one.
constexpr int afterMatch(int player, int leftSets, int rightSets, bool quit)
{
    constexpr int aSet = 3;
    const int lead = quit ? -1 : leftSets - rightSets;
    return std::clamp(player + lead * aSet, weakest, strongest);
}

} // namespace OfflineStrength
