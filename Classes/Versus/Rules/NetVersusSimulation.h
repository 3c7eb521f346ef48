#pragma once

#include "Classes/Versus/Rules/InputCmd.h"
#include "Classes/Versus/Rules/VersusRules.h"

#include <memory>
#include <optional>
#include <vector>

// All that a screen needs of a frame. Places are 65536ths of court units.
struct CourtState {
    struct Player {
        FixedPoint_Vec2 feet;
        int animation = 13;
        bool loops = true;
        int started = 0; // counts animations: another number is a new start
        std::int64_t endurance = 0, slowEndurance = 0;
        int tiredness = 0, score = 0, rounds = 0;
    };
    int frame = 0;
    Player players[2];
    FixedPoint_Vec2 shuttle;
    bool shuttleShown = false; // not before the service
    Side server = Side::left;
    int framesUnserved = 0; // since he could have served
};

// What happened once and is heard or flashes. Unused fields stay 0.
struct CourtEvent {
    enum Kind {
        steps,  // the side sets off; value: 0 forward, 2 backward
        swings, // place: where the shuttle will be when the racket can meet it
        stroke,
        missed,
        landed, // value: 1 after touching the net
        out,
        point,        // value: 0 play goes on, 1 round won, 2 match won
        specialPoint, // value: 1 game point, 2 match point
        setStarts,    // value: sets played; 0 is the match's start
        serviceOver,  // value: ms until its sound
        tired
    };
    Kind kind{};
    Side side{};
    int act = 0, quality = 0, value = 0;
    FixedPoint_Vec2 place{};
};

// A whole match between two phones, without picture, clock or line. The same data and keys give the
// same match on every device. Copies are independent matches.
class NetVersusSimulation {
public:
    // The data outlives it.
    explicit NetVersusSimulation(const VersusRules& data);
    NetVersusSimulation(const NetVersusSimulation& other);
    NetVersusSimulation& operator=(const NetVersusSimulation& other);
    ~NetVersusSimulation();

    void step(const FrameKeys& left, const FrameKeys& right);
    const CourtState& getCourt() const;
    std::vector<CourtEvent> takeEvents();
    // None beyond the flight's end. For swings, and for artificial players.
    std::optional<FixedPoint_Vec2> predictShuttle(int frames) const;
    bool isOver() const;
    std::uint64_t getHash() const;

private:
    struct State;
    std::unique_ptr<State> state;
};
