#pragma once

#include "Classes/SocketLib/Sockets.h"

#include <optional>

struct PingReply {
    std::uint16_t sequence = 0;
    std::uint32_t milliseconds = 0; // from sending to the reply
    int bytes = 0;
    std::uint8_t timeToLive = 0; // an ICMP reply's
};

// The ping that every machine answers. Few systems let everybody send it.
class PingIcmp {
public:
    bool isUsable() const { return socket != nullptr; }
    // Tries four times, each as long as that.
    std::optional<PingReply> Ping(const SocketAddress& address, int milliseconds);

private:
    const UDPSocketPtr socket = SocketUtil::CreateRawIcmpSocket();
};

// A ping between two programs. Each one answers the other's while it waits.
class PingUdp {
public:
    PingUdp(const SocketAddress& local, const SocketAddress& remote);
    bool isUsable() const { return socket != nullptr; }
    std::optional<PingReply> Ping(int milliseconds);

private:
    UDPSocketPtr socket;
    const SocketAddress remote;
};
