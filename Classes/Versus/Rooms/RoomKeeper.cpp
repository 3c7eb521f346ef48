#include "Classes/Versus/Rooms/RoomKeeper.h"

#include "Classes/Versus/Rooms/IpTypeAdresses.h"
#include "Classes/Versus/Rooms/RoomClient_TCP.h"
#include "Classes/Versus/Rooms/RoomServer_TCP.h"
#include "Classes/Versus/Rooms/UdpSocketUtils.h"
#include "engine/base/MainThread.h"
#include "engine/base/Scheduler.h"

namespace {

constexpr const char* watchKey = "IpTypeManager";
constexpr float watchTime = 2;

using Seats = RoomNetModel_SimpleProcedureJoinRoom;

// "" leaves the choice to the system.
std::string getCallingIp()
{
    const LocalNetwork network = LocalNetwork::get();
    return network.isShared ? IpTypeAdresses::choose(network.interfaces).ip : "";
}

} // namespace

// Lives on the main thread. Threads know it weakly, and never more than that: what it holds belongs
// to screens.
struct RoomKeeper::Inside : std::enable_shared_from_this<Inside> {
    explicit Inside(RoomKeeper* keeper) : keeper(keeper) {}

    // For the threads: hands what they say to the main thread, where it counts only while the
    // keeper lives.
    template <class... Values> auto later(void (Inside::*call)(Values...))
    {
        return [weak = weak_from_this(), call](const std::decay_t<Values>&... values) {
            engine::runOnMainThread([weak, call, values...] {
                const auto inside = weak.lock();
                if (inside && inside->keeper)
                    ((*inside).*call)(values...);
            });
        };
    }

    Answer open();
    void guestSatDown(const Seats& both);
    void close(std::function<void()> closed);
    void partClosed();
    void lookAtNetwork();
    void reopen();

    void tellRooms();
    void looked(const std::optional<NetMessageOfPlayer>& host);
    void joined(RoomKeeper::Answer how, const Seats& both, const NetMessageOfPlayer& host);
    void start(const Joined& both);
    void stopListening();
    void answer(Answer how);
    void answerLater(Answer how)
    {
        const auto tell = later(&Inside::answer);
        tell(how);
    }

    RoomKeeper* keeper; // null after its end

    // What was asked for, and who waits for the answer
    BadmintonRoomClientInfo me;
    int bet = 0;
    std::string roomIp;
    std::function<void(Answer)> done;
    std::function<void(const std::optional<Room>&)> found;

    std::shared_ptr<UdpSocketUtils_Peers> peers;
    std::shared_ptr<UdpSocketUtils_SendBroadCast> announcer;
    std::shared_ptr<RoomServer_TCP> server;
    std::shared_ptr<RoomClient_TCP> client;
    IpTypeAdresses served;

    int partsClosing = 0;
    std::vector<std::function<void()>> afterClosing;
    std::function<void()> opensNext; // once all is closed, unless the player changes his mind
};

RoomKeeper::Answer RoomKeeper::Inside::open()
{
    const LocalNetwork network = LocalNetwork::get();
    served = IpTypeAdresses::choose(network.interfaces);
    if (!served.isUsableForLocalNetVersus())
        return Answer::noNetwork;
    const NetMessageOfPlayer call{me.name, bet, me.ranks, versusVersion, me.uniqueUserId};
    server = RoomServer_TCP::start(me, call, served.ip, later(&Inside::guestSatDown));
    if (!server)
        return Answer::unreachable;
    announcer = UdpSocketUtils_SendBroadCast::start(call, served.ip, network.announceTo);
    if (!announcer) {
        close({});
        return Answer::noNetwork;
    }
    if (peers)
        peers->ignore(served.ip);
    engine::Scheduler::get().schedule({.key = watchKey, .interval = watchTime},
                                      [this](float) { lookAtNetwork(); });
    return Answer::good;
}

void RoomKeeper::Inside::close(std::function<void()> closed)
{
    if (server)
        engine::Scheduler::get().unschedule(watchKey);
    if (closed)
        afterClosing.push_back(std::move(closed));
    partsClosing += 2;
    const auto closePart = [ended = later(&Inside::partClosed)](auto part) {
        if (part)
            part->threads.markEndAndWaitAllSubThreadIsReturned(ended);
        else
            ended();
    };
    closePart(std::exchange(announcer, nullptr));
    closePart(std::exchange(server, nullptr));
}

void RoomKeeper::Inside::partClosed()
{
    if (--partsClosing > 0)
        return;
    for (const auto& next : std::exchange(afterClosing, {}))
        next();
    const auto open = std::exchange(opensNext, nullptr);
    if (open && keeper)
        open();
}

