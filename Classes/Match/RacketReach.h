#pragma once

#include "engine/skeleton/SkeletonData.h"

// Leads a striking figure's racket to where the shuttle really is. The animation shows how a stroke
// goes; around its impact the arm turns and bends until the strings meet the shuttle, and the whole
// body jumps or lunges when the arm is too short.
class RacketReach {
public:
    // The shuttle as far away as it is now; the figure may move meanwhile. Times are those of the
    // animation, in seconds.
    RacketReach(const engine::SkeletonData& figure, engine::Vec2 shuttle, float now, float impact);

    // The shuttle's place is in the skeleton's space.
    void bend(std::vector<engine::BonePlace>& places, engine::Vec2 shuttle, float time) const;

private:
    bool behind;
    float begin, impact;
    int root, hips, torso, upperArm, forearm, hand, racket;
};
