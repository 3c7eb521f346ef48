/*
 * Stands between a host and a guest and passes on their announcements, room connections and match
 * datagrams, the last with the losses, copies and delays of a LineQuality. start opens the sockets
 * and sets four threads to work on one shared Inside. takeDatagrams puts what comes in into a
 * queue by the time it is due, and deliverDatagrams sends it then. On the way watch measures how
 * steadily the games advance, which getPace reports for the host; the mutex guards the queue and
 * these measurements.
 */
#include "tools/versuslab/Relay.h"

#include "Classes/SocketLib/BadmintonSubThreadMgr.h"
#include "Classes/Versus/Link/MatchDatagrams.h"

#include <algorithm>
#include <array>
#include <map>
#include <mutex>
#include <utility>

using namespace std::chrono_literals;
using Clock = BadmintonSubThreadMgr::Clock;
using Seconds = std::chrono::duration<double>;

namespace {

constexpr unsigned short announcementPort = 61211, roomPort = 23456, matchPort = 61200;
constexpr const char* everybody = "255.255.255.255";
constexpr double frameTime = 0.017;
// A game sends every 40 ms, and makes up for 250 that it was late. What is beyond that is not its
// own doing.
constexpr Clock::duration sendsWithin = 290ms;

} // namespace

struct Relay::Inside {
    Inside(const std::string& hostIp, const std::string& ownIp, const LineQuality& line,
           unsigned seed)
        : hostIp(hostIp), ownIp(ownIp), line(line), random(seed)
    {
    }
    bool open();

    void repeatAnnouncements() const;
    void passGuests();
    void pass(const TCPSocketPtr& guest);
    void takeDatagrams();
    void deliverDatagrams();
    void watch(bool isHost, const MatchDatagram& datagram);

    const std::string hostIp, ownIp;
    UDPSocketPtr calls = SocketUtil::CreateUDPSocket(), match = SocketUtil::CreateUDPSocket();
    TCPSocketPtr door = SocketUtil::CreateTCPSocket();

    std::mutex mutex;
    const LineQuality line;
    std::mt19937 random;
    struct Datagram {
        SocketAddress to;
        Bytes bytes;
    };
    // Sorted by the time each is due, so one with a shorter way overtakes those before it.
    std::multimap<Clock::time_point, Datagram> onTheWay;

    struct Game {
        int newest = -1; // frame for which it has sent its keys
        Clock::time_point heard, moved;
        Clock::duration lateBefore{}; // the last move
    };
    std::array<Game, 2> games; // the guest's, the host's
    int firstFrame = 0;
    Clock::time_point started, lateUntil;
    Clock::duration late{}, longestStop{};

    BadmintonSubThreadMgr threads;
};

bool Relay::Inside::open()
{
    // Every game on this machine listens for announcements.
    calls->SetReuseAddress(true);
    door->SetReuseAddress(true);
    const auto bind = [this](Socket& socket, unsigned short port) {
        return socket.Bind({ownIp.c_str(), port}) == 0;
    };
    return bind(*calls, announcementPort) && calls->SetBroadcast(true) && bind(*match, matchPort) &&
           bind(*door, roomPort) && door->Listen() == 0;
}

void Relay::Inside::repeatAnnouncements() const
{
    std::array<char, 512> text{};
    while (!threads.shouldAllSubThreadBreakAndReturn()) {
        SocketAddress sender;
        const int length = calls->ReceiveFrom(text.data(), text.size(), sender);
        // The relay's own broadcasts can come back to this port. Repeating anything but the host's
        // would send them round for ever.
        if (length > 0 && sender.getIpString() == hostIp)
            calls->SendTo(text.data(), std::size_t(length), {everybody, announcementPort});
    }
}

void Relay::Inside::passGuests()
{
    while (!threads.shouldAllSubThreadBreakAndReturn()) {
        SocketAddress guest;
        // One guest at a time: pass returns only when a side hangs up or the host can't be
        // reached.
        if (const TCPSocketPtr socket = door->Accept(guest))
            pass(socket);
    }
}

void Relay::Inside::pass(const TCPSocketPtr& guest)
{
    const TCPSocketPtr host = SocketUtil::CreateTCPSocket();
    // Bound to the relay's address, so the host takes the relay for his guest.
    if (host->Bind({ownIp.c_str(), 0}) < 0 || host->Connect({hostIp.c_str(), roomPort}, 1000) < 0)
        return;
    // Select below waits without a limit, so only shutting these down frees the thread at the end.
    threads.shutDownAtEnd(guest);
    threads.shutDownAtEnd(host);
    std::array<std::uint8_t, 1024> bytes{};
    while (true)
        for (const auto& from : SocketUtil::Select({guest, host}, -1)) {
            const int length = from->Receive(bytes.data(), bytes.size());
            if (length <= 0)
                return;
            (from == guest ? host : guest)->Send(bytes.data(), std::size_t(length));
        }
}

