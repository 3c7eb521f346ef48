#include "engine/base/MainThread.h"
#include "engine/host/HostCalls.h"
#include "engine/net/Http.h"

#include <arpa/inet.h>
#include <atomic>
#include <gtest/gtest.h>
#include <optional>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {
// Answers a request line with fixed texts, one connection at a time.
class SmallServer {
public:
    // The port is left at 0, so the system picks a free one and getsockname tells which. The
    // thread starts last, when the socket already listens and the url is set.
    SmallServer() : listener(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 8);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        thread = std::thread([this] { serve(); });
    }
    ~SmallServer()
    {
        // On Linux this wakes the thread out of accept with an error, which ends its loop. The
        // socket is closed only after the join, so that the thread can't call accept on a number
        // already given to something else.
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
    }
    std::string url;

private:
    void serve()
    {
        // Closing the peer in the loop's step covers the continue below too.
        for (int peer; (peer = accept(listener, nullptr, nullptr)) >= 0; close(peer)) {
            std::string request;
            char bytes[4096];
            // A request is whole when the blank line has come and, if a length is given, that many
            // bytes after it. The 4 skips the blank line and the 16 skips "Content-Length: ".
            const auto complete = [&] {
                const auto end = request.find("\r\n\r\n");
                const auto length = request.find("Content-Length: ");
                return end != request.npos &&
                       (length == request.npos ||
                        request.size() >= end + 4 + std::stoul(request.substr(length + 16)));
            };
            while (!complete()) {
                const auto count = recv(peer, bytes, sizeof bytes, 0);
                if (count <= 0)
                    break;
                request.append(bytes, static_cast<std::size_t>(count));
            }
            // Both replies have no length and no end. Drip sends one byte every 20 ms, flood sends
            // a megabyte at a time without a pause, and only the client's leaving stops them.
            if (request.starts_with("GET /drip") || request.starts_with("GET /flood")) {
                const std::string head = "HTTP/1.1 200 OK\r\n\r\n";
                const std::string piece(request.starts_with("GET /drip") ? 1 : 1 << 20, 'x');
                const auto wait = std::chrono::milliseconds(piece.size() == 1 ? 20 : 0);
                // Without MSG_NOSIGNAL, sending to a client that has left would end the whole test
                // program.
                for (bool open = send(peer, head.data(), head.size(), MSG_NOSIGNAL) > 0; open;
                     open = send(peer, piece.data(), piece.size(), MSG_NOSIGNAL) > 0)
                    std::this_thread::sleep_for(wait);
                continue;
            }
            // The head may carry more header lines after the status, as /moved does with its
            // Location.
            std::string head = "200 OK", body = request;
            if (request.starts_with("GET /moved"))
                head = "302 Found\r\nLocation: /target";
            if (request.starts_with("GET /none"))
                head = "404 Not Found";
            // Promises far more than it sends, so the connection closes in the middle of the body.
            if (request.starts_with("GET /cut"))
                head += "\r\nContent-Length: 99999999";
            else
                head += "\r\nContent-Length: " + std::to_string(body.size());
            const std::string reply = "HTTP/1.1 " + head + "\r\nConnection: close\r\n\r\n" + body;
            send(peer, reply.data(), reply.size(), MSG_NOSIGNAL);
        }
    }
    int listener;
    std::thread thread;
};

// The count stands beside the reply because a second answer would otherwise just replace the first
// unseen.
struct Asked {
    std::optional<HttpReply> reply;
    int times = 0;
};

HttpRequest* ask(Asked& asked, HttpRequest::Method method, const std::string& url,
                 const std::string& body = "")
{
    HttpRequest* request = HttpRequest::create(method, url, body, "test");
    // The callback refers to asked, which must outlive the request unless the callback is cleared
    // first.
    request->completed = [&asked](const HttpReply& reply) {
        EXPECT_TRUE(isMainThread());
        asked.reply = reply;
        ++asked.times;
    };
    return request;
}

// Turns the queue every 5 ms, up to 1000 times, so a missing reply fails after about five seconds
// and doesn't hang. ASSERT_TRUE needs a function that returns void.
template <class Done> void turnUntil(Done done)
{
    for (int i = 0; i < 1000 && !done(); ++i) {
        mainThread().runWaiting();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ASSERT_TRUE(done());
}

struct HttpTest : testing::Test {
    // Taken before the test creates anything. At the end the count must be the same, so a request
    // that is never released fails the test. Waiting jobs and the autorelease pool are emptied
    // first, since they may still hold some.
    long before = Ref::liveCount();
    void TearDown() override
    {
        setHttpStandIn({});
        closeHttp();
        mainThread().discardWaiting();
        drainAutoreleased();
        EXPECT_EQ(Ref::liveCount(), before);
    }
};
constexpr auto get = HttpRequest::Method::get, post = HttpRequest::Method::post;
} // namespace

