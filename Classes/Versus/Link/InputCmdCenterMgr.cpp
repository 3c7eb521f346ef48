#include "Classes/Versus/Link/InputCmdCenterMgr.h"

#include <algorithm>
#include <deque>
#include <map>
#include <mutex>
#include <utility>

namespace {

constexpr int newestPrefilled = 3; // both devices start with frames 0 to 3, without a key
constexpr std::size_t mostKeys = 3;
constexpr int sendingTime = 40;
constexpr int leastDelay = 4, mostDelay = 18;
// How far ahead the other device's commands can be: each may run as far as the other has made them.
constexpr int farthestAhead = 2 * mostDelay;

// A ping above it stops the match until there is a better one, or none any more.
constexpr double longestPing = 900;
constexpr double pingLasts = 3000, measureTime = 1000;

constexpr double jitterWindow = 1500;
constexpr double jitterKept = 0.7;

} // namespace

struct InputCmdCenterMgr::Books {
    struct Made {
        InputCmd_Multi command;
        std::optional<double> sent; // for the first time
    };

    explicit Books(Side mine) : mine(mine)
    {
        for (int number = 0; number <= newestPrefilled; ++number) {
            make(number);
            remote[number];
        }
    }

    // The clock's zero means nothing: the match begins with the first time that it is told.
    void notice(double now)
    {
        if (std::exchange(started, true))
            return;
        pingTime = measureStart = jitterSampled = now;
    }
    bool hasPing(double now) const { return now - pingTime < pingLasts; }

    void make(int number)
    {
        local.push_back({{number, pressed}, {}});
        pressed.clear();
    }
    void makeNext();
    void sampleJitter(int frames, double now);
    void measure(int acknowledged, double now);

    const Side mine;
    mutable std::mutex mutex;

    FrameKeys pressed; // for the next command
    std::deque<Made> local;
    std::map<int, FrameKeys> remote;
    int frame = 0; // the next to run
    int newestRemote = newestPrefilled;
    int newestAcknowledged = newestPrefilled;
    bool stalled = false;

    // A command is made so many frames ahead that the other device can have it in time.
    int delay = leastDelay;
    int pause = 0; // frames still to run without a new command, after the delay shrank

    bool started = false;
    double ping = 0, pingTime = 0;
    JitterAndDelayMgr estimate;
    double latency = 0;
    double longestAnswer = 0, measureStart = 0;

    int jitter = 0; // in frames
    double jitterSampled = 0, jitterTime = 0;
    double largestJitter = -1; // below 0: no sample yet
};

void InputCmdCenterMgr::Books::makeNext()
{
    if (pause > 0) {
        --pause;
        return;
    }
    const int before = delay;
    const int spare = std::min(jitter, 2);
    delay = std::min(mostDelay - spare, int(latency) / sendingTime + spare + leastDelay);
    // One command, and more to fill the gap that a longer delay opens
    for (int number = frame + before - 1; number < frame + delay; ++number)
        make(number);
    pause = std::max(0, before - delay - 1);
}

void InputCmdCenterMgr::Books::sampleJitter(int frames, double now)
{
    if (largestJitter < 0)
        largestJitter = frames;
    jitterTime += now - jitterSampled;
    jitterSampled = now;
    if (jitterTime >= jitterWindow) {
        jitterTime = 0;
        jitter = int(largestJitter);
        largestJitter *= jitterKept;
    } else {
        largestJitter = std::max<double>(largestJitter, frames);
    }
}

// Where nobody reports pings, the answers to commands tell as much.
void InputCmdCenterMgr::Books::measure(int acknowledged, double now)
{
    for (const Made& made : local)
        if (made.sent && made.command.frame > newestAcknowledged &&
            made.command.frame <= acknowledged)
            longestAnswer = std::max(longestAnswer, now - *made.sent);
    if (now - measureStart < measureTime)
        return;
    if (!hasPing(now) && longestAnswer > 0)
        latency =
            estimate.calculateJitterAndDelay({now, std::max(1.0, longestAnswer - sendingTime)});
    longestAnswer = 0;
    measureStart = now;
}

