/*
 * Sends spoilt and random messages to the readers of datagrams, rooms and announcements, and
 * returns the first thing that went wrong as text, empty when nothing did. The try functions read
 * one block of bytes and hold whatever was accepted against the rules in the check functions.
 * Spoiler makes the bytes from one seeded generator that is handed from step to step, so the order
 * of the draws is part of what a seed means. fuzzMessages hands the bytes over directly, while
 * fuzzDevices sends them through sockets to rooms, guests and matches that run in threads of their
 * own.
 */
#include "tools/versuslab/Fuzz.h"

#include "Classes/SocketLib/LocalNetwork.h"
#include "Classes/Versus/Link/MatchDatagrams.h"
#include "Classes/Versus/Link/NetVersusMatch.h"
#include "Classes/Versus/Link/UDP_badminton.h"
#include "Classes/Versus/Rooms/RoomClient_TCP.h"
#include "Classes/Versus/Rooms/RoomServer_TCP.h"
#include "Classes/Versus/Rooms/UdpSocketUtils.h"
#include "tools/versuslab/Loopback.h"

#include <atomic>
#include <random>
#include <thread>

using namespace std::chrono_literals;

using Seat = BadmintonRoomClientInfo;
using Answer = RoomNetModel_SimpleProcedureJoinRoom;
using How = RoomKeeper::Answer;

namespace {

constexpr std::size_t mostNameBytes = 31;
// Spoiler::datagram starts at most 19 frames ahead and holds at most 29 commands, so even unspoilt
// ones reach up to 47 ahead and really try this limit.
constexpr int farthestAhead = 36;

// Records that were read

std::string checkSeat(const Seat& seat)
{
    // The name must already be as cleanName would leave it, so whoever reads a record has to clean
    // or refuse it before handing it on.
    if (seat.name.size() > mostNameBytes || cleanName(seat.name) != seat.name)
        return "a name that can't be shown";
    if (seat.ownershipType < Seat::nobody || seat.ownershipType > Seat::guest)
        return "a seat of no kind";
    return "";
}

std::string checkAnswer(const Answer& answer)
{
    for (const Answer::Seat* seat : {&answer.ownerSeat, &answer.guestSeat}) {
        if (const std::string wrong = checkSeat(seat->player); !wrong.empty())
            return wrong;
        // The text is made into an address and back, and has to come out unchanged. An empty one
        // is let through here, but not in an answer that starts a match.
        if (!seat->ip.empty() && SocketAddress(seat->ip.c_str(), 0).getIpString() != seat->ip)
            return "an address that is none";
        if (answer.result == Answer::start && seat->ip.empty())
            return "a match without an address";
    }
    return "";
}

std::string checkCall(const NetMessageOfPlayer& host)
{
    return host.bet < 100 || host.bet > 1000   ? "a room for " + std::to_string(host.bet)
           : cleanName(host.name) != host.name ? "a name that can't be shown"
                                               : "";
}

template <class Message, class Check>
std::string tryStream(std::span<const std::uint8_t> bytes, const Check& check)
{
    if (bytes.empty())
        return "";
    // The first byte sets the size of the pieces, 1 to 256. Without the 1 added, a zero would take
    // empty pieces and the loop would never end.
    const std::size_t part = 1 + bytes[0];
    bytes = bytes.subspan(1);
    RoomStream<Message> stream;
    std::string wrong;
    while (!bytes.empty() && wrong.empty()) {
        const auto next = bytes.first(std::min(part, bytes.size()));
        bytes = bytes.subspan(next.size());
        // A stream that refuses its bytes is no error. Only messages that it let through are
        // checked.
        if (!stream.take(next, [&](const Message& message) { wrong = check(message); }))
            break;
    }
    return wrong;
}

// Bytes that are nearly good

class Spoiler {
public:
    explicit Spoiler(unsigned seed) : luck(seed) {}

    // Gives 0 to count - 1, so count must not be 0.
    std::size_t any(std::size_t count) { return luck() % count; }

