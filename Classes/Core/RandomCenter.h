#pragma once

#include <array>
#include <cstdint>
#include <map>

// One short shuffled sequence that several streams walk through, each from its own place. A match
// draws all its chances here, so that the same seed plays the same match.
//
// Draws are 0 until setInitialedIndex() has been called. Main thread only.
class RandomCenter {
public:
    explicit RandomCenter(std::int64_t seed);

    // The one that everything outside a match shares. Its order follows the luck of the run.
    static RandomCenter& In();

    // Registers a stream that starts at the given place, and gives its id.
    int addEvent(int start);
    // Forgets every stream but 0, shuffles anew and answers 0 until the limit is set again.
    void clearEvent(std::int64_t seed);
    void clearEvent();
    // Cursors move only while they are below the limit.
    void setInitialedIndex(int limit);

    // 0 to 29; scaled, 0 to 95. Streams that nobody registered answer from stream 0.
    int getRandOfEvent(int stream, bool scaled = false);
    // 0 to 29/30.
    float getRandO_1(int stream);
    // -1 to 14/15, from stream 0.
    float getRand_Mus_1_1();

    int getRandInt(int index) const { return values.at(index); }
    void setRandInt(int index, int value) { values.at(index) = value; }

private:
    void shuffle(std::int64_t seed);

    std::array<int, 30> values{};
    std::map<int, int> cursors;
    int nextStream = 1;
    int limit = 0;
};
