#include "Classes/Versus/Rooms/RoomClient_TCP.h"

#include "Classes/Versus/Rooms/RoomServer_TCP.h"

#include <array>

using namespace std::chrono_literals;

namespace {

constexpr auto patience = 5s;
// Hosts of older versions don't answer what they play for.
constexpr auto patienceForCall = 1s;

int millisecondsUntil(BadmintonSubThreadMgr::Clock::time_point time)
{
    const auto left = time - BadmintonSubThreadMgr::Clock::now();
    return int(std::max(0ms, std::chrono::duration_cast<std::chrono::milliseconds>(left)).count());
}

} // namespace

std::shared_ptr<RoomClient_TCP> RoomClient_TCP::start(const BadmintonRoomClientInfo& me,
                                                      const std::string& ownIp,
                                                      const RoomKeeper::Room& room, Done done)
{
    auto client = std::make_shared<RoomClient_TCP>();
    client->threads.createSubThreadAndDetach([client, me, ownIp, room, done = std::move(done)] {
        const auto& [host, roomIp] = room;
        auto& [call, answer] = client->heard;
        const auto playsForOther = [&] { return call && call->bet != host.bet; };
        if (!client->connect(ownIp, roomIp) || !client->ask(writeRoomQuestion()))
            return done(RoomKeeper::Answer::unreachable, {}, {});
        client->hear(call, Clock::now() + patienceForCall);
        const bool sitsDown = !playsForOther() && client->ask(writeRoomMessage(me)) &&
                              client->hear(answer, client->since + patience);
        // On a slow line he may hear it only now, but always before the answer about his seat.
        if (playsForOther())
            return done(RoomKeeper::Answer::otherBet, {}, *call);
        if (!sitsDown)
            return done(RoomKeeper::Answer::unreachable, {}, {});
        // The host may know neither of them by the address that works from here.
        answer->ownerSeat.ip = roomIp;
        answer->guestSeat.ip = client->room->getOwnAddress().getIpString();
        done(answer->result == Answer::start ? RoomKeeper::Answer::good : RoomKeeper::Answer::full,
             *answer, host);
    });
    return client;
}

std::shared_ptr<RoomClient_TCP> RoomClient_TCP::look(const std::string& ownIp,
                                                     const std::string& roomIp, Found found)
{
    auto client = std::make_shared<RoomClient_TCP>();
    client->threads.createSubThreadAndDetach([client, ownIp, roomIp, found = std::move(found)] {
        if (client->connect(ownIp, roomIp) && client->ask(writeRoomQuestion()))
            client->hear(client->heard.call, client->since + patience);
        found(client->heard.call);
    });
    return client;
}

bool RoomClient_TCP::connect(const std::string& ownIp, const std::string& roomIp)
{
    room = SocketUtil::CreateTCPSocket();
    if (!room)
        return false;
    threads.shutDownAtEnd(room);
    if (!ownIp.empty())
        room->Bind({ownIp.c_str(), 0});
    return room->Connect({roomIp.c_str(), roomPort}, millisecondsUntil(since + patience)) == 0;
}

bool RoomClient_TCP::ask(const Bytes& question)
{
    return room->Send(question.data(), question.size()) == int(question.size());
}

template <class Message>
bool RoomClient_TCP::hear(const std::optional<Message>& wanted, Clock::time_point until)
{
    std::array<std::uint8_t, 1024> bytes{};
    while (!wanted && room->WaitToRead(millisecondsUntil(until))) {
        const int length = room->Receive(bytes.data(), bytes.size());
        if (length <= 0)
            break;
        const auto part = std::span(bytes).first(std::size_t(length));
        const bool isSound = calls.take(part, [this](const auto& got) {
            if (!heard.call)
                heard.call = got;
        }) && answers.take(part, [this](const Answer& got) {
            if (!heard.answer && got.result != Answer::wait)
                heard.answer = got;
        });
        if (!isSound)
            break;
    }
    return wanted.has_value();
}
