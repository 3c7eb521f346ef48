#pragma once

#include "Classes/SocketLib/Bytes.h"
#include "Classes/SocketLib/RingLoopBuffer.h"

#include <array>
#include <functional>

// What travels between two phones before a match. Each record is checked once, where its bytes are
// read; a record that was read is sound.

// What a player wears.
struct BadmintonPlayerDressData {
    std::array<std::int32_t, 7> equips{}; // by EquipType, the racket first, the skin last
    bool isMale = false;
    std::int32_t bodyColor = 0, hairColor = 0;

    // "black" for what isn't known.
    std::string getBodyColorString() const;
    std::string getHairColorString() const;
    // Unknown names change nothing.
    void setBodyColorString(const std::string& name);
    void setHairColorString(const std::string& name);
};

// A player who sits in a room.
struct BadmintonRoomClientInfo {
    enum EN_ROOM_OWNERSHIP_TYPE : std::int32_t { nobody = -1, owner = 0, guest = 1 };
    EN_ROOM_OWNERSHIP_TYPE ownershipType = nobody;
    std::int32_t uniqueUserId = 0, ranks = 0;
    std::string name; // at most 31 bytes travel
    BadmintonPlayerDressData dress;
};

// The answer to who wants a seat: both seats, and the addresses that their players came from.
struct RoomNetModel_SimpleProcedureJoinRoom {
    enum Result : std::int16_t { full = -1, wait = 0, start = 1 };
    struct Seat {
        BadmintonRoomClientInfo player;
        std::string ip;
    };
    Result result = wait;
    Seat ownerSeat, guestSeat;
};

// What a host calls out into the network, and answers to who asks what the room plays for.
struct NetMessageOfPlayer {
    static constexpr int leastBet = 100, mostBet = 1000;

    std::string name;
    int bet = 0, ranks = 0, version = 0, uniqueUserId = 0;

    bool isBetSound() const { return bet >= leastBet && bet <= mostBet; }
    bool operator==(const NetMessageOfPlayer&) const = default;
};

// A guest's question and the host's answer, ready to send
Bytes writeRoomMessage(const BadmintonRoomClientInfo& guest);
Bytes writeRoomMessage(const RoomNetModel_SimpleProcedureJoinRoom& answer);
// For a guest who never heard the host's call. To the host he is an empty seat until he joins.
Bytes writeRoomQuestion();
Bytes writeRoomMessage(const NetMessageOfPlayer& host);

// Cuts what comes in over a connection into such messages, however it was split on its way.
template <class Message> class RoomStream {
public:
    // False: the sender breaks the rules, and the connection is to be closed.
    bool take(std::span<const std::uint8_t> bytes,
              const std::function<void(const Message&)>& received);

private:
    RingLoopBuffer buffer;
};

// Without control characters and broken letters: a long name arrives cut, maybe within one.
std::string cleanName(const std::string& name);
