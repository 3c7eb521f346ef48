#pragma once

// A prize that is paid at once and shown later: the player may end the game in between. What it was
// is noted in the message that pays, and the next start shows it.
namespace UnseenPrize {

struct Prize {
    enum Kind { none, chest, wheel } kind = none;
    int number = 0;        // the chest's, or the place on the wheel
    bool wasOwned = false; // an item of the wheel that he had already
};

// Belongs into the batch that pays.
void note(const Prize& prize);
Prize get();
void seen();

} // namespace UnseenPrize
