#pragma once

#include "Classes/Match/Simulation/MatchTypes.h"
#include "Classes/Scenes/Common/BaseLayer.h"

class MatchSimulation;

// Plays one side of a match by keys. Stands in the match's scene and ends before the match does.
class KeyBoardControl : public BaseLayer {
public:
    static KeyBoardControl* create(MatchSimulation& match)
    {
        return engine::make<KeyBoardControl>(match);
    }
    bool init(MatchSimulation& match);

    // Set A: A and D run; J, K and L strike short, long and smash. Set B: the arrows run; full
    // stop, the keypad's enter and 3 strike.
    void setPlayerSide(StandSide side, bool useSetA);

    void onKeyPressed(engine::Key key, engine::KeyEvent& event) override;
    void onKeyReleased(engine::Key key, engine::KeyEvent& event) override;

private:
    using BaseLayer::init;

    MatchSimulation* match = nullptr;
    StandSide side = StandSide::left;
    bool usesSetA = true;
    bool leftHeld = false, rightHeld = false;
};
