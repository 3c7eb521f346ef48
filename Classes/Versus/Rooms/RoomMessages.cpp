#include "Classes/Versus/Rooms/RoomMessages.h"

#include "Classes/SocketLib/SocketAddress.h"
#include "engine/base/Utf8.h"

#include <optional>

using Answer = RoomNetModel_SimpleProcedureJoinRoom;

namespace {

constexpr std::uint16_t joinRoom = 20020;
constexpr std::uint16_t askRoom = 20030; // hosts that don't know it pass over it
constexpr std::size_t headSize = 4, textSize = 32, seatSize = 84, hostSize = 16 + textSize;
constexpr std::size_t answerSize = 4 + 2 * (seatSize + textSize);

constexpr const char* bodyColors[] = {"black", "brown", "white"};
constexpr const char* hairColors[] = {"black", "orange", "yellow"};

template <std::size_t count>
std::string getName(const char* const (&names)[count], std::int32_t index)
{
    return names[index >= 0 && index < std::int32_t(count) ? index : 0];
}

template <std::size_t count>
void setByName(const char* const (&names)[count], const std::string& name, std::int32_t& index)
{
    const auto* const found = std::find(names, names + count, name);
    if (found != names + count)
        index = std::int32_t(found - names);
}

void write(ByteWriter& writer, const BadmintonRoomClientInfo& seat)
{
    writer.addInt(seat.ownershipType);
    writer.addInt(seat.uniqueUserId);
    writer.addInt(seat.ranks);
    writer.addText(seat.name, textSize);
    for (const std::int32_t item : seat.dress.equips)
        writer.addInt(item);
    writer.add(seat.dress.isMale, 4); // with three bytes of padding
    writer.addInt(seat.dress.bodyColor);
    writer.addInt(seat.dress.hairColor);
}

BadmintonRoomClientInfo readSeat(ByteReader& reader)
{
    BadmintonRoomClientInfo seat;
    const std::int32_t type = reader.readInt();
    seat.ownershipType =
        type == BadmintonRoomClientInfo::owner || type == BadmintonRoomClientInfo::guest
            ? BadmintonRoomClientInfo::EN_ROOM_OWNERSHIP_TYPE(type)
            : BadmintonRoomClientInfo::nobody;
    seat.uniqueUserId = reader.readInt();
    seat.ranks = reader.readInt();
    seat.name = cleanName(reader.readText(textSize));
    for (std::int32_t& item : seat.dress.equips)
        item = reader.readInt();
    seat.dress.isMale = (reader.read(4) & 0xff) != 0;
    seat.dress.bodyColor = reader.readInt();
    seat.dress.hairColor = reader.readInt();
    return seat;
}

// "" for what is no address
std::string readIp(ByteReader& reader)
{
    const std::string text = reader.readText(textSize);
    const std::string ip = SocketAddress(text.c_str(), 0).getIpString();
    return ip == text && ip != "0.0.0.0" ? ip : "";
}

std::optional<BadmintonRoomClientInfo> read(ByteReader& reader, const BadmintonRoomClientInfo&)
{
    return reader.left() ? readSeat(reader) : BadmintonRoomClientInfo();
}

// A guest would play for that bet, whatever it is.
std::optional<NetMessageOfPlayer> read(ByteReader& reader, const NetMessageOfPlayer&)
{
    NetMessageOfPlayer host;
    for (int* number : {&host.bet, &host.ranks, &host.version, &host.uniqueUserId})
        *number = reader.readInt();
    host.name = cleanName(reader.readText(textSize));
    return host.isBetSound() ? std::optional(host) : std::nullopt;
}

std::optional<Answer> read(ByteReader& reader, const Answer&)
{
    Answer answer;
    const auto result = std::int16_t(reader.read(2));
    if (result < Answer::full || result > Answer::start)
        return std::nullopt;
    answer.result = Answer::Result(result);
    reader.read(2);
    for (Answer::Seat* seat : {&answer.ownerSeat, &answer.guestSeat}) {
        seat->player = readSeat(reader);
        seat->ip = readIp(reader);
    }
    const bool isComplete =
        answer.ownerSeat.player.ownershipType == BadmintonRoomClientInfo::owner &&
        answer.guestSeat.player.ownershipType == BadmintonRoomClientInfo::guest &&
        !answer.ownerSeat.ip.empty() && !answer.guestSeat.ip.empty();
    return answer.result == Answer::start && !isComplete ? std::nullopt : std::optional(answer);
}

// Bodies by their message and by who reads them. The others are no longer sent by anybody.
struct Known {
    std::uint16_t id;
    std::size_t atHost, atGuest;
};
constexpr Known knownMessages[] = {
    {joinRoom, seatSize, answerSize}, {10000, 8, 8}, {10010, 2, 2}, {10020, 4, 4}, {20010, 4, 8},
    {askRoom, 0, hostSize},
};

template <class Message> constexpr bool isHost = std::is_same_v<Message, BadmintonRoomClientInfo>;

// A host hears both questions, a guest the answer to his own.
template <class Message> bool isWanted(std::uint16_t id)
{
    if (isHost<Message>)
        return id == joinRoom || id == askRoom;
    return id == (std::is_same_v<Message, NetMessageOfPlayer> ? askRoom : joinRoom);
}

template <class Message> bool isSound(std::uint16_t length, std::uint16_t id)
{
    for (const Known& known : knownMessages)
        if (known.id == id)
            return length == headSize + (isHost<Message> ? known.atHost : known.atGuest);
    return length >= headSize;
}

ByteWriter startMessage(std::size_t bodySize, std::uint16_t id = joinRoom)
{
    ByteWriter writer;
    writer.add(std::uint32_t(headSize + bodySize), 2);
    writer.add(id, 2);
    return writer;
}

} // namespace