TEST_F(HttpTest, AsksARealServer)
{
    SmallServer server;
    Asked form, moved, none, cut;
    sendHttp(ask(form, post, server.url + "/a?s=b", "osType=1&localNetCodeVersion=101"));
    sendHttp(ask(moved, get, server.url + "/moved"));
    sendHttpNow(ask(none, get, server.url + "/none"));
    sendHttpNow(ask(cut, get, server.url + "/cut"));
    // The pool lets go of the requests while they are under way, so sending has to keep them
    // alive.
    drainAutoreleased();
    turnUntil([&] { return form.reply && moved.reply && none.reply && cut.reply; });

    EXPECT_TRUE(form.reply->success);
    EXPECT_EQ(form.reply->code, 200);
    EXPECT_TRUE(form.reply->body.starts_with("POST /a?s=b "));
    EXPECT_TRUE(form.reply->body.ends_with("\r\n\r\nosType=1&localNetCodeVersion=101"));
    EXPECT_NE(form.reply->body.find("application/x-www-form-urlencoded"), std::string::npos);
    // The echo shows a second request for /target, so the redirect was followed and its own reply
    // never reached the caller.
    EXPECT_TRUE(moved.reply->body.starts_with("GET /target "));
    // A 404 is a complete reply, so its code is given, but it isn't a success. The broken one
    // below has no code at all.
    EXPECT_FALSE(none.reply->success);
    EXPECT_EQ(none.reply->code, 404);
    EXPECT_FALSE(cut.reply->success) << "a reply that breaks off is no reply";
    EXPECT_EQ(cut.reply->code, 0);
}

TEST_F(HttpTest, NoServerHoldsARequestForEver)
{
    SmallServer server;
    Asked drip, flood, cancelled, next;
    HttpRequest* slow = ask(drip, get, server.url + "/drip");
    // Bytes keep coming every 20 ms, so the 0.3 seconds must limit the whole request and not just
    // the silence between bytes.
    slow->seconds = 0.3f;
    sendHttp(slow);
    sendHttp(ask(flood, get, server.url + "/flood"));
    turnUntil([&] { return drip.reply && flood.reply; });
    EXPECT_FALSE(drip.reply->success);
    EXPECT_FALSE(flood.reply->success);
    // What had come in by then is thrown away.
    EXPECT_EQ(flood.reply->body, "");

    HttpRequest* unwanted = ask(cancelled, get, server.url + "/drip");
    sendHttp(unwanted);
    sendHttp(ask(next, get, server.url + "/next"));
    // Gives the drip time to begin, so that the cancel hits a request under way.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    cancelHttp(unwanted);
    drainAutoreleased();
    // The server serves one connection at a time. While it drips, next can be answered only after
    // the cancel has really closed that connection.
    turnUntil([&] { return next.reply.has_value(); });
    EXPECT_TRUE(next.reply->success);
    EXPECT_EQ(cancelled.times, 0);
}

TEST_F(HttpTest, FailsAtOnceWithoutAServer)
{
    // No address, no host name, a port where nothing should listen, and a scheme other than HTTP.
    for (const char* url :
         {"", "http:///badminton/public/", "http://127.0.0.1:1/", "file:///etc/passwd"}) {
        SCOPED_TRACE(url);
        Asked asked;
        sendHttp(ask(asked, get, url));
        // Even a failure known at once goes through the queue, so a caller never gets its answer
        // inside sendHttp.
        EXPECT_FALSE(asked.reply) << "never before sending returns";
        turnUntil([&] { return asked.times > 0; });
        EXPECT_FALSE(asked.reply->success);
        EXPECT_EQ(asked.reply->code, 0);
        EXPECT_NE(asked.reply->error, "");
    }
}

TEST_F(HttpTest, AStandInAnswersOnceAndLate)
{
    HttpAnswer answer;
    std::string seen;
    // The answer is kept and not called, which lets the test choose the moment of the reply.
    setHttpStandIn([&](const HttpRequest& request, HttpAnswer given) {
        seen = request.url + " " + request.tag;
        answer = std::move(given);
    });
    Asked first, second;
    sendHttp(ask(first, post, "http://game/"));
    EXPECT_EQ(seen, "http://game/ test");
    StandInHost::fire([&] {
        // Both answers are given before the queue turns, and only the first counts: one call, with
        // "hello".
        answer({true, 200, "hello", ""});
        answer({true, 200, "again", ""});
    });
    mainThread().runWaiting();
    EXPECT_EQ(first.times, 1);
    EXPECT_EQ(first.reply->body, "hello");

    // Its owner loses interest while the reply is on its way.
    HttpRequest* request = ask(second, get, "http://game/");
    sendHttp(request);
    // Clearing the callback is how an owner withdraws after sending. The late answer must then
    // find nothing to call.
    request->completed = {};
    drainAutoreleased();
    answer({true, 200, "late", ""});
    mainThread().runWaiting();
    EXPECT_EQ(second.times, 0);
}

TEST(Host, AMissingMethodGivesNothing)
{
    StandInHost host;
    // This answer is given without a signature, so it serves calls with different ones. Asked for
    // an int, its text doesn't fit and the result is 0.
    host.answer("getPrice", [](const HostArguments& arguments) -> HostValue {
        return "$" + std::get<std::string>(arguments.at(0));
    });
    host.answer("showInterstitial", true, "(ZILjava/lang/String;)V");
    EXPECT_EQ(host.callText("getPrice", "(Ljava/lang/String;)Ljava/lang/String;", {"12"}), "$12");
    EXPECT_EQ(host.callInt("getPrice", "(Ljava/lang/String;)I", {"12"}), 0) << "not of that type";
    // Nothing was set for this method or the next, so the results are false and an empty text.
    EXPECT_FALSE(host.callBool("getSwitchCn", "(Ljava/lang/String;)Z", {"share"}));
    EXPECT_EQ(host.callText("getAndroidId", "()Ljava/lang/String;"), "");
    // Calls are recorded with their arguments even when there is no answer for them.
    ASSERT_EQ(host.calls("getSwitchCn").size(), 1u);
    EXPECT_EQ(std::get<std::string>(host.calls("getSwitchCn")[0].arguments[0]), "share");
    // Two for getPrice and one each for the two unknown methods.
    EXPECT_EQ(host.calls().size(), 4u);
}