void Relay::Inside::takeDatagrams()
{
    // One byte more than allowed, so that a datagram that is too long shows as such and isn't cut
    // to a length that passes.
    std::array<std::uint8_t, MatchDatagram::longest + 1> buffer{};
    const SocketAddress host(hostIp.c_str(), matchPort);
    SocketAddress guest;
    while (!threads.shouldAllSubThreadBreakAndReturn()) {
        SocketAddress sender;
        const int length = match->ReceiveFrom(buffer.data(), buffer.size(), sender);
        if (length <= 0)
            continue;
        const Bytes bytes(buffer.begin(), buffer.begin() + length);
        const bool isHost = sender == host;
        if (!isHost)
            guest = sender;
        const std::lock_guard lock(mutex);
        // What can't be read is still passed on, only not measured.
        if (const auto datagram = MatchDatagram::read(bytes))
            watch(isHost, *datagram);
        // No way means lost, two mean doubled. They are milliseconds: 2.5 becomes 2500
        // microseconds.
        for (const double way : line.carry(random))
            onTheWay.emplace(Clock::now() + std::chrono::microseconds(int(way * 1000)),
                             Datagram{isHost ? guest : host, bytes});
    }
}

void Relay::Inside::deliverDatagrams()
{
    SteadyTurns turns(threads, 1ms);
    while (turns.next()) {
        const std::lock_guard lock(mutex);
        for (; !onTheWay.empty() && onTheWay.begin()->first <= Clock::now();
             onTheWay.erase(onTheWay.begin())) {
            const Datagram& next = onTheWay.begin()->second;
            match->SendTo(next.bytes.data(), next.bytes.size(), next.to);
        }
    }
}

void Relay::Inside::watch(bool isHost, const MatchDatagram& datagram)
{
    if (datagram.commands.empty())
        return;
    const auto now = Clock::now();
    const int newest = datagram.commands.back().frame;
    Game &game = games.at(isHost), &other = games.at(!isHost);
    // watch sees datagrams before the line mixes their order, so a step back isn't the relay's
    // doing.
    if (newest < game.newest) { // another match
        games = {};
        started = {};
    }
    // Measuring starts only when both sides have been heard.
    if (other.newest < 0) {
        game = {newest, now, now, {}};
        return;
    }
    if (started == Clock::time_point()) {
        game = {newest, now, now, {}};
        other.heard = other.moved = started = lateUntil = now;
        // Read after game was set, since the sender may be the host himself.
        firstFrame = games[1].newest;
        late = longestStop = {};
    }
    // Heard at 1000 ms, a game is due by 1290; coming at 1400 adds 110. If the other one, also
    // silent, comes at 1420, lateUntil lets only 20 more count, so shared time isn't counted
    // twice.
    if (const auto due = std::max(game.heard + sendsWithin, lateUntil); now > due) {
        late += now - due;
        lateUntil = now;
    }
    game.heard = now;
    if (newest == game.newest)
        return;
    // Lateness since the last move is taken off: 300 ms without a new frame, 100 of them late,
    // count as a stop of 200.
    longestStop = std::max(longestStop, now - game.moved - (late - game.lateBefore));
    game = {newest, now, now, late};
}

double Relay::Pace::getSpeed() const
{
    // 1 is full speed: 100 frames in 1.7 seconds.
    return seconds > 0 ? frames * frameTime / seconds : 0;
}

std::unique_ptr<Relay> Relay::start(const std::string& host, const std::string& own,
                                    const LineQuality& line, unsigned seed)
{
    const auto inside = std::make_shared<Inside>(host, own, line, seed);
    if (!inside->open())
        return nullptr;
    // Otherwise threads blocked in Accept or ReceiveFrom would never notice the end.
    for (const auto& socket :
         std::initializer_list<std::shared_ptr<Socket>>{inside->calls, inside->match, inside->door})
        inside->threads.shutDownAtEnd(socket);
    // Each thread holds inside, so it lives until the last one returns.
    for (const auto work : {&Inside::passGuests, &Inside::takeDatagrams, &Inside::deliverDatagrams})
        inside->threads.createSubThreadAndDetach([inside, work] { ((*inside).*work)(); });
    // Not in the list above because a const method has another pointer type.
    inside->threads.createSubThreadAndDetach([inside] { inside->repeatAnnouncements(); });
    return std::unique_ptr<Relay>(new Relay(inside));
}

Relay::Relay(std::shared_ptr<Inside> inside) : inside(std::move(inside)) {}

Relay::~Relay()
{
    inside->threads.markEndAndWaitAllSubThreadIsReturned({});
}

Relay::Pace Relay::getPace()
{
    const std::lock_guard lock(inside->mutex);
    const Inside::Game& host = inside->games[1];
    const auto inSeconds = [](Clock::duration time) { return Seconds(time).count(); };
    // Frames and seconds both end at the host's last move, so a pause since then doesn't lower the
    // speed. Before any match newest is -1, which max turns into 0.
    return {std::max(0, host.newest - inside->firstFrame),
            inSeconds(host.moved - inside->started - host.lateBefore),
            inSeconds(inside->longestStop), inSeconds(host.lateBefore)};
}