    Bytes spoil(Bytes bytes)
    {
        // None to four changes, so at least about one message in five stays as it was.
        for (std::size_t times = any(5); times > 0; --times) {
            // The place may be one past the last byte. Cutting and inserting allow that; the other
            // cases check for it, which also covers empty bytes. It is drawn anew each time
            // because the size changes and iterators go stale.
            const std::size_t place = any(bytes.size() + 1);
            const auto at = bytes.begin() + std::ptrdiff_t(place);
            switch (any(6)) {
            case 0:
                bytes.resize(place);
                break;
            case 1:
                bytes.insert(at, any(200), std::uint8_t(luck()));
                break;
            case 2: { // a number at its limits
                constexpr std::uint32_t odd[] = {0,      1,          2,          3,  4,
                                                 0xffff, 0x7fffffff, 0x80000000, ~0u};
                const std::uint32_t number = odd[any(std::size(odd))];
                // Lowest byte first, over two or four bytes and never past the end: 0x7fffffff in
                // two bytes writes ff ff.
                for (std::size_t i = 0, size = any(2) ? 2 : 4; i < size; ++i)
                    if (place + i < bytes.size())
                        bytes[place + i] = std::uint8_t(number >> (8 * i));
                break;
            }
            // Half of all changes come here. The byte becomes a random one or moves by -1, 0 or 1,
            // where a step down from 0 wraps round to 255.
            default:
                if (place < bytes.size())
                    *at = std::uint8_t(any(2) ? luck() : *at + any(3) - 1);
            }
        }
        return bytes;
    }

    Bytes datagram(int frame)
    {
        // One in four is an acknowledgement, from 40 frames behind to 39 ahead, so also for frames
        // that were never sent.
        if (any(4) == 0)
            return spoil(MatchDatagram::writeAcknowledgement(frame + int(any(80)) - 40));
        std::vector<InputCmd_Multi> commands;
        // Begins up to 40 frames back, but not below 0, so that many commands repeat frames
        // already taken. The frames follow one another and have at most three keys each, which is
        // what tryDatagram demands.
        const int first = std::max(0, frame + int(any(60)) - 40);
        for (int i = 0, count = int(any(30)); i < count; ++i) {
            commands.push_back({first + i, {}});
            for (std::size_t keys = any(4); keys > 0; --keys)
                commands.back().keys.push_back(
                    {1, 0, 0, std::uint8_t(any(2)), std::uint8_t(any(2))});
        }
        return spoil(MatchDatagram::write(commands));
    }
    Seat seat()
    {
        Seat seat;
        seat.ownershipType = Seat::EN_ROOM_OWNERSHIP_TYPE(int(any(3)) - 1);
        seat.uniqueUserId = int(luck());
        seat.ranks = int(luck());
        // Up to 39 bytes, more than mostNameBytes, and about every third one is any byte at all,
        // so that both the length and the cleaning are tried.
        for (std::size_t i = any(40); i > 0; --i)
            seat.name += char(any(3) ? 'a' + any(26) : luck());
        for (std::int32_t& item : seat.dress.equips)
            item = int(luck());
        return seat;
    }
    Bytes question()
    {
        return repeat([this] { return writeRoomMessage(seat()); });
    }
    Bytes answer()
    {
        return repeat([this] {
            if (any(4) == 0)
                return writeRoomMessage(player());
            Answer answer{
                Answer::Result(int(any(3)) - 1), {seat(), "10.0.0.9"}, {seat(), "8.8.8.8"}};
            // seat() draws the kinds at random, so both would seldom fit. Two answers in three are
            // put right here, so that enough of them get as far as the later checks.
            if (any(3)) {
                answer.ownerSeat.player.ownershipType = Seat::owner;
                answer.guestSeat.player.ownershipType = Seat::guest;
            }
            return writeRoomMessage(answer);
        });
    }
    Bytes announcement()
    {
        const std::string text = UdpSocketUtils_MsgCoder::createStringFromModel(
            {any(9) ? NetMessageWithProtocol::open : NetMessageWithProtocol::closed, player()});
        return spoil(Bytes(text.begin(), text.end()));
    }

private:
    NetMessageOfPlayer player()
    {
        // The shift spreads the bet over all sizes: by 0 it is mostly huge, by 21 it lies between
        // -1024 and 1023, near the limits of checkCall.
        return {seat().name, int(luck()) >> any(32), int(luck()), 202, 7};
    }
    // Some in a row, each good or not
    template <class Make> Bytes repeat(const Make& make)
    {
        Bytes all;
        for (std::size_t count = 1 + any(3); count > 0; --count) {
            // The messages are joined without a gap, so a spoilt one that grew or shrank also
            // moves the start of those behind it.
            const Bytes bytes = any(3) ? make() : spoil(make());
            all.insert(all.end(), bytes.begin(), bytes.end());
        }
        return all;
    }

