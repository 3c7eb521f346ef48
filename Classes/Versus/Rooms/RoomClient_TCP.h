#pragma once

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Versus/Rooms/RoomKeeper.h"

// A guest's way to a room: to a seat in it, or only to what is played for. It ends by itself, after
// 5 s at most.
class RoomClient_TCP {
public:
    using Answer = RoomNetModel_SimpleProcedureJoinRoom;
    // On threads of their own. Good comes with both seats, otherBet with what the host says now.
    using Done =
        std::function<void(RoomKeeper::Answer, const Answer&, const NetMessageOfPlayer& host)>;
    using Found = std::function<void(const std::optional<NetMessageOfPlayer>&)>;

    // Calls from `ownIp`; "" leaves the choice to the system. Takes the seat only if the room still
    // plays for what the guest has read.
    static std::shared_ptr<RoomClient_TCP> start(const BadmintonRoomClientInfo& me,
                                                 const std::string& ownIp,
                                                 const RoomKeeper::Room& room, Done done);
    static std::shared_ptr<RoomClient_TCP> look(const std::string& ownIp, const std::string& roomIp,
                                                Found found);

    BadmintonSubThreadMgr threads;

private:
    using Clock = BadmintonSubThreadMgr::Clock;

    bool connect(const std::string& ownIp, const std::string& roomIp);
    bool ask(const Bytes& question);
    // Listens until that has come. False: it didn't
    template <class Message>
    bool hear(const std::optional<Message>& wanted, Clock::time_point until);

    const Clock::time_point since = Clock::now();
    TCPSocketPtr room;
    RoomStream<NetMessageOfPlayer> calls;
    RoomStream<Answer> answers;
    // The first of each that counts
    struct {
        std::optional<NetMessageOfPlayer> call;
        std::optional<Answer> answer;
    } heard;
};
