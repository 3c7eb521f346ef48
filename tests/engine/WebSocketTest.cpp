#include "engine/net/WebSocket.h"
#include "engine/base/MainThread.h"
#include "tests/engine/TemporaryFolder.h"

#include <atomic>
#include <deque>
#include <gtest/gtest.h>
#include <libwebsockets.h>
#include <map>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

using namespace engine;

namespace {

// Sends back every text, in pieces; "close" and "long" do what they say.
class Echo {
public:
    explicit Echo(const std::string& certificate = "")
    {
        // Static, because the context goes on using the table after the constructor returns. The
        // empty entry ends it.
        static const lws_protocols protocols[] = {{"echo", serve, 0, 0, 0, nullptr, 0},
                                                  {nullptr, nullptr, 0, 0, 0, nullptr, 0}};
        lws_context_creation_info info{};
        // Lets the system choose a free port, which is read back below once the context listens.
        info.port = 0;
        info.protocols = protocols;
        // serve() is a static function, so it gets its object back through the context.
        info.user = this;
        lws_set_log_level(0, nullptr);
        const std::string key = certificate + ".key";
        // With a certificate the server speaks TLS; the key must lie beside it under the same name
        // plus ".key".
        if (!certificate.empty()) {
            info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
            info.ssl_cert_filepath = certificate.c_str();
            info.ssl_private_key_filepath = key.c_str();
        }
#ifdef __SANITIZE_ADDRESS__
        // The library's server never frees its certificates.
        const __lsan::ScopedDisabler leaky;
#endif
        context = lws_create_context(&info);
        port = lws_get_vhost_listen_port(lws_get_vhost_by_name(context, "default"));
        // Started last, since the loop uses the context and address() needs the port.
        thread = std::thread([this] {
            while (!ending)
                lws_service(context, 0);
        });
    }
    ~Echo()
    {
        ending = true;
        // Wakes lws_service, which may be waiting for traffic, so that the loop sees the flag set
        // just before. The context may go only after the join, because the thread works on it.
        lws_cancel_service(context);
        thread.join();
        lws_context_destroy(context);
    }
    std::string address(const std::string& host = "127.0.0.1") const
    {
        return host + ":" + std::to_string(port);
    }
    // Counted on the server's thread and read by the test, hence atomic.
    std::atomic<int> closed = 0;

private:
    static int serve(lws* line, lws_callback_reasons reason, void*, void* data, size_t size)
    {
        Echo* echo = line ? static_cast<Echo*>(lws_context_user(lws_get_context(line))) : nullptr;
        if (reason == LWS_CALLBACK_CLOSED)
            ++echo->closed;
        if (reason == LWS_CALLBACK_RECEIVE) {
            std::string text(static_cast<char*>(data), size);
            // A return of -1 tells the library to close this connection.
            if (text == "close")
                return -1;
            if (text == "long")
                text = std::string(5 << 20, 'x');
            // Only queued here; the writing waits for the callback that says the line can take
            // data.
            echo->replies[line].push_back(text);
            lws_callback_on_writable(line);
        }
        auto& replies = echo->replies[line];
        if (reason == LWS_CALLBACK_SERVER_WRITEABLE && !replies.empty()) {
            // Two frames make the text.
            const bool first = !echo->halfSent[line];
            const std::string& whole = replies.front();
            // The library writes the frame header into the LWS_PRE bytes in front of the text, so
            // they must exist and are not counted in the size.
            std::string part(LWS_PRE, '\0');
            part += first ? whole.substr(0, whole.size() / 2) : whole.substr(whole.size() / 2);
            // The flags mark the first piece as text with more to come and the second as its
            // continuation and end.
            lws_write(line, reinterpret_cast<unsigned char*>(part.data()) + LWS_PRE,
                      part.size() - LWS_PRE,
                      lws_write_protocol(lws_write_ws_flags(LWS_WRITE_TEXT, first, !first)));
            echo->halfSent[line] = first;
            if (!first)
                replies.pop_front();
            // Asks for another turn, for the second half or the next reply; with nothing queued
            // that turn does nothing.
            lws_callback_on_writable(line);
        }
        return 0;
    }

