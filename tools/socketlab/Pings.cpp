/*
 * Sends pings and measures how long the reply takes, either as ICMP echoes or as UDP datagrams
 * between two running programs. Both ways build a packet with the process's identifier and a fresh
 * sequence number, send it, and let waitForReply pass whatever arrives to a callback that picks
 * out the matching reply. The time written into the packets isn't read back; the measurement uses
 * the local clock alone.
 */
#include "tools/socketlab/Pings.h"

#include "Classes/SocketLib/Bytes.h"

#include <unistd.h>

#include <array>
#include <chrono>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;

constexpr int resends = 3;
constexpr std::size_t longestReply = 256;
constexpr std::uint8_t echoRequest = 8, echoReply = 0;
constexpr std::size_t echoSize = 16;

std::uint16_t nextSequence()
{
    static std::uint16_t last = 0;
    return ++last;
}

// The low 16 bits of the process number: 70000 becomes 4464. It tells this program's pings from
// those of others.
std::uint16_t ownIdentifier()
{
    return std::uint16_t(getpid());
}

void addTime(ByteWriter& writer)
{
    const auto time = std::uint64_t(Clock::now().time_since_epoch().count());
    writer.add(std::uint32_t(time), 4);
    writer.add(std::uint32_t(time >> 32), 4);
}

// The Internet's: the same for either order of the bytes, as long as it is kept.
std::uint16_t getChecksum(const Bytes& packet)
{
    std::uint32_t sum = 0;
    for (ByteReader reader(packet); reader.left() > 0;)
        sum += reader.read(2);
    // Carries are added back in until none is left, which can take two rounds: 0x2ffff gives
    // 0x10001, and that gives 2.
    while (sum >> 16)
        sum = (sum & 0xffff) + (sum >> 16);
    return std::uint16_t(~sum);
}

Bytes writeEcho(std::uint16_t sequence)
{
    ByteWriter writer;
    writer.add(echoRequest, 4); // the code and an empty checksum, too
    writer.add(ownIdentifier(), 2);
    writer.add(sequence, 2);
    addTime(writer);
    Bytes packet = writer.take();
    // Summed while its own field is still zero, then stored low byte first, the order in which
    // getChecksum reads.
    const std::uint16_t checksum = getChecksum(packet);
    packet[2] = std::uint8_t(checksum);
    packet[3] = std::uint8_t(checksum >> 8);
    return packet;
}

Bytes writeUdpPing(std::uint16_t sequence)
{
    ByteWriter writer;
    writer.add(ownIdentifier(), 2);
    writer.add(sequence, 2);
    writer.add(0, 4);
    addTime(writer);
    writer.add(0, 4);
    writer.add(0, 4);
    return writer.take();
}

// Whatever comes in before the time is over goes to `read`, until that finds the reply.
template <class Read>
std::optional<PingReply> waitForReply(UDPSocket& socket, int milliseconds, const Read& read)
{
    const auto sent = Clock::now();
    const auto passed = [sent] {
        return int(
            std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - sent).count());
    };
    std::array<std::uint8_t, longestReply> bytes{};
    // Strangers' packets don't restart the wait: if one comes after 300 of 1000 ms, 700 remain.
    // Errors and empty packets are passed over, so `read` gets at least one byte.
    while (passed() < milliseconds && socket.WaitToRead(milliseconds - passed())) {
        SocketAddress sender;
        const int length = socket.ReceiveFrom(bytes.data(), bytes.size(), sender);
        PingReply reply;
        if (length <= 0 || !read(std::span(bytes).first(std::size_t(length)), sender, reply))
            continue;
        reply.milliseconds = std::uint32_t(passed());
        reply.bytes = length;
        return reply;
    }
    return std::nullopt;
}

} // namespace

std::optional<PingReply> PingIcmp::Ping(const SocketAddress& address, int milliseconds)
{
    // The resends share this number, so a late reply to an earlier one still counts, with its time
    // taken from the latest send.
    const std::uint16_t sequence = nextSequence();
    const auto read = [sequence](std::span<const std::uint8_t> bytes, const SocketAddress&,
                                 PingReply& reply) {
        // The IP header comes first, and the low half of its first byte gives its length in words
        // of four bytes: 0x45 means 20, so a reply has 36 bytes. The exact size check also ensures
        // that bytes[8] exists.
        const std::size_t header = 4 * std::size_t(bytes[0] & 0xf);
        if (bytes.size() != header + echoSize)
            return false;
        reply = {.sequence = sequence, .timeToLive = bytes[8]};
        ByteReader echo(bytes.subspan(header));
        // The first read takes type, code and checksum together and keeps the type. A request that
        // the socket overhears, as when this machine pings itself, has type 8 and is refused.
        const bool isReply = (echo.read(4) & 0xff) == echoReply;
        return isReply && echo.read(2) == ownIdentifier() && echo.read(2) == sequence;
    };
    for (int sent = 0; socket && sent <= resends; ++sent) {
        const Bytes packet = writeEcho(sequence);
        if (socket->SendTo(packet.data(), packet.size(), address) < 0)
            return std::nullopt;
        if (const auto reply = waitForReply(*socket, milliseconds, read))
            return reply;
    }
    return std::nullopt;
}

PingUdp::PingUdp(const SocketAddress& local, const SocketAddress& remote)
    : socket(SocketUtil::CreateUDPSocket()), remote(remote)
{
    if (socket && socket->Bind(local) < 0)
        socket = nullptr;
}

// Call it only if isUsable(), since the socket is used without a check.
std::optional<PingReply> PingUdp::Ping(int milliseconds)
{
    constexpr std::chrono::milliseconds errorPause(150);
    const std::uint16_t sequence = nextSequence();
    const Bytes packet = writeUdpPing(sequence);
    if (socket->SendTo(packet.data(), packet.size(), remote) < 0) {
        std::this_thread::sleep_for(errorPause);
        return std::nullopt;
    }
    return waitForReply(
        *socket, milliseconds,
        [&](std::span<const std::uint8_t> bytes, const SocketAddress& sender, PingReply& reply) {
            ByteReader ping(bytes);
            // The other program's ping goes back unchanged, so that it finds its own identifier
            // and sequence there. False keeps this wait going for the reply to our own.
            if (ping.read(2) != ownIdentifier()) {
                socket->SendTo(bytes.data(), bytes.size(), sender);
                return false;
            }
            reply.sequence = sequence;
            return ping.read(2) == sequence;
        });
}
