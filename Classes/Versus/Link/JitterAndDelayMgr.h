#pragma once

#include <deque>

// Estimates from a match's pings how long a key press may be on its way. All values are
// milliseconds.
class JitterAndDelayMgr {
public:
    struct Point {
        double time, value;
    };
    using Collector = std::deque<Point>; // oldest first

    double calculateJitterAndDelay(Point ping);

    // For charts: each second's average and largest rise, and the last pings
    const Collector& getAverageValueCollector() const { return averages; }
    const Collector& getJitterValueCollector() const { return jitters; }
    const Collector& getInstantValueCollector() const { return pings; }

private:
    Collector averages, jitters, pings;
    double windowStart = 0;
    double sum = 0;
    int count = 0;
    double largestRise = 0;
};