std::string BadmintonPlayerDressData::getBodyColorString() const
{
    return getName(bodyColors, bodyColor);
}
std::string BadmintonPlayerDressData::getHairColorString() const
{
    return getName(hairColors, hairColor);
}
void BadmintonPlayerDressData::setBodyColorString(const std::string& name)
{
    setByName(bodyColors, name, bodyColor);
}
void BadmintonPlayerDressData::setHairColorString(const std::string& name)
{
    setByName(hairColors, name, hairColor);
}

Bytes writeRoomMessage(const BadmintonRoomClientInfo& guest)
{
    ByteWriter writer = startMessage(seatSize);
    write(writer, guest);
    return writer.take();
}

Bytes writeRoomMessage(const Answer& answer)
{
    ByteWriter writer = startMessage(answerSize);
    writer.add(std::uint16_t(answer.result), 4);
    for (const Answer::Seat* seat : {&answer.ownerSeat, &answer.guestSeat}) {
        write(writer, seat->player);
        writer.addText(seat->ip, textSize);
    }
    return writer.take();
}

Bytes writeRoomQuestion()
{
    return startMessage(0, askRoom).take();
}

Bytes writeRoomMessage(const NetMessageOfPlayer& host)
{
    ByteWriter writer = startMessage(hostSize, askRoom);
    for (const int number : {host.bet, host.ranks, host.version, host.uniqueUserId})
        writer.addInt(number);
    writer.addText(host.name, textSize);
    return writer.take();
}

template <class Message>
bool RoomStream<Message>::take(std::span<const std::uint8_t> bytes,
                               const std::function<void(const Message&)>& received)
{
    buffer.writeModelToDataArray(bytes.data(), std::uint16_t(bytes.size()));
    std::uint8_t headBytes[headSize];
    while (buffer.readModelFromDataArray(headBytes, headSize, true)) {
        ByteReader head(headBytes);
        const auto length = std::uint16_t(head.read(2)), id = std::uint16_t(head.read(2));
        if (!isSound<Message>(length, id))
            return false;
        // Who sends single bytes shouldn't cost a whole message each.
        if (buffer.getValidDataLength() < length)
            return true;
        Bytes whole(length);
        buffer.readModelFromDataArray(whole.data(), length);
        if (!isWanted<Message>(id))
            continue;
        ByteReader body({whole.data() + headSize, whole.size() - headSize});
        const auto message = read(body, Message());
        if (!message)
            return false;
        received(*message);
    }
    return true;
}

template class RoomStream<BadmintonRoomClientInfo>;
template class RoomStream<Answer>;
template class RoomStream<NetMessageOfPlayer>;

std::string cleanName(const std::string& name)
{
    std::u16string letters = engine::toUtf16(name);
    std::erase_if(letters, [](char16_t letter) {
        return letter < 0x20 || (letter >= 0x7f && letter < 0xa0) || letter == 0xfffd;
    });
    return engine::toUtf8(letters);
}
