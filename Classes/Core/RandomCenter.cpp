#include "Classes/Core/RandomCenter.h"

#include "engine/base/Random.h"

#include <cstdlib>
#include <numeric>
#include <utility>

RandomCenter::RandomCenter(std::int64_t seed) : cursors{{0, 0}}
{
    shuffle(seed);
}

RandomCenter& RandomCenter::In()
{
    static RandomCenter shared(engine::lrand48());
    return shared;
}

void RandomCenter::shuffle(std::int64_t seed)
{
    std::iota(values.begin(), values.end(), 0);
    // The state that srand48() would set, kept here so that nobody else's draws disturb it.
    unsigned short state[3] = {0x330E, static_cast<unsigned short>(seed),
                               static_cast<unsigned short>(seed >> 16)};
    const int count = static_cast<int>(values.size());
    for (int i = 0; i < count; ++i)
        std::swap(values[i], values[i + nrand48(state) % (count - i)]);
}

int RandomCenter::addEvent(int start)
{
    cursors[nextStream] = start;
    return nextStream++;
}

void RandomCenter::clearEvent(std::int64_t seed)
{
    cursors = {{0, cursors[0]}};
    nextStream = 1;
    limit = 0;
    shuffle(seed);
}

void RandomCenter::clearEvent()
{
    clearEvent(engine::lrand48());
}

void RandomCenter::setInitialedIndex(int to)
{
    limit = to;
}

int RandomCenter::getRandOfEvent(int stream, bool scaled)
{
    const auto found = cursors.find(stream);
    int& cursor = found == cursors.end() ? cursors[0] : found->second;
    int result = 0;
    if (cursor < limit) {
        // A stream may start beyond the sequence; it then begins with a 0.
        result = cursor < static_cast<int>(values.size()) ? values[cursor] : 0;
        ++cursor;
    }
    // The last value is never drawn.
    if (cursor > 28)
        cursor = 0;
    return scaled ? static_cast<int>(result * 3.3f) : result;
}

float RandomCenter::getRandO_1(int stream)
{
    return getRandOfEvent(stream) / 30.0f;
}

float RandomCenter::getRand_Mus_1_1()
{
    return (getRandOfEvent(0) - 15.0f) / 15;
}
