/*
 * Checks the sockets, the byte ring and the thread group with real connections on the local
 * machine, real threads and real time. Sockets bind to a port chosen by the system and are then
 * asked for their address, so tests don't depend on a fixed port. What the system or another
 * thread finishes in its own time is polled with waitUntil. The thread tests show that an end
 * request wakes waiting threads, runs the callbacks in order and leaves the group usable.
 */
#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/SocketLib/RingLoopBuffer.h"

#include <atomic>
#include <gtest/gtest.h>
#include <numeric>
#include <thread>

using namespace std::chrono_literals;

namespace {

const SocketAddress anyPort("127.0.0.1", 0);

// Polls for two seconds or a little more. The condition is evaluated once more at the end, so it
// must bear being called again after it has come true.
template <class Done> bool waitUntil(const Done& done)
{
    for (int i = 0; i < 2000 && !done(); ++i)
        std::this_thread::sleep_for(1ms);
    return done();
}

} // namespace

TEST(SocketLib, AnAddressKeepsItsBytes)
{
    const SocketAddress address("10.0.0.5", 23456);
    // 0x5BA0 is 23456, and the socket structure holds it in network byte order.
    EXPECT_EQ(address.GetAsSockAddrIn().sin_port, htons(0x5BA0));
    EXPECT_EQ(address.getIpString(), "10.0.0.5");
    // Three parts are no address here, though inet_aton would read them as 10.0.0.5.
    EXPECT_EQ(SocketAddress("10.0.5", 7).getIpString(), "0.0.0.0");
    EXPECT_EQ(*SocketAddress::createFromString("127.0.0.1:80"), SocketAddress("127.0.0.1", 80));
    EXPECT_FALSE(SocketAddress::createFromString("no.such.host.invalid:80"));
}

TEST(SocketLib, AConnectionCarriesBytesAndItsEnd)
{
    const TCPSocketPtr host = SocketUtil::CreateTCPSocket(), guest = SocketUtil::CreateTCPSocket();
    ASSERT_EQ(host->Bind(anyPort), 0);
    ASSERT_EQ(host->Listen(), 0);
    EXPECT_LT(SocketUtil::CreateTCPSocket()->Bind(host->getOwnAddress()), 0) << "in use";
    ASSERT_EQ(guest->Connect(host->getOwnAddress(), 1000), 0);
    // A listening socket counts as ready once a connection waits to be accepted.
    ASSERT_EQ(SocketUtil::Select({host}, 1000).size(), 1u);
    SocketAddress peer;
    TCPSocketPtr accepted = host->Accept(peer);
    EXPECT_EQ(peer, guest->getOwnAddress());
    EXPECT_TRUE(SocketUtil::Select({accepted}, 0).empty());
    EXPECT_EQ(guest->Send("hello", 5), 5);
    // Zeroed, so that the five received bytes form a terminated string.
    char text[8] = {};
    EXPECT_EQ(accepted->Receive(text, sizeof text), 5);
    EXPECT_STREQ(text, "hello");
    EXPECT_FALSE(guest->isClosedByPeer());
    // Drops the last reference, which closes this end. The news takes a moment to reach the guest,
    // hence the wait.
    accepted = nullptr;
    EXPECT_TRUE(waitUntil([&] { return guest->isClosedByPeer(); }));
    EXPECT_EQ(guest->Receive(text, sizeof text), 0);
    // The first bytes after the close may still be taken by the system. Only the peer's reset
    // makes a later Send fail, so it is tried until it does.
    guest->Send("x", 1);
    EXPECT_TRUE(waitUntil([&] { return guest->Send("x", 1) < 0; }));
}

TEST(SocketLib, AnAddressThatNobodyAnswersCostsNoMoreThanItsTime)
{
    const TCPSocketPtr full = SocketUtil::CreateTCPSocket();
    full->Bind(anyPort);
    // Nobody accepts, so the short queue fills up and further attempts get no answer.
    full->Listen(0);
    // Keeps the connections open; closed ones could make room in the queue.
    std::vector<TCPSocketPtr> guests;
    int result = 0;
    for (int i = 0; i < 5 && result == 0; ++i) {
        guests.push_back(SocketUtil::CreateTCPSocket());
        result = guests.back()->Connect(full->getOwnAddress(), 50);
    }
    EXPECT_EQ(result, -ETIMEDOUT);
}

