#include "Classes/Versus/Rooms/RoomClient_TCP.h"

#include "Classes/Versus/Rooms/RoomServer_TCP.h"

#include <array>

using namespace std::chrono_literals;

namespace {
constexpr auto patience = 5s;
} // namespace

std::shared_ptr<RoomClient_TCP> RoomClient_TCP::start(const BadmintonRoomClientInfo& me,
                                                      const std::string& ownIp,
                                                      const std::string& roomIp, Done done)
{
    auto client = std::make_shared<RoomClient_TCP>();
    client->threads.createSubThreadAndDetach([client, me, ownIp, roomIp, done = std::move(done)] {
        Answer answer;
        const RoomKeeper::Answer how = client->ask(me, ownIp, roomIp, answer);
        done(how, answer);
    });
    return client;
}

RoomKeeper::Answer RoomClient_TCP::ask(const BadmintonRoomClientInfo& me, const std::string& ownIp,
                                       const std::string& roomIp, Answer& answer)
{
    const auto end = BadmintonSubThreadMgr::Clock::now() + patience;
    const auto timeLeft = [end] {
        const auto left = end - BadmintonSubThreadMgr::Clock::now();
        return int(
            std::max(0ms, std::chrono::duration_cast<std::chrono::milliseconds>(left)).count());
    };
    const TCPSocketPtr socket = SocketUtil::CreateTCPSocket();
    if (!socket)
        return RoomKeeper::Answer::unreachable;
    threads.shutDownAtEnd(socket);
    if (!ownIp.empty())
        socket->Bind({ownIp.c_str(), 0});
    if (socket->Connect({roomIp.c_str(), roomPort}, timeLeft()) < 0)
        return RoomKeeper::Answer::unreachable;
    const Bytes question = writeRoomMessage(me);
    if (socket->Send(question.data(), question.size()) != int(question.size()))
        return RoomKeeper::Answer::unreachable;

    auto how = RoomKeeper::Answer::unreachable;
    RoomStream<Answer> stream;
    std::array<std::uint8_t, 1024> bytes{};
    while (how == RoomKeeper::Answer::unreachable &&
           !SocketUtil::Select({socket}, timeLeft()).empty()) {
        const int length = socket->Receive(bytes.data(), bytes.size());
        if (length <= 0 ||
            !stream.take(std::span(bytes).first(std::size_t(length)), [&](const Answer& got) {
                if (got.result == Answer::wait || how != RoomKeeper::Answer::unreachable)
                    return;
                answer = got;
                how = got.result == Answer::start ? RoomKeeper::Answer::good
                                                  : RoomKeeper::Answer::full;
            }))
            break;
    }
    // The host may know neither of them by the address that works from here.
    answer.ownerSeat.ip = roomIp;
    answer.guestSeat.ip = socket->getOwnAddress().getIpString();
    return how;
}
