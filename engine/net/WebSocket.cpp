#include "engine/net/WebSocket.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/net/OnTheWay.h"

#include <deque>
#include <libwebsockets.h>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr int secondsToConnect = 10;
// A reply may hold a whole database.
constexpr std::size_t longestText = 64 << 20;

// Main thread only. Not counted: a socket takes itself out when it goes.
std::map<int, WebSocket*>& sockets()
{
    static auto* all = new std::map<int, WebSocket*>();
    return *all;
}
WebSocketStandIn standIn;

// Something that happened to a connection.
template <class Event> void tell(int id, Event event)
{
    // The lookup happens when this runs, not when it is posted, as the socket may have closed or
    // gone in between. `alive` then holds it while its functions run.
    runOnMainThread([id, event = std::move(event)] {
        const auto found = sockets().find(id);
        if (found == sockets().end())
            return;
        const Ptr<WebSocket> alive(found->second);
        event(*alive);
    });
}

// A copy runs, as the function may replace or release what it belongs to.
template <class... Wanted, class... Given>
void run(std::function<void(Wanted...)> function, const Given&... given)
{
    if (function)
        function(given...);
}

struct Address {
    std::string host, path;
    int port;
    bool safe;

    static std::optional<Address> read(const std::string& text)
    {
        std::string whole = text.find("://") == text.npos ? "ws://" + text : text;
        const char *scheme = nullptr, *host = nullptr, *path = nullptr;
        int port = 0;
        // This cuts `whole` up in place and the pointers lead into it, hence the copies in the
        // result.
        if (lws_parse_uri(whole.data(), &scheme, &host, &port, &path) || !*host)
            return {};
        const bool safe = std::string(scheme) == "wss";
        if (!safe && std::string(scheme) != "ws")
            return {};
        return Address{host, std::string("/") + path, port, safe};
    }
};

// Runs all connections on one thread.
class Network {
public:
    Network()
    {
        lws_set_log_level(LLL_ERR, [](int, const char* line) { log("%s", line); });
        static const lws_protocols protocols[] = {{"text", callback, 0, 1 << 16, 0, nullptr, 0},
                                                  {nullptr, nullptr, 0, 0, 0, nullptr, 0}};
        lws_context_creation_info info{};
        info.port = CONTEXT_PORT_NO_LISTEN;
        info.protocols = protocols;
        info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
        info.timeout_secs = info.connect_timeout_secs = secondsToConnect;
        info.user = this;
        context = lws_create_context(&info);
        thread = std::thread([this] { run(); });
    }
    ~Network()
    {
        // Posted behind all earlier work, so texts already sent join their queues first. The
        // timeout cuts off a connection that has not closed after a second; without it `run` could
        // wait for a silent server.
        post([this] {
            ending = true;
            for (auto& [id, connection] : connections) {
                end(connection);
                lws_set_timeout(connection.line, PENDING_TIMEOUT_USER_OK, 1);
            }
        });
        thread.join();
        lws_context_destroy(context);
    }

    void connect(int id, const std::string& address)
    {
        // Counted down when the connection stands, or else by `failConnecting`.
        ++onTheWay;
        post([this, id, address] { startConnecting(id, address); });
    }
    void send(int id, const std::string& text)
    {
        ++onTheWay;
        post([this, id, text] {
            if (Connection* connection = find(id)) {
                connection->waiting.push_back(std::string(LWS_PRE, '\0') + text);
                lws_callback_on_writable(connection->line);
            } else {
                --onTheWay;
            }
        });
    }
    void close(int id)
    {
        post([this, id] {
            if (Connection* connection = find(id))
                end(*connection);
        });
    }

private:
    struct Connection {
        int id;
        lws* line = nullptr;
        bool open = false, ending = false;
        double start = monotonicSeconds();
        std::deque<std::string> waiting; // each with room for its frame's head
        std::string received;
    };

    // The way into the network thread. `lws_cancel_service` may be called from other threads, and
    // it ends the wait in `run` so that the new work is seen.
    void post(std::function<void()> work)
    {
        {
            std::lock_guard lock(mutex);
            posted.push_back(std::move(work));
        }
        lws_cancel_service(context);
    }