TEST(SocketLib, ARingOfBytesKeepsTheirOrderWhileItGrows)
{
    RingLoopBuffer ring;
    std::vector<std::uint8_t> sent(20'000), got;
    // The values wrap after 255, which makes bytes that are lost or out of order show up in the
    // comparison.
    std::iota(sent.begin(), sent.end(), std::uint8_t(0));
    std::uint8_t part[5000];
    EXPECT_FALSE(ring.readModelFromDataArray(part, 1));
    std::size_t written = 0;
    // After the four rounds 8, 2048, 1148 and 1148 bytes remain, so reads begin at shifting places
    // and span several writes.
    for (const auto& [write, read] :
         std::vector<std::pair<int, int>>{{2048, 2040}, {2040, 0}, {100, 1000}, {5000, 5000}}) {
        ring.writeModelToDataArray(sent.data() + written, std::uint16_t(write));
        written += std::size_t(write);
        // With true the bytes are only looked at. In the last round 6148 are held, so the second
        // read of 5000 succeeds only if this one took nothing.
        ASSERT_TRUE(ring.readModelFromDataArray(part, std::uint16_t(read), true));
        ASSERT_TRUE(ring.readModelFromDataArray(part, std::uint16_t(read)));
        got.insert(got.end(), part, part + read);
    }
    EXPECT_EQ(ring.getValidDataLength(), int(written - got.size()));
    EXPECT_TRUE(std::equal(got.begin(), got.end(), sent.begin()));
    const int left = ring.getValidDataLength();
    // Asking for one byte too many fails and takes nothing, as the next read still gets all 1148.
    EXPECT_FALSE(ring.readModelFromDataArray(part, std::uint16_t(left + 1)));
    EXPECT_TRUE(ring.readModelFromDataArray(part, std::uint16_t(left)));
    EXPECT_FALSE(ring.readModelFromDataArray(part, 1)) << "it was the last one";
}

TEST(SubThreads, AnEndRequestReachesThreadsWhereverTheyWait)
{
    BadmintonSubThreadMgr threads;
    const UDPSocketPtr socket = SocketUtil::CreateUDPSocket();
    socket->Bind(anyPort);
    threads.shutDownAtEnd(socket);
    std::atomic<int> left = 0;
    // Each thread's function owns a copy, so the count tells whether those functions have been
    // destroyed.
    const auto held = std::make_shared<int>();
    threads.createSubThreadAndDetach([&, held] {
        char byte;
        SocketAddress sender;
        // No datagram is ever sent: the wait ends because the group shuts this socket down.
        socket->ReceiveFrom(&byte, 1, sender);
        EXPECT_TRUE(threads.shouldAllSubThreadBreakAndReturn());
        ++left;
    });
    threads.createSubThreadAndDetach([&, held] {
        // False means that the end came before the time did.
        EXPECT_FALSE(threads.sleepUntil(BadmintonSubThreadMgr::Clock::now() + 1h));
        ++left;
    });
    // Gives both threads time to reach their waits, as those are what the end must break.
    std::this_thread::sleep_for(20ms);
    std::string order;
    std::atomic<bool> completed = false;
    threads.markEndAndWaitAllSubThreadIsReturned([&] {
        EXPECT_EQ(left, 2);
        EXPECT_EQ(held.use_count(), 1) << "the threads have let go";
        order += "a";
        // The group may be used again from here.
        threads.markEndAndWaitAllSubThreadIsReturned([&] { order += "b"; });
    });
    threads.markEndAndWaitAllSubThreadIsReturned([&] {
        order += "c";
        // Set last: the main thread reads order only after seeing this.
        completed = true;
    });
    ASSERT_TRUE(waitUntil([&] { return completed.load(); }));
    // The request made inside the first callback is served before the one already waiting.
    EXPECT_EQ(order, "abc");
    EXPECT_FALSE(threads.shouldAllSubThreadBreakAndReturn());

    std::atomic<bool> again = false;
    // This time lies in the past, so the sleep returns true at once, unless the end request were
    // still in force.
    threads.createSubThreadAndDetach([&] { again = threads.sleepUntil({}); });
    EXPECT_TRUE(waitUntil([&] { return threads.getCurrentRunningSubThreadCount() == 0; }));
    EXPECT_TRUE(again);
}

TEST(SubThreads, TurnsKeepTheirPaceAndForgetASleep)
{
    const BadmintonSubThreadMgr group;
    const auto start = BadmintonSubThreadMgr::Clock::now();
    const auto passed = [&] { return BadmintonSubThreadMgr::Clock::now() - start; };
    SteadyTurns turns(group, 10ms);
    turns.next();
    // About ten turns fall due during this sleep.
    std::this_thread::sleep_for(100ms);
    for (int i = 0; i < 14; ++i)
        turns.next(); // most of them at once
    // 15 turns of 10 ms make 150 ms. Without catching up it would be about 250: 110 up to here and
    // 140 for the rest.
    EXPECT_GE(passed(), 150ms);
    EXPECT_LT(passed(), 220ms);
    std::this_thread::sleep_for(400ms);
    const auto woken = passed();
    for (int i = 0; i < 5; ++i)
        turns.next();
    // After 400 ms the missed turns are dropped: one comes at once and four keep their pace, 40 ms
    // less some leeway. Catching up would let all five through immediately.
    EXPECT_GE(passed() - woken, 39ms);
}
