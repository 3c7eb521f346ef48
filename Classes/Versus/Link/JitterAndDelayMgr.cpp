#include "Classes/Versus/Link/JitterAndDelayMgr.h"

#include <algorithm>

namespace {

constexpr double windowLength = 1000;
constexpr double riseKept = 0.8; // a second's jitter fades over the next ones

void add(JitterAndDelayMgr::Collector& collector, std::size_t most, JitterAndDelayMgr::Point point)
{
    if (collector.size() == most)
        collector.pop_front();
    collector.push_back(point);
}

} // namespace

double JitterAndDelayMgr::calculateJitterAndDelay(Point ping)
{
    if (pings.empty())
        windowStart = ping.time;
    else
        largestRise = std::max(largestRise, ping.value - pings.back().value);
    add(pings, 20, ping);
    sum += ping.value;
    ++count;
    if (ping.time - windowStart >= windowLength) {
        add(averages, 5, {windowStart, sum / count});
        add(jitters, 5, {windowStart, largestRise});
        sum = 0;
        count = 0;
        largestRise *= riseKept;
        windowStart = ping.time;
    }
    return jitters.empty() ? ping.value : jitters.back().value + averages.back().value;
}