    std::mt19937 luck;
};

// A match against a phone that sends anything. It may stop the match, but not the program.
std::string fuzzCentre(Spoiler& spoiler, int count)
{
    InputCmdCenterMgr centre(Side::left);
    int frame = 0;
    for (int i = 0; i < count; ++i) {
        // The time is made up and moves on by 5 each round, so the result hangs on the seed and
        // not on how fast the machine is.
        const double now = 5 * i;
        if (const auto datagram = MatchDatagram::read(spoiler.datagram(frame))) {
            if (datagram->acknowledged)
                centre.acknowledged(*datagram->acknowledged, now);
            else
                centre.received(datagram->commands, now);
        }
        if (centre.getNewestRemoteFrame() > frame + farthestAhead)
            return "frames of a far future were taken";
        // The other side can't go on without these commands. What is unacknowledged must therefore
        // reach at least the present frame, and no acknowledgement may count beyond the last
        // command that was made.
        const auto mine = centre.getUnacknowledged(now);
        if (mine.empty() || mine.back().frame < frame ||
            centre.getNewestAcknowledged() > mine.back().frame)
            return "commands were lost that the other one needs";
        // Counts only the frames that the centre really gave out, so that frame stays in step with
        // it. While commands of the other side are missing it stands still, though time goes on.
        if (centre.next(now))
            ++frame;
    }
    return "";
}

// Devices

template <class Done> bool waitUntil(const Done& done)
{
    // A limit for something that hangs, not a time to be expected: the wait ends within about a
    // millisecond of done being true.
    const auto end = BadmintonSubThreadMgr::Clock::now() + 20s;
    while (BadmintonSubThreadMgr::Clock::now() < end) {
        if (done())
            return true;
        std::this_thread::sleep_for(1ms);
    }
    return false;
}

SocketAddress address(int phone, unsigned short port = 0)
{
    return {phoneAddress(phone).c_str(), port};
}

TCPSocketPtr connect(int from, const SocketAddress& to)
{
    const TCPSocketPtr socket = SocketUtil::CreateTCPSocket();
    // Bound to the phone's own address with port 0, so the system picks a free port and the other
    // side sees the connection come from that phone.
    socket->Bind(address(from));
    socket->Connect(to, 1000);
    return socket;
}

void send(TCPSocket& socket, const Bytes& bytes, std::size_t part)
{
    // part must not be 0, or at would never move. A failed send just ends the sending, since the
    // other side may well hang up on spoilt bytes.
    for (std::size_t at = 0; at < bytes.size(); at += part)
        if (socket.Send(bytes.data() + at, std::min(part, bytes.size() - at)) < 0)
            return;
}

constexpr int bet = 500;

// Joins a room through the real RoomClient_TCP and keeps how that ended. The callback holds this
// guest's address, so a Guest must not be moved, and how and answer may be read only once isDone
// is true.
struct Guest {
    std::atomic<bool> isDone = false;
    How how = How::closed;
    Answer answer;
    std::shared_ptr<RoomClient_TCP> client;

