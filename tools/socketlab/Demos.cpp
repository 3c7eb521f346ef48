/*
 * Small conversations over the socket library, each with a function for the end that serves and
 * one for the end that visits, paired by name in a table at the bottom. The TCP servers hand one
 * accepted guest after another to a callback, and the UDP servers turn each datagram into an
 * answer. Neither loop returns, so a serving end runs until the process ends. Visitors retry until
 * the other end is up, and report as a bool whether the right thing came back.
 */
#include "tools/socketlab/Demos.h"

#include "Classes/SocketLib/Bytes.h"
#include "Classes/SocketLib/Sockets.h"

#include <array>
#include <cstdio>
#include <fstream>
#include <functional>
#include <iostream>
#include <thread>

namespace {

using Guest = std::function<void(TCPSocket& guest, int number)>;

// In milliseconds, for one attempt to connect or one wait for a datagram; the pause between tries
// is a quarter of it, 50 ms. A question that nobody answers is given up after 20 times 200 ms,
// about 4 s.
constexpr int patience = 200, tries = 20;
constexpr std::size_t piece = 1024;

// Errors arrive as negative numbers and are printed without the sign. The exit waits for no other
// thread, so it works while the other end still runs in this process.
[[noreturn]] void fail(const char* what, int error)
{
    std::fprintf(stderr, "%s: error %d\n", what, -error);
    std::_Exit(1);
}

// Connections

void serveGuests(const SocketAddress& place, const Guest& serve)
{
    const TCPSocketPtr door = SocketUtil::CreateTCPSocket();
    // Has to come before Bind: it lets a restarted server take a port where connections of its
    // last run still linger.
    door->SetReuseAddress(true);
    int error = door->Bind(place);
    if (error == 0)
        error = door->Listen();
    if (error < 0)
        fail("no server", error);
    // The next guest is accepted only after `serve` returns. A failed accept uses up a number,
    // too.
    for (int number = 0;; ++number) {
        SocketAddress address;
        if (const TCPSocketPtr guest = door->Accept(address))
            serve(*guest, number);
    }
}

// The server may only just begin.
TCPSocketPtr visitServer(const SocketAddress& place)
{
    int error = 0;
    for (int i = 0; i < tries; ++i) {
        TCPSocketPtr socket = SocketUtil::CreateTCPSocket();
        error = socket->Connect(place, patience);
        if (error == 0)
            return socket;
        std::this_thread::sleep_for(std::chrono::milliseconds(patience / 4));
    }
    fail("no connection", error);
}

// Takes what a single read gives, which for TCP need not be all that was sent at once. A closed
// connection and an error both give an empty text, and that ends the loops that call this.
std::string receive(TCPSocket& socket)
{
    std::array<char, piece> text{};
    const int length = socket.Receive(text.data(), text.size());
    return {text.data(), std::size_t(std::max(length, 0))};
}

bool expect(const std::string& got, const std::string& wanted)
{
    std::printf("%s\n", got.c_str());
    return got == wanted;
}

const std::string greeting = "Hello! I am server!", test = "I am client, just for test!";

void greet(const Meeting& meeting)
{
    serveGuests(meeting.place,
                [](TCPSocket& guest, int) { guest.Send(greeting.c_str(), greeting.size() + 1); });
}

bool beGreeted(const Meeting& meeting)
{
    // The server sends the terminating zero along, 20 bytes for 19 characters. Going through
    // c_str() cuts it off again; with it the texts would never be equal.
    return expect(receive(*visitServer(meeting.place)).c_str(), greeting);
}

void echo(const Meeting& meeting)
{
    serveGuests(meeting.place, [](TCPSocket& guest, int) {
        const std::string text = receive(guest);
        guest.Send(text.data(), text.size());
    });
}

bool callOut(const Meeting& meeting)
{
    const TCPSocketPtr server = visitServer(meeting.place);
    server->Send(test.data(), test.size());
    return expect(receive(*server), test);
}

std::string answerGuest(int number, const std::string& text)
{
    return "ClientIndex=" + std::to_string(number) + ", msg=" + text;
}

void echoInTurn(const Meeting& meeting)
{
    serveGuests(meeting.place, [](TCPSocket& guest, int number) {
        // Later guests wait until this one closes. Each read is taken for one whole text, which
        // relies on the visitor to wait for an answer before it sends the next.
        for (std::string text = receive(guest); !text.empty(); text = receive(guest)) {
            text = answerGuest(number, text);
            guest.Send(text.data(), text.size());
        }
    });
}

bool visitInTurn(const Meeting& meeting)
{
    bool good = true;
    for (int number = 0; number < 3; ++number) {
        // The socket goes at the end of each turn. The server stays with one guest until then, and
        // would leave a second one without an answer.
        const TCPSocketPtr server = visitServer(meeting.place);
        for (const std::string text : {"one", "two"}) {
            server->Send(text.data(), text.size());
            const std::string got = receive(*server);
            // A server that runs on counts on.
            good = good && got.ends_with(", msg=" + text);
            std::printf("%s\n", got.c_str());
        }
    }
    return good;
}

// Guests get the file that the server was started with, and no other.
void sendFile(const Meeting& meeting)
{
    serveGuests(meeting.place, [&](TCPSocket& guest, int) {
        std::ifstream file(meeting.file, std::ios::binary);
        std::array<char, piece> bytes{};
        // The last read fails for want of a full piece but still leaves bytes, hence gcount():
        // 2500 bytes go out as 1024, 1024 and 452.
        while (file.read(bytes.data(), piece) || file.gcount() > 0) {
            const char* at = bytes.data();
            // Send may take fewer bytes than it is offered, so the rest is offered again. A
            // failure ends only this guest's turn.
            for (auto left = std::size_t(file.gcount()); left > 0;) {
                const int sent = guest.Send(at, left);
                if (sent <= 0)
                    return;
                at += sent;
                left -= std::size_t(sent);
            }
        }
    });
}

// No length is sent ahead: the file ends where the connection does. True means that something
// arrived and was written, not that it was compared with the original.
bool fetchFile(const Meeting& meeting)
{
    const TCPSocketPtr server = visitServer(meeting.place);
    const std::string name = meeting.file + ".received";
    std::ofstream file(name, std::ios::binary);
    std::size_t size = 0;
    for (std::string bytes = receive(*server); !bytes.empty(); bytes = receive(*server)) {
        file.write(bytes.data(), std::streamsize(bytes.size()));
        size += bytes.size();
    }
    std::printf("%zu bytes in %s\n", size, name.c_str());
    return file.good() && size > 0;
}

// Datagrams

using Answer = std::function<Bytes(const Bytes& datagram)>;

// An empty answer is not sent, so a failed receive, which reaches `answer` as an empty datagram,
// is not echoed by returnDatagrams.
void answerDatagrams(const SocketAddress& place, const Answer& answer)
{
    const UDPSocketPtr socket = SocketUtil::CreateUDPSocket();
    if (const int error = socket->Bind(place); error < 0)
        fail("no server", error);
    for (;;) {
        Bytes bytes(piece);
        SocketAddress sender;
        const int length = socket->ReceiveFrom(bytes.data(), bytes.size(), sender);
        bytes.resize(std::size_t(std::max(length, 0)));
        bytes = answer(bytes);
        if (!bytes.empty())
            socket->SendTo(bytes.data(), bytes.size(), sender);
    }
}

void returnDatagrams(const Meeting& meeting)
{
    answerDatagrams(meeting.place, [](const Bytes& datagram) { return datagram; });
}

// Datagrams get lost, so the question is asked again.
Bytes ask(UDPSocket& socket, const SocketAddress& place, const Bytes& question)
{
    for (int i = 0; i < tries; ++i) {
        socket.SendTo(question.data(), question.size(), place);
        if (!socket.WaitToRead(patience))
            continue;
        Bytes bytes(piece);
        SocketAddress sender;
        const int length = socket.ReceiveFrom(bytes.data(), bytes.size(), sender);
        if (length > 0) {
            bytes.resize(std::size_t(length));
            return bytes;
        }
        // Nobody listens yet.
        std::this_thread::sleep_for(std::chrono::milliseconds(patience / 4));
    }
    return {};
}

bool returns(UDPSocket& socket, const Meeting& meeting, const Bytes& bytes)
{
    const bool good = ask(socket, meeting.place, bytes) == bytes;
    std::printf("%zu bytes: %s\n", bytes.size(), good ? "came back" : "lost or changed");
    return good;
}

bool sendLinesBy(UDPSocket& socket, const Meeting& meeting)
{
    bool good = true;
    // The line is sent before `good` is looked at, so that one loss doesn't keep the remaining
    // lines from being tried.
    for (std::string line; std::getline(std::cin, line);)
        good = returns(socket, meeting, {line.begin(), line.end()}) && good;
    return good;
}

bool sendLines(const Meeting& meeting)
{
    return sendLinesBy(*SocketUtil::CreateUDPSocket(), meeting);
}

bool sendLinesConnected(const Meeting& meeting)
{
    const UDPSocketPtr socket = SocketUtil::CreateUDPSocket();
    socket->Connect(meeting.place);
    return sendLinesBy(*socket, meeting);
}

// Numbers that look like luck, and are the same each time
class TestNumbers {
public:
    // Unsigned, so that overflow wraps and stays defined. The first two numbers are 39983 and 2 *
    // 39983 + 39983 * 6361 = 254411829.
    std::uint32_t next() { return value = ++counter * 39983 + value * 6361; }
    void addRecord(ByteWriter& writer)
    {
        for (int i = 0; i < 4; ++i)
            writer.add(next(), 4);
    }

private:
    std::uint32_t counter = 0, value = 0;
};

// The numbers run on from one datagram to the next, so an answer to an earlier one doesn't pass
// for the current one's. Five records make 80 bytes.
bool sendRecords(const Meeting& meeting, int datagrams, int recordsEach)
{
    const UDPSocketPtr socket = SocketUtil::CreateUDPSocket();
    TestNumbers numbers;
    bool good = true;
    for (int i = 0; i < datagrams; ++i) {
        ByteWriter writer;
        for (int record = 0; record < recordsEach; ++record)
            numbers.addRecord(writer);
        good = returns(*socket, meeting, writer.take()) && good;
    }
    return good;
}

// A match in small: its start, the commands of some frames, and its end
enum Event { startGame = 1, syncCommand, endGame, acknowledgeFrame };

void hearMatch(const Meeting& meeting)
{
    answerDatagrams(meeting.place, [](const Bytes& datagram) {
        ByteReader reader(datagram);
        const int event = reader.readInt(), frame = reader.readInt();
        std::printf("server: event %d, frame %d, %u commands\n", event, frame, reader.read(1));
        ByteWriter answer;
        answer.addInt(acknowledgeFrame);
        answer.addInt(event);
        answer.addInt(frame);
        return answer.take();
    });
}

bool playMatch(const Meeting& meeting)
{
    const UDPSocketPtr socket = SocketUtil::CreateUDPSocket();
    TestNumbers numbers;
    bool good = true;
    int frame = 0;
    // The frames are 1 to 4. The two in the middle carry as many commands as their number: frame 3
    // has a count byte of 3, then three records of 16 bytes.
    for (const Event event : {startGame, syncCommand, syncCommand, endGame}) {
        ByteWriter writer;
        writer.addInt(event);
        writer.addInt(++frame);
        if (event == syncCommand) {
            writer.add(std::uint32_t(frame), 1);
            for (int i = 0; i < frame; ++i)
                numbers.addRecord(writer);
        }
        const Bytes answer = ask(*socket, meeting.place, writer.take());
        ByteReader reader(answer);
        // && keeps the reads in order, which must be the order in which hearMatch writes the three
        // numbers.
        const bool isAnswer = reader.readInt() == acknowledgeFrame && reader.readInt() == event &&
                              reader.readInt() == frame;
        std::printf("frame %d: %s\n", frame, isAnswer ? "acknowledged" : "lost");
        good = good && isAnswer;
    }
    return good;
}

// A Demo holds plain function pointers, so these lambdas can't capture anything and have their
// counts written into them.
constexpr Demo demos[] = {
    {"greeting", "a text for whoever connects", greet, beGreeted},
    {"echo", "a text there and back", echo, callOut},
    {"guests", "one guest after another, by their numbers", echoInTurn, visitInTurn},
    {"file", "a file in pieces; needs FILE", sendFile, fetchFile},
    {"datagrams", "each line of the input there and back", returnDatagrams, sendLines},
    {"connected", "the same from a socket that hears nobody else", returnDatagrams,
     sendLinesConnected},
    {"record", "a record in a datagram", returnDatagrams,
     [](const Meeting& meeting) { return sendRecords(meeting, 1, 1); }},
    {"records", "several in one datagram", returnDatagrams,
     [](const Meeting& meeting) { return sendRecords(meeting, 1, 5); }},
    {"fragments", "more records than a datagram takes", returnDatagrams,
     [](const Meeting& meeting) { return sendRecords(meeting, 3, 5); }},
    {"match", "events of a match, each acknowledged", hearMatch, playMatch},
};

} // namespace

std::span<const Demo> getDemos()
{
    return demos;
}
