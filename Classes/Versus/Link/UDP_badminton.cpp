#include "Classes/Versus/Link/UDP_badminton.h"

#include "Classes/Versus/Link/MatchDatagrams.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

#include <array>

namespace {

constexpr std::chrono::milliseconds sendingTime(40), errorPause(20);

double now()
{
    return engine::monotonicSeconds() * 1000;
}

} // namespace

UDP_badminton::UDP_badminton(const SocketAddress& here, const SocketAddress& peer) : peer(peer)
{
    socket = SocketUtil::CreateUDPSocket();
    if (!socket)
        return;
    // The match before may not have let go yet.
    socket->SetReuseAddress(true);
    if (const int error = socket->Bind(here); error < 0) {
        engine::log("no match from %s: error %d", here.getIpString().c_str(), -error);
        socket = nullptr;
    }
}

void UDP_badminton::receive(InputCmdCenterMgr& centre, BadmintonSubThreadMgr& threads)
{
    threads.shutDownAtEnd(socket);
    // One byte more tells a longer datagram from a whole one.
    std::array<std::uint8_t, MatchDatagram::longest + 1> bytes{};
    int refused = 0;
    while (!threads.shouldAllSubThreadBreakAndReturn()) {
        SocketAddress sender;
        const int length = socket->ReceiveFrom(bytes.data(), bytes.size(), sender);
        if (length < 0)
            threads.sleepUntil(BadmintonSubThreadMgr::Clock::now() + errorPause);
        if (length <= 0)
            continue;
        const auto datagram = sender == peer
                                  ? MatchDatagram::read(std::span(bytes).first(std::size_t(length)))
                                  : std::nullopt;
        if (!datagram) {
            ++refused;
            continue;
        }
        ++receivedDatagrams;
        receivedBytes += std::uint64_t(length);
        if (datagram->acknowledged)
            centre.acknowledged(*datagram->acknowledged, now());
        else
            centre.received(datagram->commands, now());
    }
    if (refused)
        engine::log("the match refused %d datagrams", refused);
}

void UDP_badminton::send(InputCmdCenterMgr& centre, const BadmintonSubThreadMgr& threads) const
{
    // What gets lost is sent again by the next turn.
    const auto sendBytes = [this](const Bytes& bytes) {
        socket->SendTo(bytes.data(), bytes.size(), peer);
    };
    SteadyTurns turns(threads, sendingTime);
    do {
        sendBytes(MatchDatagram::write(centre.getUnacknowledged(now())));
        sendBytes(MatchDatagram::writeAcknowledgement(centre.getNewestRemoteFrame()));
    } while (turns.next());
}
