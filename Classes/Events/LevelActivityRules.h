#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

// The season's map as plain functions: values in, values out. Times are the server's, in seconds
// since 1970.
namespace season {

struct Window {
    int stage = 0;
    std::int64_t start = 0, end = 0; // both included
};

constexpr int announced = 0, over = 999;

// The windows stand in the order of their stages; the second is the one in which levels are played.
// Between two windows the earlier one's stage goes on.
inline int stageAt(const std::vector<Window>& windows, std::int64_t now)
{
    if (windows.size() < 2 || now > windows.back().end)
        return over;
    int stage = announced;
    for (std::size_t i = 1; i < windows.size(); ++i)
        if (now >= windows[i].start)
            stage = windows[i].stage;
    return stage;
}

// How full the bar is on which the treasures stand at equal distances, from 0 to 100. `unlockedBy`
// has the treasures' levels, rising.
inline float treasureFill(const std::vector<int>& unlockedBy, int finished)
{
    const auto next = std::upper_bound(unlockedBy.begin(), unlockedBy.end(), finished);
    if (next == unlockedBy.begin())
        return 0;
    if (next == unlockedBy.end())
        return 100;
    const int reached = *(next - 1);
    const auto steps =
        float(next - 1 - unlockedBy.begin()) + float(finished - reached) / float(*next - reached);
    return steps / float(unlockedBy.size() - 1) * 100;
}

// The season's stamina, as the server keeps it: a count and when the hour began in which the next
// point comes; 0 while it is full.
struct Stamina {
    static constexpr int max = 5, secondsForAPoint = 3600;
    int count = max;
    std::int64_t start = 0;

    Stamina at(std::int64_t now) const
    {
        if (count >= max || start <= 0)
            return {count, count >= max ? 0 : start};
        // A start that is still to come was written by a wrong clock.
        if (start > now)
            return {count, now};
        const auto points = (now - start) / secondsForAPoint;
        if (count + points >= max)
            return {max, 0};
        return {count + int(points), start + points * secondsForAPoint};
    }
    // After a change, which stands at most at the maximum.
    Stamina changed(int change, std::int64_t now) const
    {
        const Stamina current = at(now);
        const int changed = std::min(current.count + change, max);
        return {changed, changed >= max ? 0 : current.start > 0 ? current.start : now};
    }
    // 0 while it is full.
    int secondsToNext(std::int64_t now) const
    {
        const Stamina current = at(now);
        return current.start <= 0
                   ? 0
                   : int(std::clamp<std::int64_t>(current.start + secondsForAPoint - now, 0,
                                                  secondsForAPoint));
    }
};

} // namespace season