    void join(int from, int host)
    {
        RoomKeeper::Room room;
        room.host.name = "Host";
        room.host.bet = bet;
        room.address = phoneAddress(host);
        client = RoomClient_TCP::start({.ownershipType = Seat::guest, .name = "Guest", .dress = {}},
                                       phoneAddress(from), room,
                                       [this](How end, const Answer& got, const auto&) {
                                           how = end;
                                           answer = got;
                                           // Must come last: whoever sees isDone from another
                                           // thread then also sees how and answer complete.
                                           isDone = true;
                                       });
    }
    // The client's thread knows this guest.
    ~Guest()
    {
        // One that never joined gets no callback, and waiting for it would take the full 20
        // seconds.
        if (client)
            waitUntil([this] { return isDone.load(); });
    }
};

constexpr int host = 2, guest = 3, stranger = 4, secondGuest = 5;

// Whatever came before: one of two who come in the same moment gets the seat.
std::string fuzzRoom(Spoiler& spoiler)
{
    std::atomic<int> joined = 0;
    const auto server =
        RoomServer_TCP::start({.name = "Host", .dress = {}}, {"Host", bet, 0, 202, 7},
                              phoneAddress(host), [&joined](const Answer&) { ++joined; });
    if (!server)
        return "no room";
    // Declared after joined and server, so it goes before them on every return: the room's
    // threads, which count in joined, are waited for while both still exist.
    const struct End {
        BadmintonSubThreadMgr& threads;
        ~End()
        {
            std::atomic<bool> ended = false;
            threads.markEndAndWaitAllSubThreadIsReturned([&ended] { ended = true; });
            waitUntil([&ended] { return ended.load(); });
        }
    } end{server->threads};

    const SocketAddress door = address(host, roomPort);
    std::vector<TCPSocketPtr> crowd;
    for (int i = 0; i < 100; ++i) {
        crowd.push_back(connect(stranger, door));
        // None of these is a whole good question.
        Bytes bytes = spoiler.question();
        bytes.resize(std::min<std::size_t>(bytes.size(), spoiler.any(88)));
        send(*crowd.back(), bytes, 1 + spoiler.any(40));
        // Connections pile up until, one time in four, all are dropped at once. So the room has to
        // deal with several unfinished guests together as well as with sudden hang-ups.
        if (spoiler.any(4) == 0)
            crowd.clear();
    }
    crowd.clear();
    if (joined > 0)
        return "half a question got a seat";
    Guest one, other;
    // The crowd's last ones may still stand in the door.
    const auto isSeated = [&] { return one.how == How::good || other.how == How::good; };
    for (int tries = 0; tries < 20 && !isSeated(); ++tries) {
        for (Guest* each : {&one, &other}) {
            // Still true from the try before; without this the wait below would end at once and
            // read old results.
            each->isDone = false;
            each->join(each == &one ? guest : secondGuest, host);
        }
        // Both have begun to join before either is waited for; otherwise they wouldn't compete for
        // the seat.
        if (!waitUntil([&] { return one.isDone && other.isDone; }))
            return "a guest waits for ever";
    }
    // The guest may know of his seat before the room's own callback has counted it.
    waitUntil([&] { return joined > 0; });
    // The comparison is true when neither or both were seated, so exactly one good guest and one
    // count pass.
    if (joined != 1 || (one.how == How::good) == (other.how == How::good))
        return "the seat was given " + std::to_string(joined) + " times";

    // Later ones can only be refused.
    for (int i = 0; i < 20; ++i)
        send(*connect(stranger, door), spoiler.question(), 1000);
    return joined == 1 ? "" : "the seat was given again";
}

// A host who says anything. Who believes him meets him, and nobody else.
std::string fuzzGuests(Spoiler& spoiler)
{
    const TCPSocketPtr door = SocketUtil::CreateTCPSocket();
    door->SetReuseAddress(true);
    if (door->Bind(address(stranger, roomPort)) < 0 || door->Listen() < 0)
        return "no false room";
    for (int i = 0; i < 50; ++i) {
        Guest one;
        one.join(guest, stranger);
        SocketAddress from;
        const TCPSocketPtr socket = door->Accept(from);
        if (!socket)
            return "nobody came";
        // The same name and bet as in the room that Guest::join chose, so that the guest finds
        // what he expects.
        send(*socket, writeRoomMessage(NetMessageOfPlayer{"Host", bet, 0, 202, 7}), 1000);
        // His two questions
        std::array<std::uint8_t, 92> questions{};
        // A connection may hand over the bytes in any pieces, so they are gathered until all 92
        // are there.
        for (std::size_t taken = 0; taken < questions.size();) {
            const int length = socket->Receive(&questions[taken], questions.size() - taken);
            if (length <= 0)
                return "a guest hung up";
            taken += std::size_t(length);
        }
        send(*socket, spoiler.answer(), 1 + spoiler.any(300));
        // Tells the guest that nothing more comes. After half an answer he would otherwise go on
        // waiting for the rest.
        socket->ShutDown();
        if (!waitUntil([&] { return one.isDone.load(); }))
            return "a guest waits for ever";
        if (one.how != How::good)
            continue;
        if (one.answer.ownerSeat.ip != phoneAddress(stranger) ||
            one.answer.guestSeat.ip != phoneAddress(guest))
            return "a host sent his guest to " + one.answer.ownerSeat.ip;
        if (const std::string wrong = checkAnswer(one.answer); !wrong.empty())
            return wrong;
    }
    return "";
}

std::string fuzzAnnouncements(Spoiler& spoiler)
{
    LocalNetwork network;
    network.interfaces = {{"wlan0", phoneAddress(guest)}};
    network.staysHome = true;
    std::atomic<int> changes = 0;
    const auto peers = UdpSocketUtils_Peers::start(network, [&changes] { ++changes; });
    if (!peers)
        return "no rooms can be heard";
    for (int phone = 10; phone < 200; ++phone) {
        const UDPSocketPtr socket = SocketUtil::CreateUDPSocket();
        socket->SetBroadcast(true);
        socket->Bind(address(phone));
        for (int i = 0; i < 10; ++i) {
            // Each phone's first announcement is a good one, so something must be heard however
            // the others turn out.
            const Bytes bytes = i ? spoiler.announcement() : [] {
                const std::string text = UdpSocketUtils_MsgCoder::createStringFromModel(
                    {NetMessageWithProtocol::open, {"Host", 500, 0, 202, 7}});
                return Bytes(text.begin(), text.end());
            }();
            socket->SendTo(bytes.data(), bytes.size(), {"255.255.255.255", 61211});
        }
    }
    const bool heard = waitUntil([&] { return changes > 0; });
    const auto rooms = peers->takeRooms();
    peers->threads.markEndAndWaitAllSubThreadIsReturned({});
    if (!heard)
        return "nothing was heard";
    // 190 phones each announce a good room, so a list that grew without limit would go beyond
    // this.
    if (rooms.size() > 100)
        return std::to_string(rooms.size()) + " rooms";
    for (const RoomKeeper::Room& room : rooms)
        if (const std::string wrong = checkCall(room.host); !wrong.empty())
            return wrong;
    return "";
}

// Two play, and a third one would like to press their keys; then one of them goes mad.
std::string fuzzMatch(Spoiler& spoiler, const std::shared_ptr<const VersusRules>& rules)
{
    const SocketAddress left = address(host, matchPort), right = address(guest, matchPort);
    const auto one = NetVersusMatch::start(rules, Side::left, left, right);
    auto other = NetVersusMatch::start(rules, Side::right, right, left);
    if (!one || !other)
        return "no match";
    const UDPSocketPtr third = SocketUtil::CreateUDPSocket(), port = SocketUtil::CreateUDPSocket();
    third->Bind(address(stranger, matchPort));
    port->Bind(address(guest)); // the right address, but not the game
    const CourtState before = one->takeNews().court;
    const auto frame = [](const auto& match) { return match->takeNews().court.frame; };
    // The sending is part of the condition: each look sends 40 more datagrams, 20 from each socket
    // and by turns to both games, until both have passed frame 60 in spite of them.
    if (!waitUntil([&] {
            for (const auto& socket : {third, port})
                for (int i = 0; i < 20; ++i) {
                    const Bytes bytes = spoiler.datagram(frame(one));
                    socket->SendTo(bytes.data(), bytes.size(), i % 2 ? left : right);
                }
            return frame(one) > 60 && frame(other) > 60;
        }))
        return "a stranger stopped the match";
    // Nobody gives either match a key here, so both players must still stand as they did before,
    // in both games. A difference can only come from the strangers' datagrams.
    for (const auto& match : {one, other}) {
        const CourtState now = match->takeNews().court;
        for (const int side : {0, 1})
            if (now.players[side].feet != before.players[side].feet ||
                now.players[side].animation != before.players[side].animation)
                return "a stranger pressed a key";
    }

    other = nullptr;
    const UDPSocketPtr mad = SocketUtil::CreateUDPSocket();
    mad->SetReuseAddress(true);
    // The match that was dropped may need a moment to end its threads and close its socket, so the
    // bind is tried until it works.
    if (!waitUntil([&] { return mad->Bind(right) == 0; }))
        return "a match that was left keeps its port";
    // These come from the very address and port of the other player, so the sender no longer gives
    // them away. They may ruin the match, but it must still be possible to end it.
    for (int i = 0; i < 2000; ++i) {
        const Bytes bytes = spoiler.datagram(frame(one));
        mad->SendTo(bytes.data(), bytes.size(), left);
    }
    one->end(NetVersusMatch::End::left);
    if (!waitUntil([&] { return one->takeNews().end != NetVersusMatch::End::none; }))
        return "a match can't be left";
    return "";
}

} // namespace