void RoomKeeper::Inside::lookAtNetwork()
{
    const IpTypeAdresses now = IpTypeAdresses::choose(LocalNetwork::get().interfaces);
    if (now.isSameNetwork(served) || !server->close())
        return;
    opensNext = [this] { reopen(); };
    close({});
}

void RoomKeeper::Inside::reopen()
{
    if (open() == Answer::good)
        return;
    if (const auto onRoomLost = keeper->onRoomLost)
        onRoomLost();
}

void RoomKeeper::Inside::guestSatDown(const Seats& both)
{
    close({});
    answer(Answer::good); // if he was that quick
    if (keeper)
        start({both, true, bet});
}

void RoomKeeper::Inside::tellRooms()
{
    if (!peers)
        return;
    const auto rooms = peers->takeRooms();
    if (const auto onRooms = keeper->onRooms)
        onRooms(rooms);
}

void RoomKeeper::Inside::looked(const std::optional<NetMessageOfPlayer>& host)
{
    client = nullptr;
    const auto tell = std::exchange(found, nullptr);
    tell(host ? std::optional(Room{*host, roomIp}) : std::nullopt);
}

void RoomKeeper::Inside::joined(RoomKeeper::Answer how, const Seats& both,
                                const NetMessageOfPlayer& host)
{
    client = nullptr;
    if (how == Answer::otherBet && peers)
        peers->know(host, roomIp);
    // Until its host calls again
    if (how == Answer::unreachable && peers)
        peers->forget(roomIp);
    answer(how);
    if (how == Answer::good && keeper)
        start({both, false, bet});
}

void RoomKeeper::Inside::start(const Joined& both)
{
    stopListening();
    if (const auto onJoined = keeper->onJoined)
        onJoined(both);
}

void RoomKeeper::Inside::stopListening()
{
    if (const auto listener = std::exchange(peers, nullptr))
        listener->threads.markEndAndWaitAllSubThreadIsReturned({});
}

void RoomKeeper::Inside::answer(Answer how)
{
    if (const auto waiting = std::exchange(done, nullptr))
        waiting(how);
}

RoomKeeper::RoomKeeper() : inside(std::make_shared<Inside>(this)) {}

RoomKeeper::~RoomKeeper()
{
    inside->keeper = nullptr;
    inside->close({});
    inside->stopListening();
    if (inside->client)
        inside->client->threads.markEndAndWaitAllSubThreadIsReturned({});
}

void RoomKeeper::search()
{
    if (inside->peers)
        return;
    const LocalNetwork network = LocalNetwork::get();
    inside->peers = UdpSocketUtils_Peers::start(network, inside->later(&Inside::tellRooms));
    if (inside->peers)
        inside->peers->ignore(IpTypeAdresses::choose(network.interfaces).ip);
}

void RoomKeeper::host(const BadmintonRoomClientInfo& me, int bet, std::function<void(Answer)> done)
{
    if (inside->done || inside->server || inside->opensNext)
        return;
    inside->me = me;
    inside->bet = bet;
    inside->done = done ? std::move(done) : [](Answer) {};
    const auto open = [inside = inside.get()] { inside->answerLater(inside->open()); };
    // Its last calls would take the new room from the lists again.
    if (inside->partsClosing > 0)
        inside->opensNext = open;
    else
        open();
}

void RoomKeeper::look(const std::string& address,
                      std::function<void(const std::optional<Room>&)> found)
{
    if (inside->client)
        return;
    inside->roomIp = address;
    inside->found = std::move(found);
    inside->client = RoomClient_TCP::look(getCallingIp(), address, inside->later(&Inside::looked));
}

void RoomKeeper::join(const Room& room, const BadmintonRoomClientInfo& me,
                      std::function<void(Answer)> done)
{
    if (inside->done || inside->server || inside->client)
        return;
    inside->bet = room.host.bet;
    inside->roomIp = room.address;
    inside->done = done ? std::move(done) : [](Answer) {};
    BadmintonRoomClientInfo guest = me;
    guest.ownershipType = BadmintonRoomClientInfo::guest;
    inside->client =
        RoomClient_TCP::start(guest, getCallingIp(), room, inside->later(&Inside::joined));
}

bool RoomKeeper::cancel(std::function<void()> closed)
{
    if (inside->server && !inside->server->close())
        return false;
    if (std::exchange(inside->opensNext, nullptr))
        inside->answerLater(Answer::closed);
    inside->close(std::move(closed));
    return true;
}