InputCmdCenterMgr::InputCmdCenterMgr(Side mine) : books(new Books(mine)) {}
InputCmdCenterMgr::~InputCmdCenterMgr() = default;

void InputCmdCenterMgr::press(const InputCmd_Raw& keys)
{
    const std::lock_guard lock(books->mutex);
    FrameKeys& pressed = books->pressed;
    if (pressed.size() == mostKeys)
        pressed.erase(pressed.begin());
    pressed.push_back(keys);
}

std::optional<InputCmdCenterMgr::Frame> InputCmdCenterMgr::next(double now)
{
    const std::lock_guard lock(books->mutex);
    books->notice(now);
    const int frame = books->frame;
    const auto remote = books->remote.find(frame);
    const auto local =
        std::ranges::find(books->local, frame, [](const auto& made) { return made.command.frame; });
    books->stalled = (books->ping > longestPing && books->hasPing(now)) ||
                     remote == books->remote.end() || local == books->local.end();
    if (books->stalled)
        return std::nullopt;
    Frame run{local->command.keys, std::move(remote->second)};
    if (books->mine == Side::right)
        std::swap(run.left, run.right);
    books->remote.erase(remote);
    ++books->frame;
    books->makeNext();
    return run;
}

bool InputCmdCenterMgr::isStalled() const
{
    const std::lock_guard lock(books->mutex);
    return books->stalled;
}

std::vector<InputCmd_Multi> InputCmdCenterMgr::getUnacknowledged(double now)
{
    const std::lock_guard lock(books->mutex);
    books->notice(now);
    std::vector<InputCmd_Multi> commands;
    for (auto& made : books->local) {
        made.sent = made.sent.value_or(now);
        commands.push_back(made.command);
    }
    return commands;
}

int InputCmdCenterMgr::getNewestRemoteFrame() const
{
    const std::lock_guard lock(books->mutex);
    return books->newestRemote;
}

void InputCmdCenterMgr::received(const std::vector<InputCmd_Multi>& commands, double now)
{
    const std::lock_guard lock(books->mutex);
    books->notice(now);
    if (commands.empty() || commands.back().frame > books->frame + farthestAhead)
        return;
    const int before = books->newestRemote;
    // Without the newest known frame there may be a gap. The commands come again.
    if (commands.front().frame > before || commands.back().frame < before) {
        books->sampleJitter(0, now);
        return;
    }
    for (const InputCmd_Multi& command : commands)
        if (command.frame > before)
            books->remote.emplace(command.frame, command.keys);
    books->newestRemote = commands.back().frame;
    const int advance = books->newestRemote - before;
    if (advance >= 2)
        books->sampleJitter(advance / 2 - 1, now);
}

void InputCmdCenterMgr::acknowledged(int frame, double now)
{
    const std::lock_guard lock(books->mutex);
    books->notice(now);
    // What was never made can't have arrived. Believing it would drop what the other still needs.
    if (frame > books->local.back().command.frame)
        return;
    books->measure(frame, now);
    books->newestAcknowledged = std::max(books->newestAcknowledged, frame);
    // The last one stays, and tells the other device that there is no gap.
    const int needed = std::min(books->newestAcknowledged, books->frame);
    while (books->local.front().command.frame < needed)
        books->local.pop_front();
}

int InputCmdCenterMgr::getNewestAcknowledged() const
{
    const std::lock_guard lock(books->mutex);
    return books->newestAcknowledged;
}

JitterAndDelayMgr InputCmdCenterMgr::getEstimate() const
{
    const std::lock_guard lock(books->mutex);
    return books->estimate;
}

void InputCmdCenterMgr::pinged(double milliseconds, double now)
{
    // Also refuses what is no number.
    if (!(milliseconds >= 0 && milliseconds < 1e6))
        return;
    const std::lock_guard lock(books->mutex);
    books->notice(now);
    books->ping = milliseconds;
    books->pingTime = now;
    books->latency = books->estimate.calculateJitterAndDelay({now, milliseconds});
}
