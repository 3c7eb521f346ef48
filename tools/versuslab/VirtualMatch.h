#pragma once

#include "Classes/Versus/Link/InputCmdCenterMgr.h"
#include "Classes/Versus/Link/MatchDatagrams.h"
#include "tools/versuslab/LineQuality.h"

#include <functional>
#include <map>

// Two devices in step over such a line, without threads or sockets, in a time made of numbers. A
// match of minutes takes milliseconds, and the same seed gives the same one again.
class VirtualMatch {
public:
    struct Device {
        explicit Device(Side side) : centre(side) {}
        InputCmdCenterMgr centre;
        int frames = 0;
        double lastFrame = 0, longestStop = 0; // milliseconds
        long datagrams = 0, bytes = 0;         // sent, with what the network adds
    };

    VirtualMatch(const LineQuality& line, unsigned seed) : line(line), random(seed) {}

    // Called for each frame that a device runs; false ends the match there. Its keys are the
    // device's own business: it calls `press`.
    std::function<bool(Side device, const InputCmdCenterMgr::Frame&)> onFrame;

    Device& get(Side side) { return devices[int(side)]; }
    double getTime() const { return time; }

    void runUntil(double end)
    {
        for (; time < end; ++time) {
            for (; !onTheWay.empty() && onTheWay.begin()->first <= time;
                 onTheWay.erase(onTheWay.begin()))
                receive(get(onTheWay.begin()->second.first), onTheWay.begin()->second.second);
            for (const Side side : {Side::left, Side::right})
                turn(side);
        }
    }

    LineQuality line; // may change while the match runs

private:
    static constexpr int frameTime = 17, sendingTime = 40;

    void turn(Side side)
    {
        Device& device = get(side);
        // The two never tick at the same moment.
        const int now = int(time) + 5 * int(side);
        if (now % frameTime == 0 && !over[int(side)]) {
            if (const auto frame = device.centre.next(time)) {
                device.longestStop = std::max(device.longestStop, time - device.lastFrame);
                device.lastFrame = time;
                ++device.frames;
                over[int(side)] = !onFrame(side, *frame);
            }
        }
        if (now % sendingTime == 0) {
            send(side, MatchDatagram::write(device.centre.getUnacknowledged(time)));
            send(side, MatchDatagram::writeAcknowledgement(device.centre.getNewestRemoteFrame()));
        }
    }
    void send(Side from, const Bytes& bytes)
    {
        constexpr long head = 28; // addresses, ports, lengths
        ++get(from).datagrams;
        get(from).bytes += head + long(bytes.size());
        for (const double way : line.carry(random))
            onTheWay.emplace(time + way, std::pair(getOther(from), bytes));
    }
    void receive(Device& device, const Bytes& bytes)
    {
        const auto datagram = MatchDatagram::read(bytes);
        if (datagram->acknowledged)
            device.centre.acknowledged(*datagram->acknowledged, time);
        else
            device.centre.received(datagram->commands, time);
    }

    std::mt19937 random;
    Device devices[2] = {Device(Side::left), Device(Side::right)};
    bool over[2] = {};
    std::multimap<double, std::pair<Side, Bytes>> onTheWay;
    double time = 0;
};
