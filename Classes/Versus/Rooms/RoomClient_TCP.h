#pragma once

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Versus/Rooms/RoomKeeper.h"

// A guest's way to a seat. It ends by itself, after 5 s at most.
class RoomClient_TCP {
public:
    using Answer = RoomNetModel_SimpleProcedureJoinRoom;
    // On a thread of its own: good with both seats, full or unreachable
    using Done = std::function<void(RoomKeeper::Answer, const Answer&)>;

    // Calls from `ownIp`; "" leaves the choice to the system.
    static std::shared_ptr<RoomClient_TCP> start(const BadmintonRoomClientInfo& me,
                                                 const std::string& ownIp,
                                                 const std::string& roomIp, Done done);

    BadmintonSubThreadMgr threads;

private:
    RoomKeeper::Answer ask(const BadmintonRoomClientInfo& me, const std::string& ownIp,
                           const std::string& roomIp, Answer& answer);
};
