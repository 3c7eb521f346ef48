#pragma once

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Versus/Rooms/RoomMessages.h"

#include <mutex>

constexpr unsigned short roomPort = 23456;

// A host's room: its player sits in it, and the first guest who asks gets the other seat.
class RoomServer_TCP {
public:
    using Answer = RoomNetModel_SimpleProcedureJoinRoom;

    // `call` is what guests hear of the room. `joined` runs once, on a thread of its own. Empty
    // when the address can't be served.
    static std::shared_ptr<RoomServer_TCP> start(const BadmintonRoomClientInfo& owner,
                                                 const NetMessageOfPlayer& call,
                                                 const std::string& ip,
                                                 std::function<void(const Answer&)> joined);

    // Nobody gets the seat from now on. False: somebody has it.
    bool close();

    BadmintonSubThreadMgr threads;

private:
    struct Guest;

    void run();
    void acceptGuest();
    bool hear(Guest& guest); // false: done with him
    bool seat(Guest& guest, const BadmintonRoomClientInfo& player);

    TCPSocketPtr door;
    Answer::Seat owner;
    NetMessageOfPlayer call;
    std::function<void(const Answer&)> joined;
    std::vector<std::unique_ptr<Guest>> guests;

    std::mutex mutex;
    bool isFull = false, isClosed = false;
};
