/*
 * Keeps a host's room open on one detached thread, whose loop in run waits for callers at the door
 * and for bytes from guests already connected. Those bytes go through hear, which cuts them into
 * records, to seat, which answers each and gives the free seat away once. The list of guests
 * belongs to that thread alone; isFull and isClosed are shared with close and guarded by the
 * mutex.
 */
#include "Classes/Versus/Rooms/RoomServer_TCP.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <array>

using namespace std::chrono_literals;

namespace {

constexpr std::size_t mostGuests = 8;
// One phone that only connects must leave room for others.
constexpr int mostFromOnePhone = 2;
// A guest without a seat is let go 5 s after he connected; his questions don't renew the time.
constexpr std::chrono::milliseconds patience = 5s, errorPause = 20ms;

} // namespace

struct RoomServer_TCP::Guest {
    TCPSocketPtr socket;
    std::string ip;
    BadmintonSubThreadMgr::Clock::time_point since = BadmintonSubThreadMgr::Clock::now();
    RoomStream<BadmintonRoomClientInfo> stream;
    bool isSeated = false;
};

std::shared_ptr<RoomServer_TCP> RoomServer_TCP::start(const BadmintonRoomClientInfo& owner,
                                                      const NetMessageOfPlayer& call,
                                                      const std::string& ip,
                                                      std::function<void(const Answer&)> joined)
{
    auto server = std::make_shared<RoomServer_TCP>();
    server->door = SocketUtil::CreateTCPSocket();
    if (!server->door)
        return nullptr;
    server->door->SetReuseAddress(true);
    int error = server->door->Bind({ip.c_str(), roomPort});
    if (error == 0)
        error = server->door->Listen();
    if (error < 0) {
        engine::log("no room can be opened at %s: error %d", ip.c_str(), -error);
        return nullptr;
    }
    server->door->SetNonBlockingMode(true);
    server->owner = {owner, ip};
    server->owner.player.ownershipType = BadmintonRoomClientInfo::owner;
    server->call = call;
    server->joined = std::move(joined);
    server->threads.shutDownAtEnd(server->door);
    server->threads.createSubThreadAndDetach([server] { server->run(); });
    return server;
}

// Shares the lock with seat, which holds it from its check until the seat is given: a guest is
// either seated before this or turned away after it. The thread runs on.
bool RoomServer_TCP::close()
{
    const std::lock_guard lock(mutex);
    isClosed = true;
    return !isFull;
}

void RoomServer_TCP::run()
{
    while (!threads.shouldAllSubThreadBreakAndReturn()) {
        std::vector<TCPSocketPtr> sockets{door};
        for (const auto& guest : guests)
            sockets.push_back(guest->socket);
        const auto ready = SocketUtil::Select(sockets, 1000);
        const auto isReady = [&](const auto& socket) {
            return std::ranges::find(ready, socket) != ready.end();
        };
        const auto now = BadmintonSubThreadMgr::Clock::now();
        // A ready guest is heard before his time is judged, so one who gets the seat in this round
        // stays, however late. Who leaves here makes room for the caller accepted below.
        std::erase_if(guests, [&](const auto& guest) {
            return (isReady(guest->socket) && !hear(*guest)) ||
                   (!guest->isSeated && now - guest->since > patience);
        });
        if (isReady(door))
            acceptGuest();
    }
    guests.clear();
}

void RoomServer_TCP::acceptGuest()
{
    SocketAddress address;
    const TCPSocketPtr socket = door->Accept(address);
    if (!socket) {
        // An error that lasts may leave the door ready, and without the pause the loop would spin.
        threads.sleepUntil(BadmintonSubThreadMgr::Clock::now() + errorPause);
        return;
    }
    const std::string ip = address.getIpString();
    const auto fromThere =
        std::ranges::count_if(guests, [&](const auto& guest) { return guest->ip == ip; });
    if (guests.size() == mostGuests || fromThere == mostFromOnePhone)
        return;
    // A guest who doesn't read can't hold up the others.
    socket->SetNonBlockingMode(true);
    guests.push_back(std::make_unique<Guest>());
    guests.back()->socket = socket;
    guests.back()->ip = ip;
}

bool RoomServer_TCP::hear(Guest& guest)
{
    std::array<std::uint8_t, 1024> bytes{};
    const int length = guest.socket->Receive(bytes.data(), bytes.size());
    if (length <= 0)
        return length == -EAGAIN;
    bool stays = true;
    return guest.stream.take(std::span(bytes).first(std::size_t(length)),
                             [&](const BadmintonRoomClientInfo& player) {
                                 // One read may hold several records. After the first that fails
                                 // the others are skipped, and a record from a guest who already
                                 // sits ends his connection.
                                 stays = stays && !guest.isSeated && seat(guest, player);
                             }) &&
           stays;
}

bool RoomServer_TCP::seat(Guest& guest, const BadmintonRoomClientInfo& player)
{
    const auto tell = [&guest](const auto& answer) {
        const Bytes bytes = writeRoomMessage(answer);
        // A non-blocking socket may take only part of the bytes. The rest isn't kept, so a partial
        // send counts as failed.
        return guest.socket->Send(bytes.data(), bytes.size()) == int(bytes.size());
    };
    if (player.ownershipType == BadmintonRoomClientInfo::nobody)
        return tell(call);
    Answer answer;
    {
        const std::lock_guard lock(mutex);
        // He may have asked long ago, while this device slept.
        if (isClosed || guest.socket->isClosedByPeer())
            return false;
        if (isFull) {
            answer.result = Answer::full;
            answer.guestSeat.ip = guest.ip;
            answer.guestSeat.player.uniqueUserId = player.uniqueUserId;
            answer.guestSeat.player.ranks = player.ranks;
            answer.guestSeat.player.name = player.name;
            tell(answer);
            return false;
        }
        answer = {Answer::start, owner, {player, guest.ip}};
        answer.guestSeat.player.ownershipType = BadmintonRoomClientInfo::guest;
        // The seat is taken only once the whole answer went out; otherwise it stays free for the
        // next guest.
        if (!tell(answer))
            return false;
        isFull = guest.isSeated = true;
    }
    // Outside the lock, which isn't recursive, so that the callback may call close. The loop waits
    // until it returns.
    joined(answer);
    return true;
}