std::string tryDatagram(std::span<const std::uint8_t> bytes)
{
    const auto datagram = MatchDatagram::read(bytes);
    if (!datagram)
        return "";
    const std::vector<InputCmd_Multi>& commands = datagram->commands;
    // Frames must follow one another: 7, 8, 9 pass, 7, 9 don't. Subtracting from a frame already
    // known not to be negative can't overflow, while adding 1 to the one before could.
    for (std::size_t i = 0; i < commands.size(); ++i)
        if (commands[i].frame < 0 || commands[i].keys.size() > 3 ||
            (i > 0 && commands[i].frame - 1 != commands[i - 1].frame))
            return "commands that no game makes";
    return "";
}

std::string tryGuest(std::span<const std::uint8_t> bytes)
{
    return tryStream<Seat>(bytes, checkSeat);
}

std::string tryHost(std::span<const std::uint8_t> bytes)
{
    // The same bytes are read twice, as calls and as answers, each time by a fresh stream, because
    // a host sends both kinds.
    const std::string wrong = tryStream<NetMessageOfPlayer>(bytes, checkCall);
    return wrong.empty() ? tryStream<Answer>(bytes, checkAnswer) : wrong;
}

std::string tryAnnouncement(std::span<const std::uint8_t> bytes)
{
    const auto message =
        UdpSocketUtils_MsgCoder::createModelFromString({bytes.begin(), bytes.end()});
    // There is no sign here of whether the text could be read, so the name has to be fit to show
    // even after nonsense.
    const std::string& name = message.player.name;
    return cleanName(name) == name && name.find('#') == std::string::npos
               ? ""
               : "a name that can't be shown";
}

