#pragma once

#include "Classes/Core/TournamentBracket.h"

#include <string>

namespace engine {
class ImageView;
}

// One entrant's bar in the knock-out tree, which owns it.
class KnockoutNode {
public:
    explicit KnockoutNode(engine::ImageView* bar) : bar(bar) {}
    // Where nobody has come yet it says who will. `opponent` is the other one of the pair; the
    // result shows once there is one.
    void initWithData(const TournamentBracket& bracket, int entrant, int opponent, int round,
                      const std::string& whoComes);
    engine::ImageView* getBar() const { return bar; }

private:
    engine::ImageView* bar;
};
