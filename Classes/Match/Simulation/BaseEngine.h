#pragma once

#include <vector>

#include "engine/base/Geometry.h"

constexpr float pixelsPerMetre = 32;

// Where the shuttle is in one frame of its flight.
struct TracePoint {
    float x = 0, y = 0;
    // Degrees, clockwise, as a picture is turned.
    float angle = 0;
    // It has touched the floor or a wall.
    bool landed = false;
    // It came down faster than 40 m/s.
    bool hard = false;
};
using Trace = std::vector<TracePoint>;

// Works out the shuttle's flight ahead of the picture: one point for each frame of play. A launch
// starts the flight; preCaculate() carries it on until it answers that the shuttle lies still.
class BaseEngine {
public:
    virtual ~BaseEngine() = default;

    // The impulse is in N s, the position in px, the step in seconds a frame.
    virtual void applyHit(engine::Vec2 impulse, engine::Vec2 position, float step) = 0;
    // Launches two decoys from one place. They never land, and cannot touch the real shuttle.
    virtual void createFakeBirdie(engine::Vec2 impulseA, engine::Vec2 impulseB,
                                  engine::Vec2 position, float step) = 0;
    // Carries the flight on by so many frames. False, with nothing done, once it is over.
    virtual bool preCaculate(int count) = 0;

    virtual const Trace& getBirdieTrace() const = 0;
    virtual const Trace& getBirdieTraceA() const = 0;
    virtual const Trace& getBirdieTraceB() const = 0;
};
