#pragma once

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Versus/Link/InputCmdCenterMgr.h"

#include <atomic>

constexpr unsigned short matchPort = 61200;

// The line between the two centres of a match. Hears nobody but the other phone.
class UDP_badminton {
public:
    UDP_badminton(const SocketAddress& here, const SocketAddress& peer);

    bool isOpen() const { return socket != nullptr; }
    // Two threads' work, until their group ends
    void receive(InputCmdCenterMgr& centre, BadmintonSubThreadMgr& threads);
    void send(InputCmdCenterMgr& centre, const BadmintonSubThreadMgr& threads) const;

    // What came from the other phone
    struct Received {
        std::uint64_t datagrams = 0, bytes = 0;
    };
    Received getReceived() const { return {receivedDatagrams, receivedBytes}; }

private:
    UDPSocketPtr socket;
    std::atomic<std::uint64_t> receivedDatagrams = 0, receivedBytes = 0;
    const SocketAddress peer;
};
