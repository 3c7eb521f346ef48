/*
 * Calls a room out over UDP on one thread, and hears such calls on another. The listener's run
 * decodes each text, hear chooses, and know or forget edit the list under the mutex. The first
 * edit calls changed; takeRooms, which hands out a copy of the list, makes the next such call
 * possible.
 */
#include "Classes/Versus/Rooms/UdpSocketUtils.h"

#include "Classes/Versus/Rooms/IpTypeAdresses.h"
#include "engine/base/Log.h"

#include <algorithm>
#include <utility>

using namespace std::chrono_literals;

namespace {

constexpr unsigned short announcementPort = 61211;
constexpr std::chrono::milliseconds announcementTime = 4s, errorPause = 100ms;
constexpr int farewells = 5; // each may get lost

constexpr std::size_t mostRooms = 100;

} // namespace

std::shared_ptr<UdpSocketUtils_SendBroadCast>
UdpSocketUtils_SendBroadCast::start(const NetMessageOfPlayer& player, const std::string& ip,
                                    const std::string& to)
{
    auto sender = std::make_shared<UdpSocketUtils_SendBroadCast>();
    sender->socket = SocketUtil::CreateUDPSocket();
    // Bound, it calls into that network and not wherever the system's usual way leads.
    if (!sender->socket || !sender->socket->SetBroadcast(true) ||
        sender->socket->Bind({ip.c_str(), 0}) < 0)
        return nullptr;
    sender->threads.createSubThreadAndDetach([sender, player, to] {
        sender->run(player, {to.c_str(), announcementPort});
    });
    return sender;
}

// The first call goes out at once, before any wait. sleepUntil ends the loop by returning false,
// and only then come the farewells.
void UdpSocketUtils_SendBroadCast::run(const NetMessageOfPlayer& player,
                                       const SocketAddress& to) const
{
    const auto send = [&](const char* word) {
        const std::string text = UdpSocketUtils_MsgCoder::createStringFromModel({word, player});
        return socket->SendTo(text.data(), text.size(), to);
    };
    // A network that refuses now may take the next one.
    do {
        if (const int error = send(NetMessageWithProtocol::open); error < 0)
            engine::log("the room can't be announced: error %d", -error);
    } while (threads.sleepUntil(BadmintonSubThreadMgr::Clock::now() + announcementTime));
    // Sent without a pause and without a look at errors. Who hears several forgets the room at the
    // first; the others find nothing to erase.
    for (int i = 0; i < farewells; ++i)
        send(NetMessageWithProtocol::closed);
}

std::shared_ptr<UdpSocketUtils_Peers> UdpSocketUtils_Peers::start(const LocalNetwork& network,
                                                                  std::function<void()> changed)
{
    auto peers = std::make_shared<UdpSocketUtils_Peers>();
    peers->socket = SocketUtil::CreateUDPSocket();
    // Other games on this machine listen, too.
    if (!peers->socket || !peers->socket->SetReuseAddress(true))
        return nullptr;
    if (const int error = peers->socket->Bind({"0.0.0.0", announcementPort}); error < 0) {
        engine::log("rooms can't be heard: error %d", -error);
        return nullptr;
    }
    peers->changed = std::move(changed);
    // The address up to and with its last dot. Without that dot a third number 1 would also let in
    // 10 to 19. If there is no dot at all, npos + 1 wraps to 0, home stays empty, and every sender
    // passes.
    if (const std::string ip = IpTypeAdresses::choose(network.interfaces).ip; network.staysHome)
        peers->home = ip.substr(0, ip.rfind('.') + 1);
    peers->threads.shutDownAtEnd(peers->socket);
    peers->threads.createSubThreadAndDetach([peers] { peers->run(); });
    return peers;
}

void UdpSocketUtils_Peers::run()
{
    char text[NetMessageWithProtocol::longest];
    while (!threads.shouldAllSubThreadBreakAndReturn()) {
        SocketAddress sender;
        const int length = socket->ReceiveFrom(text, sizeof text, sender);
        const std::string ip = sender.getIpString();
        // An error that lasts would otherwise make this loop spin.
        if (length < 0)
            threads.sleepUntil(BadmintonSubThreadMgr::Clock::now() + errorPause);
        else if (ip.starts_with(home))
            hear(UdpSocketUtils_MsgCoder::createModelFromString({text, std::size_t(length)}), ip);
    }
}

void UdpSocketUtils_Peers::hear(const NetMessageWithProtocol& message, const std::string& ip)
{
    if (message.protocol == NetMessageWithProtocol::closed)
        return forget(ip);
    // A guest would play for that bet, whatever it is.
    if (message.protocol == NetMessageWithProtocol::open && message.player.isBetSound())
        know(message.player, ip);
}

void UdpSocketUtils_Peers::know(const NetMessageOfPlayer& host, const std::string& ip)
{
    const std::lock_guard lock(mutex);
    if (ip == ownIp)
        return;
    const auto known = std::ranges::find(rooms, ip, &RoomKeeper::Room::address);
    if (known != rooms.end()) {
        if (known->host == host)
            return;
        known->host = host;
    } else if (rooms.size() < mostRooms) {
        rooms.push_back({host, ip});
    } else {
        return;
    }
    change();
}

void UdpSocketUtils_Peers::forget(const std::string& ip)
{
    const std::lock_guard lock(mutex);
    if (std::erase_if(rooms, [&](const auto& room) { return room.address == ip; }) > 0)
        change();
}

// The order matters: with the address noted first, a call heard in between can't list the own room
// again. forget takes the lock itself, so it must be free by then, or this thread would block on
// its own mutex.
void UdpSocketUtils_Peers::ignore(const std::string& ip)
{
    {
        const std::lock_guard lock(mutex);
        ownIp = ip;
    }
    forget(ip);
}

// Runs with the mutex held, so changed must not call takeRooms, ignore, know or forget on this
// thread: they would wait for the same lock. Of three edits before the rooms are taken, the first
// finds told false and calls; the other two stay silent.
void UdpSocketUtils_Peers::change()
{
    if (!std::exchange(told, true))
        changed();
}

std::vector<RoomKeeper::Room> UdpSocketUtils_Peers::takeRooms()
{
    const std::lock_guard lock(mutex);
    // Reset under the same lock as the copy: an edit is either in this copy or brings a new call.
    told = false;
    return rooms;
}
