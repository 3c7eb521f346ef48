#pragma once

#include "Classes/Core/TournamentBracket.h"

namespace engine {
class ImageView;
}

// One entrant's bar in the knock-out tree, which owns it.
class KnockoutNode {
public:
    explicit KnockoutNode(engine::ImageView* bar) : bar(bar) {}
    // Empty where nobody has come yet. `opponent` is the other one of the pair; the result shows
    // once there is one.
    void initWithData(const TournamentBracket& bracket, int entrant, int opponent, int round);
    engine::ImageView* getBar() const { return bar; }

private:
    engine::ImageView* bar;
};