    void run()
    {
        while (!ending || !connections.empty()) {
            std::vector<std::function<void()>> now;
            {
                std::lock_guard lock(mutex);
                // Taken out under the lock but run without it, so that other threads can post
                // meanwhile.
                now.swap(posted);
            }
            for (const auto& work : now)
                work();
            // Tested again, as the work above may have set `ending` with no connection left, and
            // then no event would end the wait.
            if (!ending || !connections.empty())
                lws_service(context, 0);
        }
    }

    Connection* find(int id)
    {
        const auto found = connections.find(id);
        return found == connections.end() ? nullptr : &found->second;
    }

    void startConnecting(int id, const std::string& text)
    {
        const auto address = Address::read(text);
        if (!address) {
            failConnecting(id, WebSocket::Problem::noConnection);
            return;
        }
        // A map keeps its elements in place, so the pointer given below as user data stays valid
        // until the entry is erased.
        Connection& connection = connections[id];
        connection.id = id;
        const std::string host = address->host + ":" + std::to_string(address->port);
        lws_client_connect_info info{};
        info.context = context;
        info.address = address->host.c_str();
        info.port = address->port;
        info.path = address->path.c_str();
        info.host = host.c_str();
        info.ssl_connection = address->safe ? LCCSCF_USE_SSL : 0;
        info.opaque_user_data = &connection;
        lws* line = lws_client_connect_via_info(&info);
        // It may have failed, and told so, inside that call.
        if (Connection* still = find(id); still && line) {
            still->line = line;
        } else if (still) {
            // No line, and no callback has told of it: the failure has to be told here.
            connections.erase(id);
            failConnecting(id, WebSocket::Problem::noConnection);
        }
    }

    static void failConnecting(int id, WebSocket::Problem problem)
    {
        WebSocketFarEnd{id}.fail(problem);
        --onTheWay;
    }

    // Once nothing waits to be sent.
    static void end(Connection& connection)
    {
        // An open line gets a turn to write, and `sendNext` closes it once its queue is empty. One
        // that is still connecting has nothing to send, as `WebSocket::send` needs an open socket,
        // so it is ended without waiting.
        if (connection.ending)
            return;
        connection.ending = true;
        if (connection.open)
            lws_callback_on_writable(connection.line);
        else
            lws_set_timeout(connection.line, PENDING_TIMEOUT_USER_OK, LWS_TO_KILL_ASYNC);
    }

    static int callback(lws* line, lws_callback_reasons reason, void*, void* data, size_t size)
    {
        auto* connection =
            static_cast<Connection*>(line ? lws_get_opaque_user_data(line) : nullptr);
        // `forget` clears the user data, so what libwebsockets still reports about a line after
        // that stops here, and a failure is not told twice.
        if (!connection)
            return 0;
        // A copy, as `forget` destroys the connection.
        const int id = connection->id;
        switch (reason) {
        case LWS_CALLBACK_CLIENT_ESTABLISHED:
            connection->open = true;
            connection->line = line;
            WebSocketFarEnd{id}.open();
            --onTheWay;
            return 0;
        case LWS_CALLBACK_CLIENT_RECEIVE:
            return receive(*connection, static_cast<const char*>(data), size);
        case LWS_CALLBACK_CLIENT_WRITEABLE:
            return sendNext(*connection);
        case LWS_CALLBACK_CLIENT_CONNECTION_ERROR: {
            // The clock tells a timeout from other failures: with a start at 100.0, an error at
            // 110.2 is `timeOut` and one at 101.0 is `noConnection`.
            const bool late = monotonicSeconds() >= connection->start + secondsToConnect;
            log("No connection to the server: %.*s", int(size), data ? (const char*)data : "");
            forget(line, id);
            failConnecting(id,
                           late ? WebSocket::Problem::timeOut : WebSocket::Problem::noConnection);
            return 0;
        }
        case LWS_CALLBACK_CLIENT_CLOSED: {
            // Read before `forget` destroys the connection. A close that the game began subtracts
            // 0 below.
            const bool byServer = !connection->ending;
            forget(line, id);
            WebSocketFarEnd{id}.close();
            onTheWay -= byServer;
            return 0;
        }
        // Some connections that fall before they stand go without any other word, and their line is
        // freed now.
        case LWS_CALLBACK_WSI_DESTROY:
            forget(line, id);
            failConnecting(id, WebSocket::Problem::noConnection);
            return 0;
        default:
            return 0;
        }
    }

