#include "Classes/SocketLib/LocalNetwork.h"
#include "Classes/Versus/Rooms/IpTypeAdresses.h"
#include "Classes/Versus/Rooms/RoomKeeper.h"
#include "Classes/Versus/Rooms/RoomServer_TCP.h"
#include "Classes/Versus/Rooms/UdpSocketUtils_MsgCoder.h"
#include "engine/base/MainThread.h"
#include "engine/base/Scheduler.h"
#include "engine/net/OnTheWay.h"
#include "tools/versuslab/Loopback.h"

#include <gtest/gtest.h>
#include <thread>

using Seats = RoomNetModel_SimpleProcedureJoinRoom;
using How = RoomKeeper::Answer;

namespace {

BadmintonRoomClientInfo player(const std::string& name)
{
    BadmintonRoomClientInfo info;
    info.ownershipType = BadmintonRoomClientInfo::guest;
    info.uniqueUserId = 7;
    info.name = name;
    info.dress.equips = {1, 2, 3, 4, 5, 6, 7};
    info.dress.hairColor = 2;
    return info;
}

template <class Done> bool waitUntil(const Done& done, int milliseconds = 3000)
{
    for (; !done() && milliseconds > 0; --milliseconds) {
        engine::mainThread().runWaiting();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return done();
}

// Phones on one machine: each call comes from the one that has it in hand.
struct Rooms : testing::Test {
    struct Phone {
        std::string ip;
        std::vector<RoomKeeper::Room> rooms = {};
        std::vector<RoomKeeper::Joined> joined = {};
        std::vector<How> answers = {};
        int lost = 0;
        std::unique_ptr<RoomKeeper> keeper = std::make_unique<RoomKeeper>();

        RoomKeeper& hand(const std::string& interface = "wlan0")
        {
            LocalNetwork::setSource([ip = ip, interface] {
                return LocalNetwork{
                    {{"rmnet0", "10.0.0.9"}, {interface, ip}}, "255.255.255.255", true, true};
            });
            keeper->onRooms = [this](const auto& list) { rooms = list; };
            keeper->onJoined = [this](const auto& both) { joined.push_back(both); };
            keeper->onRoomLost = [this] { ++lost; };
            return *keeper;
        }
        // Tests that run beside this one announce rooms, too.
        const NetMessageOfPlayer* find(const Phone& host) const
        {
            const auto found = std::ranges::find(rooms, host.ip, &RoomKeeper::Room::address);
            return found == rooms.end() ? nullptr : &found->host;
        }
        auto note()
        {
            return [this](How how) { answers.push_back(how); };
        }
    };

    ~Rooms() override
    {
        for (Phone* phone : {&host, &guest, &other})
            phone->keeper = nullptr;
        EXPECT_TRUE(waitUntil([] { return engine::threadsInRealTime == 0; }, 1000));
        LocalNetwork::setSource({});
    }

    void open(int bet = 500)
    {
        host.answers.clear();
        host.hand().host(player("Host"), bet, host.note());
        ASSERT_TRUE(waitUntil([&] { return !host.answers.empty(); }));
        ASSERT_EQ(host.answers.back(), How::good);
    }
    RoomKeeper::Room room() const { return {{.name = "Host", .bet = 500}, host.ip}; }

    Phone host{phoneAddress(2)}, guest{phoneAddress(3)}, other{phoneAddress(4)};
};

} // namespace

TEST_F(Rooms, AGuestFindsARoomAndBothHoldTheSameSeats)
{
    guest.hand().search();
    host.hand().search();
    open(200);
    ASSERT_TRUE(waitUntil([&] { return guest.find(host); }));
    EXPECT_EQ(*guest.find(host), (NetMessageOfPlayer{"Host", 200, 0, versusVersion, 7}));
    guest.hand().join({*guest.find(host), host.ip}, player("Guest"), guest.note());
    guest.hand().join({*guest.find(host), host.ip}, player("Twice"), guest.note());
    ASSERT_TRUE(waitUntil([&] { return !guest.joined.empty() && !host.joined.empty(); }));
    EXPECT_EQ(guest.answers, std::vector{How::good});
    for (const Phone* phone : {&host, &guest}) {
        ASSERT_EQ(phone->joined.size(), 1u);
        const auto& [both, isOwner, bet] = phone->joined[0];
        EXPECT_EQ(isOwner, phone == &host);
        EXPECT_EQ(bet, 200);
        EXPECT_EQ(both.ownerSeat.player.name, "Host");
        EXPECT_EQ(both.guestSeat.player.name, "Guest");
        EXPECT_EQ(both.guestSeat.player.dress.equips[6], 7);
        EXPECT_EQ(both.ownerSeat.ip, host.ip);
        EXPECT_EQ(both.guestSeat.ip, guest.ip);
    }
    EXPECT_FALSE(host.find(host)) << "nobody sees his own room";
}

// Where a network swallows the host's calls
TEST_F(Rooms, AGuestWhoOnlyKnowsTheAddressStakesWhatTheHostDoes)
{
    std::optional<std::optional<RoomKeeper::Room>> found;
    const auto look = [&] {
        found.reset();
        guest.hand().look(host.ip, [&](const auto& room) { found = room; });
        EXPECT_TRUE(waitUntil([&] { return found.has_value(); }));
        return found.value_or(std::nullopt);
    };
    EXPECT_FALSE(look()) << "nobody has opened one";
    open(300);
    const auto room = look();
    ASSERT_TRUE(room);
    EXPECT_EQ(room->host, (NetMessageOfPlayer{"Host", 300, 0, versusVersion, 7}));
    EXPECT_EQ(room->address, host.ip);
    EXPECT_TRUE(host.joined.empty()) << "looking takes no seat";
    guest.hand().join(*room, player("Guest"), guest.note());
    ASSERT_TRUE(waitUntil([&] { return !guest.joined.empty() && !host.joined.empty(); }));
    EXPECT_EQ(guest.joined[0].bet, 300);
    EXPECT_EQ(host.joined[0].bet, 300);
}

TEST_F(Rooms, NobodyPlaysForAnotherStakeThanHeRead)
{
    guest.hand().search();
    open(1000);
    const auto hears = [&](int bet) {
        return waitUntil([&] { return guest.find(host) && guest.find(host)->bet == bet; });
    };
    ASSERT_TRUE(hears(1000));
    // A call of the room before comes late.
    const UDPSocketPtr line = SocketUtil::CreateUDPSocket();
    line->SetBroadcast(true);
    line->Bind({host.ip.c_str(), 0});
    const std::string late = UdpSocketUtils_MsgCoder::createStringFromModel(
        {NetMessageWithProtocol::open, {"Host", 100, 0, versusVersion, 7}});
    line->SendTo(late.data(), late.size(), {"255.255.255.255", 61211});
    ASSERT_TRUE(hears(100));
    guest.hand().join({*guest.find(host), host.ip}, player("Guest"), guest.note());
    ASSERT_TRUE(waitUntil([&] { return !guest.answers.empty(); }));
    EXPECT_EQ(guest.answers[0], How::otherBet);
    EXPECT_TRUE(host.joined.empty()) << "the seat is still free";
    EXPECT_TRUE(hears(1000));
    guest.hand().join({*guest.find(host), host.ip}, player("Guest"), guest.note());
    ASSERT_TRUE(waitUntil([&] { return !guest.joined.empty() && !host.joined.empty(); }));
    EXPECT_EQ(guest.joined[0].bet, 1000);
}

TEST_F(Rooms, ACancelledRoomLeavesTheListsAndOpensAgainWithAnotherBet)
{
    guest.hand().search();
    open();
    ASSERT_TRUE(waitUntil([&] { return guest.find(host); }));
    bool closed = false;
    EXPECT_TRUE(host.hand().cancel([&] { closed = true; }));
    host.hand().host(player("Host"), 900, host.note()); // at once
    ASSERT_TRUE(waitUntil([&] { return host.answers.size() == 2; }, 300));
    EXPECT_TRUE(closed);
    EXPECT_EQ(host.answers[1], How::good);
    ASSERT_TRUE(waitUntil([&] { return guest.find(host) && guest.find(host)->bet == 900; }));
    EXPECT_TRUE(host.hand().cancel({}));
    EXPECT_TRUE(waitUntil([&] { return !guest.find(host); }));
}

TEST_F(Rooms, TheSecondGuestIsToldThatTheRoomIsFull)
{
    // The server alone: a keeper closes the room as soon as it is full.
    int joined = 0;
    const auto server =
        RoomServer_TCP::start(player("Host"), room().host, host.ip, [&](const auto&) { ++joined; });
    ASSERT_TRUE(server);
    guest.hand().join(room(), player("Guest"), guest.note());
    ASSERT_TRUE(waitUntil([&] { return guest.answers.size() == 1; }));
    other.hand().join(room(), player("Other"), other.note());
    ASSERT_TRUE(waitUntil([&] { return other.answers.size() == 1; }));
    EXPECT_EQ(guest.answers, std::vector{How::good});
    EXPECT_EQ(other.answers, std::vector{How::full});
    EXPECT_EQ(joined, 1);
    EXPECT_FALSE(server->close());
    server->threads.markEndAndWaitAllSubThreadIsReturned({});
}

TEST_F(Rooms, BothPlayOrNeitherDoesWhenCancelMeetsJoin)
{
    for (int i = 0; i < 60; ++i) {
        guest.answers.clear();
        host.joined.clear();
        guest.joined.clear();
        open();
        guest.hand().join(room(), player("Guest"), guest.note());
        std::this_thread::sleep_for(std::chrono::microseconds(20 * i));
        bool closed = false;
        const bool cancelled = host.hand().cancel([&] { closed = true; });
        ASSERT_TRUE(waitUntil(
            [&] { return !guest.answers.empty() && (cancelled ? closed : !host.joined.empty()); }));
        EXPECT_EQ(host.joined.size(), cancelled ? 0 : 1);
        EXPECT_EQ(guest.joined.size(), cancelled ? 0 : 1);
        EXPECT_EQ(guest.answers[0], cancelled ? How::unreachable : How::good);
    }
}

TEST_F(Rooms, WithoutAUsableNetworkNothingOpens)
{
    host.hand("tun0").host(player("Host"), 500, host.note());
    ASSERT_TRUE(waitUntil([&] { return !host.answers.empty(); }));
    EXPECT_EQ(host.answers[0], How::noNetwork);
    guest.hand().join(room(), player("Guest"), guest.note());
    ASSERT_TRUE(waitUntil([&] { return !guest.answers.empty(); }));
    EXPECT_EQ(guest.answers[0], How::unreachable);
}

TEST_F(Rooms, ARoomMovesWithItsNetworkAndIsLostWithIt)
{
    open();
    const auto pass = [] { engine::Scheduler::get().tick(2.1f); };
    // Another Wi-Fi, then a friend's phone
    for (const auto& [ip, interface] : {std::pair(6, "wlan0"), std::pair(5, "p2p0")}) {
        host.ip = phoneAddress(ip);
        host.hand(interface);
        pass();
        ASSERT_TRUE(waitUntil([&] {
            return SocketUtil::CreateTCPSocket()->Connect({host.ip.c_str(), roomPort}, 100) == 0;
        })) << interface;
    }
    guest.hand().join(room(), player("Guest"), guest.note());
    ASSERT_TRUE(waitUntil([&] { return !host.joined.empty(); }));
    EXPECT_EQ(host.joined[0].both.ownerSeat.ip, phoneAddress(5));

    open();
    host.hand("rmnet1");
    pass();
    EXPECT_TRUE(waitUntil([&] { return host.lost == 1; }));
}

TEST_F(Rooms, AHostOutlivesWhateverConnects)
{
    open();
    const SocketAddress door(host.ip.c_str(), roomPort);
    const auto connect = [&](const std::string& from = "127.0.0.1") {
        const TCPSocketPtr socket = SocketUtil::CreateTCPSocket();
        socket->Bind({from.c_str(), 0});
        EXPECT_EQ(socket->Connect(door, 1000), 0);
        return socket;
    };
    const Bytes good = writeRoomMessage(player("Guest"));
    for (const Bytes& bytes :
         {Bytes{0, 0, 0, 0}, Bytes{3, 0, 0x34, 0x4e}, Bytes{90, 0, 0x34, 0x4e}}) {
        const auto socket = connect();
        socket->Send(bytes.data(), bytes.size());
        EXPECT_TRUE(waitUntil([&] { return socket->isClosedByPeer(); })) << int(bytes[0]);
    }
    // One phone that says nothing keeps nobody else out.
    std::vector<TCPSocketPtr> crowd;
    for (int i = 0; i < 30; ++i)
        crowd.push_back(connect());
    EXPECT_TRUE(waitUntil([&] { return crowd.back()->isClosedByPeer(); }));
    EXPECT_FALSE(crowd.front()->isClosedByPeer());
    const auto socket = connect(guest.ip);
    for (const std::uint8_t byte : good)
        socket->Send(&byte, 1);
    EXPECT_TRUE(waitUntil([&] { return host.joined.size() == 1; }));
}

TEST(RoomMessages, KeepTheirBytes)
{
    const Bytes question = writeRoomMessage(player("Guest"));
    ASSERT_EQ(question.size(), 88u);
    EXPECT_EQ(Bytes(question.begin(), question.begin() + 17),
              (Bytes{88, 0, 0x34, 0x4e, 1, 0, 0, 0, 7, 0, 0, 0, 0, 0, 0, 0, 'G'}));
    const Bytes answer = writeRoomMessage(Seats{Seats::wait, {player("Host"), "10.0.0.5"}, {}});
    ASSERT_EQ(answer.size(), 240u);
    EXPECT_EQ(answer[92], '1');
    EXPECT_EQ(Bytes(answer.begin() + 124, answer.begin() + 129),
              (Bytes{0xff, 0xff, 0xff, 0xff, 0}));
}

TEST(RoomMessages, ArriveHoweverTheyWereSplitAndWithSoundTexts)
{
    const Bytes whole = writeRoomMessage(player("a\nb\x80"
                                                "c #\xe7\xbe\xbd"));
    Bytes bytes{6, 0, 99, 0, 1, 2}; // one that nobody knows, with its body
    for (int i = 0; i < 2; ++i)
        bytes.insert(bytes.end(), whole.begin(), whole.end());
    for (std::size_t part : {1, 40, 1000}) {
        RoomStream<BadmintonRoomClientInfo> stream;
        std::vector<std::string> names;
        for (std::size_t at = 0; at < bytes.size(); at += part)
            EXPECT_TRUE(stream.take(std::span(bytes).subspan(at, std::min(part, bytes.size() - at)),
                                    [&](const auto& seat) { names.push_back(seat.name); }));
        EXPECT_EQ(names, (std::vector<std::string>(2, "abc #\xe7\xbe\xbd")));
    }
    EXPECT_EQ(BadmintonPlayerDressData{.bodyColor = 7}.getBodyColorString(), "black");
}

TEST(RoomMessages, AMatchStartsOnlyWithTwoAddresses)
{
    BadmintonRoomClientInfo owner = player("Host");
    owner.ownershipType = BadmintonRoomClientInfo::owner;
    for (const auto& [ip, good] : std::vector<std::pair<std::string, bool>>{
             {"10.0.0.5", true}, {"", false}, {"10.0.0.5;x", false}, {"evil.example", false}}) {
        RoomStream<Seats> stream;
        const Bytes bytes =
            writeRoomMessage(Seats{Seats::start, {owner, ip}, {player("Guest"), "10.0.0.6"}});
        EXPECT_EQ(stream.take(bytes, [](const auto&) {}), good) << ip;
    }
}

TEST(RoomMessages, AnnouncementsKeepTheirFieldsWhateverTheName)
{
    using Coder = UdpSocketUtils_MsgCoder;
    const std::string text = Coder::createStringFromModel(
        {NetMessageWithProtocol::open, {"Player1", 200, 1530, 202, 40711}});
    EXPECT_EQ(text, "anyonewanttoplay_versus#Player1#200#1530#202#40711");
    const NetMessageOfPlayer rude{std::string(300, 'x') + "#", 100, -5, 202, -5566};
    const std::string cut = Coder::createStringFromModel({NetMessageWithProtocol::open, rude});
    EXPECT_EQ(cut.size(), 256u);
    EXPECT_EQ(Coder::createModelFromString(cut).player.uniqueUserId, -5566);
    const auto hash =
        Coder::createStringFromModel({NetMessageWithProtocol::open, {"a#b", 1, 2, 3, 4}});
    EXPECT_EQ(Coder::createModelFromString(hash).player, (NetMessageOfPlayer{"a b", 1, 2, 3, 4}));
    EXPECT_EQ(Coder::createModelFromString("w#A#100#900#202").player.uniqueUserId, -111);
    EXPECT_EQ(Coder::createModelFromString("w#A#100#900").protocol, "");
    EXPECT_EQ(Coder::createModelFromString("w#A#99999999999999999999999#x#").player.bet, 0);
}

TEST(LocalNetwork, TheNetworkWithGuestsIsPreferred)
{
    struct Case {
        std::vector<LocalNetwork::Interface> interfaces;
        std::string chosen;
        bool usable;
    };
    const Case cases[] = {
        {{}, "", false},
        {{{"rmnet0", "1"}}, "1", false},
        {{{"WLAN0", "1"}, {"rmnet_data0", "2"}, {"lo", "3"}}, "1", true},
        {{{"p2p-wlan0-0", "1"}, {"wlan0", "2"}}, "1", true},
        {{{"wlan0", "1"}, {"wlan1", "2"}, {"eth0", "3"}}, "2", true},
    };
    for (const Case& row : cases) {
        const IpTypeAdresses address = IpTypeAdresses::choose(row.interfaces);
        EXPECT_EQ(address.ip, row.chosen);
        EXPECT_EQ(address.isUsableForLocalNetVersus(), row.usable) << row.chosen;
    }
}
