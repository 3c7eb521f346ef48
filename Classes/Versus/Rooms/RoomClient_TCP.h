#pragma once

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Versus/Rooms/RoomKeeper.h"

// A guest's way to a room: to a seat in it, or only to what is played for. It ends by itself, after
// 5 s at most.
class RoomClient_TCP {
public:
    using Answer = RoomNetModel_SimpleProcedureJoinRoom;
    // On threads of their own. Good comes with both seats, full or unreachable
    using Done = std::function<void(RoomKeeper::Answer, const Answer&)>;
    using Found = std::function<void(const std::optional<NetMessageOfPlayer>&)>;

    // Calls from `ownIp`; "" leaves the choice to the system.
    static std::shared_ptr<RoomClient_TCP> start(const BadmintonRoomClientInfo& me,
                                                 const std::string& ownIp,
                                                 const std::string& roomIp, Done done);
    static std::shared_ptr<RoomClient_TCP> look(const std::string& ownIp, const std::string& roomIp,
                                                Found found);

    BadmintonSubThreadMgr threads;

private:
    TCPSocketPtr connect(const std::string& ownIp, const std::string& roomIp);
    // The first message that counts
    template <class Message>
    std::optional<Message> ask(const TCPSocketPtr& room, const Bytes& question);
    int timeLeft() const;

    const BadmintonSubThreadMgr::Clock::time_point since = BadmintonSubThreadMgr::Clock::now();
};
