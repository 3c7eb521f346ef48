#include "Classes/Versus/Rooms/RoomClient_TCP.h"

#include "Classes/Versus/Rooms/RoomServer_TCP.h"

#include <array>

using namespace std::chrono_literals;

namespace {
constexpr auto patience = 5s;

bool counts(const RoomNetModel_SimpleProcedureJoinRoom& answer)
{
    return answer.result != answer.wait;
}
bool counts(const NetMessageOfPlayer&)
{
    return true;
}

} // namespace

std::shared_ptr<RoomClient_TCP> RoomClient_TCP::start(const BadmintonRoomClientInfo& me,
                                                      const std::string& ownIp,
                                                      const std::string& roomIp, Done done)
{
    auto client = std::make_shared<RoomClient_TCP>();
    client->threads.createSubThreadAndDetach([client, me, ownIp, roomIp, done = std::move(done)] {
        const TCPSocketPtr room = client->connect(ownIp, roomIp);
        auto answer = client->ask<Answer>(room, writeRoomMessage(me));
        if (!answer)
            return done(RoomKeeper::Answer::unreachable, {});
        // The host may know neither of them by the address that works from here.
        answer->ownerSeat.ip = roomIp;
        answer->guestSeat.ip = room->getOwnAddress().getIpString();
        done(answer->result == Answer::start ? RoomKeeper::Answer::good : RoomKeeper::Answer::full,
             *answer);
    });
    return client;
}

std::shared_ptr<RoomClient_TCP> RoomClient_TCP::look(const std::string& ownIp,
                                                     const std::string& roomIp, Found found)
{
    auto client = std::make_shared<RoomClient_TCP>();
    client->threads.createSubThreadAndDetach([client, ownIp, roomIp, found = std::move(found)] {
        const TCPSocketPtr room = client->connect(ownIp, roomIp);
        found(client->ask<NetMessageOfPlayer>(room, writeRoomQuestion()));
    });
    return client;
}

int RoomClient_TCP::timeLeft() const
{
    const auto left = since + patience - BadmintonSubThreadMgr::Clock::now();
    return int(std::max(0ms, std::chrono::duration_cast<std::chrono::milliseconds>(left)).count());
}

TCPSocketPtr RoomClient_TCP::connect(const std::string& ownIp, const std::string& roomIp)
{
    const TCPSocketPtr socket = SocketUtil::CreateTCPSocket();
    if (!socket)
        return nullptr;
    threads.shutDownAtEnd(socket);
    if (!ownIp.empty())
        socket->Bind({ownIp.c_str(), 0});
    return socket->Connect({roomIp.c_str(), roomPort}, timeLeft()) < 0 ? nullptr : socket;
}

template <class Message>
std::optional<Message> RoomClient_TCP::ask(const TCPSocketPtr& room, const Bytes& question)
{
    if (!room || room->Send(question.data(), question.size()) != int(question.size()))
        return std::nullopt;
    std::optional<Message> answer;
    RoomStream<Message> stream;
    std::array<std::uint8_t, 1024> bytes{};
    while (!answer && room->WaitToRead(timeLeft())) {
        const int length = room->Receive(bytes.data(), bytes.size());
        if (length <= 0 ||
            !stream.take(std::span(bytes).first(std::size_t(length)), [&](const Message& got) {
                if (!answer && counts(got))
                    answer = got;
            }))
            break;
    }
    return answer;
}
