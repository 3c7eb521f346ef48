#pragma once

#include "Classes/SocketLib/SocketAddress.h"
#include "Classes/Versus/Link/JitterAndDelayMgr.h"
#include "Classes/Versus/Rules/NetVersusSimulation.h"

#include <memory>
#include <vector>

// A match with its threads and its line. The screen asks it once a drawn frame; nothing here calls
// the screen.
class NetVersusMatch : public std::enable_shared_from_this<NetVersusMatch> {
public:
    enum class End { none, played, left };
    struct News {
        CourtState before, court;
        float way = 1; // how far the picture is from the one to the other
        std::vector<CourtEvent> events;
        bool stalled = false;
        // Checks of 6 s in which no frame ran; 0 as soon as one runs. The question opens when it
        // has grown, and closes at 0.
        int lost = 0;
        int ping = -1;
        bool ending = false; // decided or left: no buttons, a spinner
        End end = End::none; // set once every thread is done
    };

    // Whole times of 30 s in which the other one could have served, and didn't. Then the question
    // opens, too: nobody has to wait for ever, and who only loses can't leave for nothing.
    static int countUnserved(const CourtState& court, Side mine);

    // How the line does, for those who work on the game
    struct Line {
        JitterAndDelayMgr latency;
        std::uint64_t datagrams = 0, bytes = 0; // received
    };

    // 2: a match that starts reckons and draws two frames at once, 30 times a second.
    static inline int framesATurn = 1;

    // Empty when the line can't be opened.
    static std::shared_ptr<NetVersusMatch> start(std::shared_ptr<const VersusRules> rules,
                                                 Side mine, const SocketAddress& here,
                                                 const SocketAddress& peer);
    ~NetVersusMatch();

    void press(const InputCmd_Raw& keys);
    News takeNews();
    Line getLine() const;
    void end(End how); // the first call counts; never blocks

private:
    struct Inside;
    explicit NetVersusMatch(std::shared_ptr<Inside> inside);

    std::shared_ptr<Inside> inside; // the threads' too
};
