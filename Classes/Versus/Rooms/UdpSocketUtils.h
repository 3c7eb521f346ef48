#pragma once

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/SocketLib/LocalNetwork.h"
#include "Classes/Versus/Rooms/RoomKeeper.h"
#include "Classes/Versus/Rooms/UdpSocketUtils_MsgCoder.h"

#include <mutex>

// Calls a room out into the network every 4 s, and at its end that it is gone.
class UdpSocketUtils_SendBroadCast {
public:
    // Empty when nothing can be sent from that address.
    static std::shared_ptr<UdpSocketUtils_SendBroadCast>
    start(const NetMessageOfPlayer& player, const std::string& ip, const std::string& to);

    BadmintonSubThreadMgr threads;

private:
    void run(const NetMessageOfPlayer& player, const SocketAddress& to) const;

    UDPSocketPtr socket;
};

// Hears such calls, and keeps the list of the rooms that are open, one an address.
class UdpSocketUtils_Peers {
public:
    // `changed` runs on a thread of its own, and not again before the rooms were taken. Empty when
    // the port is taken.
    static std::shared_ptr<UdpSocketUtils_Peers> start(const LocalNetwork& network,
                                                       std::function<void()> changed);

    std::vector<RoomKeeper::Room> takeRooms();
    // The own address, whose rooms aren't listed
    void ignore(const std::string& ip);
    // What a host says of his room
    void know(const NetMessageOfPlayer& host, const std::string& ip);
    // Until its host calls again
    void forget(const std::string& ip);

    BadmintonSubThreadMgr threads;

private:
    void run();
    void hear(const NetMessageWithProtocol& message, const std::string& ip);
    void change(); // under the lock

    UDPSocketPtr socket;
    std::function<void()> changed;
    std::string home; // how the addresses begin that it listens to

    std::mutex mutex;
    std::string ownIp;
    std::vector<RoomKeeper::Room> rooms;
    bool told = false;
};
