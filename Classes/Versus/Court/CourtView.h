#pragma once

#include "Classes/Match/MatchStage.h"
#include "Classes/Versus/Link/NetVersusMatch.h"

#include <array>

// Shows a match between two phones on the court of every match: what the rules say as whole numbers
// becomes figures that run and strike, a shuttle that flies, and what is heard of them.
class CourtView : public engine::Node {
public:
    // Whose side the player of this phone has. He sees himself on the left.
    static CourtView* create(Side mine) { return engine::make<CourtView>(mine); }
    bool init(Side mine);

    void setMirrored(bool mirrored) { stage->setMirrored(mirrored); }
    // Where the rules' places lie, but for the net in its middle
    engine::Node* getWorld() const { return stage->getWorld(); }
    // Once a drawn frame, with all that happened since the last.
    void show(const NetVersusMatch::News& news);

private:
    // What a figure shows of its player.
    struct Shown {
        int started = -1;
        // Its racket meets the shuttle in that frame; until then the stroke is drawn out.
        int meets = 0;
        float speed = 1;
    };

    MatchFigure& figureOf(Side side) const;
    void showPlayer(Side side, const NetVersusMatch::News& news);
    void showShuttle(const NetVersusMatch::News& news);
    void happened(const CourtEvent& event, const CourtState& now);
    void swings(const CourtEvent& event, const CourtState& now);
    void struck(const CourtEvent& event);
    void pointWon(const CourtEvent& event);

    Side mine = Side::left;
    Court court;
    MatchStage* stage = nullptr; // a child
    std::array<Shown, 2> shown;
    float shuttleAngle = 0;
};