std::string fuzzMessages(int count, unsigned seed)
{
    Spoiler spoiler(seed);
    std::string wrong = fuzzCentre(spoiler, count);
    for (int i = 0; i < count && wrong.empty(); ++i) {
        // All four are made before the first is tried, so what is drawn doesn't depend on what the
        // readers do.
        const std::pair<std::string (*)(std::span<const std::uint8_t>), Bytes> tries[] = {
            {tryDatagram, spoiler.datagram(int(spoiler.any(100)))},
            {tryGuest, spoiler.question()},
            {tryHost, spoiler.answer()},
            {tryAnnouncement, spoiler.announcement()}};
        for (auto [attempt, bytes] : tries) {
            // tryStream takes the first byte as the size of its pieces, so one is put in front.
            // The other two would read it as part of the message.
            if (attempt == tryGuest || attempt == tryHost)
                bytes.insert(bytes.begin(), std::uint8_t(spoiler.any(256)));
            if (wrong.empty())
                wrong = attempt(bytes);
        }
    }
    return wrong;
}

std::string fuzzDevices(const std::shared_ptr<const VersusRules>& rules, unsigned seed)
{
    Spoiler spoiler(seed);
    for (const auto attack : {fuzzRoom, fuzzGuests, fuzzAnnouncements})
        if (const std::string wrong = attack(spoiler); !wrong.empty())
            return wrong;
    // Stands apart from the list because it also needs the rules.
    return fuzzMatch(spoiler, rules);
}
