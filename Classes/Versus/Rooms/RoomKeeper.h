#pragma once

#include "Classes/Versus/Rooms/RoomMessages.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Finds, opens, joins and closes rooms. All calls and callbacks on the main thread; after its end
// none comes. Its end closes what is open, without waiting.
class RoomKeeper {
public:
    // otherBet: the room plays for something else by now, and onRooms tells what.
    enum class Answer { good, noNetwork, unreachable, full, otherBet, closed };
    struct Room {
        NetMessageOfPlayer host;
        std::string address;

        bool operator==(const Room&) const = default;
    };
    // With the addresses that both games play from.
    struct Joined {
        RoomNetModel_SimpleProcedureJoinRoom both;
        bool isOwner = false;
        int bet = 0;
    };

    RoomKeeper();
    ~RoomKeeper();

    std::function<void(const std::vector<Room>&)> onRooms;
    std::function<void(const Joined&)> onJoined; // both seats are taken: the match begins
    std::function<void()> onRoomLost;            // the own one, with its network

    void search();
    // While a call to host or join runs, others are ignored.
    void host(const BadmintonRoomClientInfo& me, int bet, std::function<void(Answer)> done);
    void join(const Room& room, const BadmintonRoomClientInfo& me,
              std::function<void(Answer)> done);
    // Asks for the room at an address; none when nobody opened one there.
    void look(const std::string& address, std::function<void(const std::optional<Room>&)> found);
    // False: a guest has just sat down, and onJoined follows. A new host() may follow from
    // `closed`.
    bool cancel(std::function<void()> closed);

private:
    struct Inside;
    std::shared_ptr<Inside> inside;
};
