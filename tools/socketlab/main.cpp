// Tries out the socket library: pings, and a demonstration for each thing that it does.
//
//   socketlab                          lists the demonstrations
//   socketlab DEMO [FILE]              plays both ends of one
//   socketlab DEMO server|client [FILE]
//                                      plays one of them, at port 3456 of this machine
//   socketlab ping ADDRESS             the system's ping, five times
//   socketlab udpping PORT HOST:PORT   the same between two of these programs, as long as they run

#include "tools/socketlab/Demos.h"
#include "tools/socketlab/Pings.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>

namespace {

constexpr int pings = 5, pingTime = 1000, lostPing = 900;

int ping(const char* address)
{
    PingIcmp icmp;
    if (!icmp.isUsable()) {
        std::fprintf(stderr, "the system lets only its administrator ping\n");
        return 1;
    }
    for (int i = 0; i < pings; ++i) {
        const auto reply = icmp.Ping({address, 0}, pingTime);
        if (!reply) {
            std::printf("no reply\n");
            return 1;
        }
        std::printf("%d bytes, number %d, time to live %d: %u ms\n", reply->bytes, reply->sequence,
                    reply->timeToLive, reply->milliseconds);
    }
    return 0;
}

int pingProgram(unsigned short port, const char* other)
{
    const auto address = SocketAddress::createFromString(other);
    PingUdp udp({"0.0.0.0", port}, address ? *address : SocketAddress());
    if (!address || !udp.isUsable()) {
        std::fprintf(stderr, "no way from port %d to %s\n", port, other);
        return 1;
    }
    for (;;) {
        const auto reply = udp.Ping(pingTime);
        std::printf("%u ms%s\n", reply ? reply->milliseconds : lostPing, reply ? "" : " (lost)");
        std::fflush(stdout);
        std::this_thread::sleep_for(std::chrono::milliseconds(pingTime));
    }
}

int play(const Demo& demo, const std::string& end, const std::string& file)
{
    // Both ends in one program have an address of their own, whoever else tries this now.
    const std::string alone =
        "127.1." + std::to_string(getpid() / 250 % 250) + "." + std::to_string(1 + getpid() % 250);
    const Meeting meeting{{end.empty() ? alone.c_str() : "127.0.0.1", 3456}, file};
    if (end == "server")
        demo.serve(meeting);
    if (end.empty())
        std::thread([&] { demo.serve(meeting); }).detach();
    const bool good = demo.visit(meeting);
    std::fflush(stdout);
    std::_Exit(good ? 0 : 1); // The server never ends.
}

} // namespace

int main(int count, char** arguments)
{
    const auto word = [&](int at) -> std::string { return at < count ? arguments[at] : ""; };
    if (word(1) == "ping" && count == 3)
        return ping(arguments[2]);
    if (word(1) == "udpping" && count == 4)
        return pingProgram(static_cast<unsigned short>(std::atoi(arguments[2])), arguments[3]);
    const auto demos = getDemos();
    const auto demo =
        std::ranges::find(demos, word(1), [](const Demo& row) { return std::string(row.name); });
    if (demo != demos.end()) {
        const bool hasEnd = word(2) == "server" || word(2) == "client";
        return play(*demo, hasEnd ? word(2) : "", word(hasEnd ? 3 : 2));
    }
    std::printf("socketlab DEMO [server|client] [FILE] | ping ADDRESS | udpping PORT HOST:PORT\n");
    for (const Demo& row : demos)
        std::printf("  %-10s %s\n", row.name, row.shows);
    return count > 1 ? 2 : 0;
}