    lws_context* context;
    int port;
    std::atomic<bool> ending = false;
    // This map and the next are used by one thread at a time, the serving one until it is joined,
    // so they need no lock.
    std::map<lws*, std::deque<std::string>> replies;
    std::map<lws*, bool> halfSent;
    std::thread thread;
};

struct Sockets : testing::Test {
    std::vector<std::string> heard;
    Ptr<WebSocket> socket;

    void connect(const std::string& address)
    {
        heard.clear();
        // The callbacks are set only after this returns, which works because news waits for the
        // main thread's work to be run.
        socket = WebSocket::connect(address);
        socket->opened = [this] { heard.push_back("opened"); };
        socket->received = [this](const std::string& text) {
            // A long text is noted by its size, so the reply to "long" appears as "5242880".
            heard.push_back(text.size() < 100 ? text : std::to_string(text.size()));
        };
        socket->failed = [this](WebSocket::Problem) { heard.push_back("failed"); };
        // Lets the last reference of the test go from inside the socket's own callback, which the
        // socket has to survive. Afterwards socket is empty, so a test must not use it once
        // "closed" was heard.
        socket->closed = [this] {
            EXPECT_TRUE(isMainThread());
            heard.push_back("closed");
            socket.reset(); // as the game does
        };
    }
    // Waits until the word is the latest one heard, for about 20 s at most. Since one round may
    // deliver several words, wait only for a word that nothing follows by itself: "failed" would
    // be missed if "closed" came along with it.
    bool hears(const std::string& what)
    {
        for (int i = 0; i < 4000 && (heard.empty() || heard.back() != what); ++i) {
            mainThread().runWaiting();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return !heard.empty() && heard.back() == what;
    }
    void TearDown() override
    {
        socket.reset();
        closeWebSockets();
        setWebSocketStandIn({});
        drainAutoreleased();
    }
};

using Words = std::vector<std::string>;

} // namespace

TEST_F(Sockets, WholeTextsArriveInOrderAndOneCloseEndsThem)
{
    Echo echo;
    connect("ws://" + echo.address() + "/game");
    ASSERT_TRUE(hears("opened"));
    socket->send("a");
    socket->send("long");
    // Its reply has to queue behind 5 MiB sent in two frames, which shows that texts neither
    // overtake nor mix.
    socket->send("b");
    ASSERT_TRUE(hears("b"));
    socket->send("close");
    ASSERT_TRUE(hears("closed"));
    EXPECT_EQ(heard, (Words{"opened", "a", std::to_string(5 << 20), "b", "closed"}));

    // Closed by this side: at once here, and what was sent before still arrives there.
    connect(echo.address());
    ASSERT_TRUE(hears("opened"));
    socket->send("close");
    socket->close();
    // No hears() before this check: close() reports to its own side before it returns.
    EXPECT_EQ(heard, (Words{"opened", "closed"}));
    // The first connection already counted one; the server's thread may need a moment for the
    // second.
    for (int i = 0; i < 1000 && echo.closed < 2; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_EQ(echo.closed, 2);
}

TEST_F(Sockets, NobodyAtTheAddressFailsAndCloses)
{
    // An unused port with and without a scheme, a wrong scheme, and two addresses without a host:
    // all must report in the same way, a failure and then one close.
    for (const char* address :
         {"ws://127.0.0.1:1", "127.0.0.1:1", "http://127.0.0.1:1", "ws://", ""}) {
        connect(address);
        EXPECT_TRUE(hears("closed")) << address;
        EXPECT_EQ(heard, (Words{"failed", "closed"})) << address;
    }
    // A socket that is let go says nothing more.
    connect("ws://127.0.0.1:1");
    socket.reset();
    // The pool may still hold the socket. Once it is drained, the late failure must find nobody to
    // tell.
    drainAutoreleased();
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    mainThread().runWaiting();
    EXPECT_EQ(heard, Words());
}

// A server that takes the connection and lets it fall again.
TEST_F(Sockets, AConnectionThatFellBeforeItStoodIsForgotten)
{
    const int door = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof place;
    ASSERT_EQ(bind(door, reinterpret_cast<sockaddr*>(&place), length), 0);
    ASSERT_EQ(listen(door, 5), 0);
    // No port was asked for, so the system chose one at bind; this reads it back.
    getsockname(door, reinterpret_cast<sockaddr*>(&place), &length);
    enum End { falls, resets, refuses, breaksOff, isLeft, isLeftEarly };
    for (const End end : {falls, resets, refuses, breaksOff, isLeft, isLeftEarly}) {
        connect("ws://127.0.0.1:" + std::to_string(ntohs(place.sin_port)));
        if (end == isLeftEarly)
            socket->close();
        const int line = accept(door, nullptr, nullptr);
        if (end == isLeft) {
            // Gives the client time to connect and start waiting for an answer, so that it leaves
            // in the middle of the handshake.
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            socket->close();
        }
        if (end == resets) {
            // Lingering for zero seconds makes close() send a reset instead of an orderly end.
            const linger now{1, 0};
            setsockopt(line, SOL_SOCKET, SO_LINGER, &now, sizeof now);
        }
        // One end is a proper refusal, one breaks off inside the headers of an upgrade, and the
        // others say nothing.
        const std::string_view answer = end == refuses     ? "HTTP/1.1 403 No\r\n\r\n"
                                        : end == breaksOff ? "HTTP/1.1 101 Yes\r\nUpg"
                                                           : "";
        if (!answer.empty()) {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            send(line, answer.data(), answer.size(), 0);
        }
        close(line);
        EXPECT_TRUE(hears("closed")) << end;
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    close(door);
    closeWebSockets(); // reaches for every connection that it knows
}

TEST_F(Sockets, ASafeConnectionNeedsACertificateThatIsTrustedForThatHost)
{
    TemporaryFolder folder;
    const std::string certificate = folder.path + "host.pem";
    // Signed by itself and valid for the name localhost only, which both halves of the test rely
    // on.
    const std::string command =
        "openssl req -x509 -newkey rsa:2048 -nodes -days 2 -keyout " + certificate + ".key -out " +
        certificate + " -subj /CN=localhost -addext subjectAltName=DNS:localhost 2>/dev/null";
    ASSERT_EQ(std::system(command.c_str()), 0);
    Echo echo(certificate);
    // Nothing vouches for the certificate yet, so even the right host must fail.
    connect("wss://" + echo.address("localhost"));
    ASSERT_TRUE(hears("closed"));
    EXPECT_EQ(heard, (Words{"failed", "closed"}));

    closeWebSockets();
    // OpenSSL looks at this variable when it loads its trusted certificates, so it is set after
    // the old connections are closed and before the next one begins.
    setenv("SSL_CERT_FILE", certificate.c_str(), true);
    connect("wss://" + echo.address("localhost"));
    EXPECT_TRUE(hears("opened"));
    // Same server and now trusted, but the certificate does not name this host.
    connect("wss://" + echo.address("127.0.0.1"));
    EXPECT_TRUE(hears("closed"));
    unsetenv("SSL_CERT_FILE");
}

TEST_F(Sockets, AStandInPlaysTheServer)
{
    std::vector<std::string> arrived;
    // The three functions hear a connection open, a text arrive and the client close, and answer
    // through the far end they are given.
    setWebSocketStandIn({[&](const WebSocketFarEnd& end) {
                             arrived.push_back(end.address);
                             end.open();
                         },
                         [&](const WebSocketFarEnd& end, const std::string& text) {
                             arrived.push_back(text);
                             end.send(text + "!");
                         },
                         [&](const WebSocketFarEnd&) { arrived.push_back("closed"); }});
    connect("anywhere");
    ASSERT_TRUE(hears("opened"));
    socket->send("a");
    EXPECT_TRUE(hears("a!"));
    socket->close();
    // Read right after close(), so the far end must have heard of it before that call returned.
    EXPECT_EQ(arrived, (Words{"anywhere", "a", "closed"}));
}
