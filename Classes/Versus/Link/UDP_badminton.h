#pragma once

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Versus/Link/InputCmdCenterMgr.h"

constexpr unsigned short matchPort = 61200;

// The line between the two centres of a match. Hears nobody but the other phone.
class UDP_badminton {
public:
    UDP_badminton(const SocketAddress& here, const SocketAddress& peer);

    bool isOpen() const { return socket != nullptr; }
    // Two threads' work, until their group ends
    void receive(InputCmdCenterMgr& centre, BadmintonSubThreadMgr& threads) const;
    void send(InputCmdCenterMgr& centre, const BadmintonSubThreadMgr& threads) const;

private:
    UDPSocketPtr socket;
    const SocketAddress peer;
};