    // The user data goes together with the entry; left in place, it would point to freed memory in
    // the next callback.
    static void forget(lws* line, int id)
    {
        lws_set_opaque_user_data(line, nullptr);
        static_cast<Network*>(lws_context_user(lws_get_context(line)))->connections.erase(id);
    }

    // A text may come in several pieces, which gather in `received` until the final one. More than
    // 64 << 20 = 67108864 bytes end the connection, as -1 tells libwebsockets to close it.
    static int receive(Connection& connection, const char* bytes, std::size_t size)
    {
        connection.received.append(bytes, size);
        if (connection.received.size() > longestText)
            return -1;
        if (!lws_is_final_fragment(connection.line))
            return 0;
        WebSocketFarEnd{connection.id}.send(std::exchange(connection.received, {}));
        --onTheWay;
        return 0;
    }

    // Writes one text for each turn that libwebsockets grants, and asks for another while there is
    // more to do. With two texts waiting and `ending` set, two turns send them, and the third
    // finds the queue empty and closes.
    static int sendNext(Connection& connection)
    {
        if (connection.waiting.empty()) {
            if (connection.ending)
                lws_close_reason(connection.line, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
            return connection.ending ? -1 : 0;
        }
        std::string text = std::move(connection.waiting.front());
        connection.waiting.pop_front();
        auto* bytes = reinterpret_cast<unsigned char*>(text.data()) + LWS_PRE;
        if (lws_write(connection.line, bytes, text.size() - LWS_PRE, LWS_WRITE_TEXT) < 0)
            return -1;
        if (!connection.waiting.empty() || connection.ending)
            lws_callback_on_writable(connection.line);
        return 0;
    }

    lws_context* context = nullptr;
    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    // The network thread's own.
    std::map<int, Connection> connections;
    bool ending = false;
    std::thread thread;
};

std::unique_ptr<Network>& network()
{
    static std::unique_ptr<Network> network;
    return network;
}

} // namespace

bool WebSocket::init(const std::string& address)
{
    static int lastId = 0;
    id = ++lastId;
    sockets()[id] = this;
    standsIn = bool(standIn.connecting);
    if (standsIn) {
        run(standIn.connecting, WebSocketFarEnd{id, address});
        return true;
    }
    if (!network())
        network() = std::make_unique<Network>();
    network()->connect(id, address);
    return true;
}

WebSocket::~WebSocket()
{
    // Not `close`, as `closed` must stay silent when nobody holds the socket.
    leave();
}

void WebSocket::send(const std::string& text)
{
    if (state != State::open)
        return;
    if (standsIn)
        run(standIn.received, WebSocketFarEnd{id}, text);
    else if (network())
        network()->send(id, text);
}

void WebSocket::close()
{
    if (state == State::closed)
        return;
    // `closed` may release the last hold on the socket. `leave` has set the state by then, so a
    // `close` from inside `closed` returns at once and the function does not run twice.
    const Ptr<WebSocket> alive(this);
    leave();
    run(closed);
}

void WebSocket::leave()
{
    if (state == State::closed)
        return;
    state = State::closed;
    // From here on, events that the network has already posted find nobody.
    sockets().erase(id);
    if (standsIn)
        run(standIn.closed, WebSocketFarEnd{id});
    else if (network())
        network()->close(id);
}

void WebSocketFarEnd::open() const
{
    tell(id, [](WebSocket& socket) {
        socket.state = WebSocket::State::open;
        run(socket.opened);
    });
}

void WebSocketFarEnd::send(const std::string& text) const
{
    tell(id, [text](WebSocket& socket) { run(socket.received, text); });
}

void WebSocketFarEnd::fail(WebSocket::Problem problem) const
{
    tell(id, [problem](WebSocket& socket) {
        // `failed` may close the socket itself; the `close` after it then does nothing.
        run(socket.failed, problem);
        socket.close();
    });
}

void WebSocketFarEnd::close() const
{
    tell(id, [](WebSocket& socket) { socket.close(); });
}

void setWebSocketStandIn(WebSocketStandIn newStandIn)
{
    standIn = std::move(newStandIn);
}

void closeWebSockets()
{
    // Waits for the network thread to end. Sockets that remain find no network and send nothing,
    // while a later `connect` makes a new one.
    network().reset();
}

} // namespace engine
