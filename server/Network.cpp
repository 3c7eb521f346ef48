#include "server/Network.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/OnTheWay.h"

#include <algorithm>
#include <climits>
#include <libwebsockets.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <utility>
#include <uv.h>

namespace server {

using engine::onTheWay;

namespace {

constexpr std::size_t longestText = 64 << 10;
// An old save has some tables of at most a thousand rows.
constexpr std::size_t longestUpload = 2 << 20;
constexpr std::size_t longestBody = 64 << 10;
// So long nothing may arrive before a stopping server is done.
constexpr int quietMilliseconds = 20;
constexpr int filesForAccounts = 32;

void report(int, const char* line)
{
    std::string text = line;
    while (!text.empty() && text.back() == '\n')
        text.pop_back();
    engine::log("server: %s", text.c_str());
}

std::string header(lws* socket, lws_token_indexes token)
{
    std::string text(lws_hdr_total_length(socket, token) + 1, '\0');
    text.resize(std::max(lws_hdr_copy(socket, text.data(), int(text.size()), token), 0));
    return text;
}

std::string serviceOf(lws* socket)
{
    char part[256];
    for (int i = 0;
         lws_hdr_copy_fragment(socket, part, sizeof part, WSI_TOKEN_HTTP_URI_ARGS, i) > 0; ++i)
        if (std::string_view(part).starts_with("s="))
            return part + 2;
    return "";
}

} // namespace

void Line::send(const std::string& text, Frame frame)
{
    if (closing)
        return;
    waiting.emplace_back(text, frame);
    ++onTheWay;
    lws_callback_on_writable(socket);
}

void Line::close()
{
    if (closing)
        return;
    closing = true;
    ++onTheWay;
    lws_callback_on_writable(socket);
}

// False when the text gets too long.
bool Line::takes(std::string_view part, const std::function<bool(Line&, std::string_view)>& ask)
{
    arriving += part;
    if (arriving.size() > longestText && !mayBeLong)
        mayBeLong = ask(*this, arriving);
    return arriving.size() <= (mayBeLong ? longestUpload : longestText);
}

// False when the socket must be closed.
bool Line::write()
{
    if (!waiting.empty()) {
        const auto [text, frame] = std::move(waiting.front());
        waiting.pop_front();
        if (!writeFrame(text, frame))
            return false;
    }
    if (!waiting.empty())
        lws_callback_on_writable(socket);
    return !waiting.empty() || !closing;
}

bool Line::writeFrame(const std::string& text, Frame frame)
{
    if (frame == half) {
        // The length says more than will come.
        std::string bytes = {char(0x81), 127, 0, 0, 0, 0, 0, 1, 0, 0};
        bytes += text.substr(0, text.size() / 2);
        const int descriptor = lws_get_socket_fd(socket);
        ++onTheWay; // the end of the connection
        if (::send(descriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL) > 0)
            shutdown(descriptor, SHUT_RDWR);
        return false;
    }
    std::string bytes(LWS_PRE, '\0');
    bytes += text;
    return lws_write(socket, reinterpret_cast<unsigned char*>(bytes.data()) + LWS_PRE, text.size(),
                     frame == binary ? LWS_WRITE_BINARY : LWS_WRITE_TEXT) >= int(text.size());
}

struct Network::Callbacks {
    static bool isTraffic(lws_callback_reasons reason)
    {
        constexpr lws_callback_reasons traffic[] = {
            LWS_CALLBACK_ESTABLISHED,   LWS_CALLBACK_RECEIVE,   LWS_CALLBACK_SERVER_WRITEABLE,
            LWS_CALLBACK_HTTP,          LWS_CALLBACK_HTTP_BODY, LWS_CALLBACK_HTTP_BODY_COMPLETION,
            LWS_CALLBACK_HTTP_WRITEABLE};
        return std::ranges::find(traffic, reason) != std::end(traffic);
    }

    // Non-zero closes the socket.
    static int call(lws* socket, lws_callback_reasons reason, void*, void* in, std::size_t length)
    {
        auto* network = static_cast<Network*>(lws_context_user(lws_get_context(socket)));
        const char* bytes = static_cast<const char*>(in);
        if (isTraffic(reason))
            network->lastTraffic = engine::monotonicSeconds();
        switch (reason) {
        case LWS_CALLBACK_ESTABLISHED:
            network->lines[socket] = std::make_unique<Line>(socket);
            return 0;
        case LWS_CALLBACK_RECEIVE:
            return receive(*network, *network->lines.at(socket), {bytes, length});
        case LWS_CALLBACK_SERVER_WRITEABLE:
            return network->lines.at(socket)->write() ? 0 : -1;
        case LWS_CALLBACK_CLOSED:
            if (const auto line = network->lines.find(socket); line != network->lines.end()) {
                network->listener.closed(*line->second);
                network->lines.erase(line);
            }
            return 0;

        case LWS_CALLBACK_FILTER_NETWORK_CONNECTION:
            // What came in is the new socket's number.
            return engine::secondsSince1970() < network->refuseUntil ||
                           network->isFull(int(reinterpret_cast<std::intptr_t>(in)))
                       ? -1
                       : 0;
        case LWS_CALLBACK_HTTP:
            return network->beginVisit(socket, {bytes, length}) ? 0 : -1;
        case LWS_CALLBACK_HTTP_BODY: {
            std::string& body = network->visits[socket].question.body;
            body.append(bytes, length);
            return body.size() <= longestBody ? 0 : -1;
        }
        case LWS_CALLBACK_HTTP_BODY_COMPLETION:
            lws_callback_on_writable(socket);
            return 0;
        case LWS_CALLBACK_HTTP_WRITEABLE:
            return network->continueVisit(socket) ? 0 : -1;
        case LWS_CALLBACK_CLOSED_HTTP:
            network->visits.erase(socket);
            return 0;

        case LWS_CALLBACK_EVENT_WAIT_CANCELLED:
            network->runPosted();
            return 0;
        default:
            return 0;
        }
    }

    static int receive(Network& network, Line& line, std::string_view part)
    {
        if (line.closing)
            return 0;
        if (!line.takes(part, network.listener.mayBeLong)) {
            lws_close_reason(line.socket, LWS_CLOSE_STATUS_MESSAGE_TOO_LARGE, nullptr, 0);
            return -1;
        }
        if (!lws_is_final_fragment(line.socket) || lws_remaining_packet_payload(line.socket) > 0)
            return 0;
        line.mayBeLong = false;
        network.listener.received(line, std::exchange(line.arriving, ""));
        ++network.received;
        return 0;
    }
};

Network::Network(int port, bool everybody, Listener listener)
    : listener(std::move(listener)), loop(std::make_unique<uv_loop_t>())
{
    static const lws_protocols protocols[] = {{"game", Callbacks::call, 0, 65536, 0, nullptr, 0},
                                              {nullptr, nullptr, 0, 0, 0, nullptr, 0}};
    // A phone that sleeps keeps its connection.
    static const lws_retry_bo_t patience = {nullptr, 0, 0, 36'000, 0xffff, 0};

    lws_set_log_level(LLL_ERR, report);
    lws_context_creation_info info{};
    info.port = port;
    info.iface = everybody ? nullptr : "127.0.0.1";
    info.protocols = protocols;
    info.retry_and_idle_policy = &patience;
    // By itself it would look at each socket each time.
    uv_loop_init(loop.get());
    void* loops[] = {loop.get()};
    info.foreign_loops = loops;
    info.options = LWS_SERVER_OPTION_EXPLICIT_VHOSTS | LWS_SERVER_OPTION_DISABLE_IPV6 |
                   LWS_SERVER_OPTION_LIBUV;
    info.user = this;
    info.gid = gid_t(-1);
    info.uid = uid_t(-1);
    context = lws_create_context(&info);
    lws_vhost* host = context ? lws_create_vhost(context, &info) : nullptr;
    if (!host) {
        engine::log("server: port %d can't be had", port);
        return;
    }
    ownPort = lws_get_vhost_listen_port(host);
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    highestSocket = int(std::min<rlim_t>(files.rlim_cur, INT_MAX)) - filesForAccounts;
    thread = std::thread([this] { serve(); });
}

Network::~Network()
{
    if (thread.joinable()) {
        post([this] { stopping = true; });
        thread.join();
    }
    if (context) {
        // The loop closes the sockets, and then the rest can go.
        lws_context_destroy(context);
        uv_run(loop.get(), UV_RUN_DEFAULT);
        lws_context_destroy(context);
    }
    uv_loop_close(loop.get());
}

bool Network::isFull(int socket)
{
    if (socket <= highestSocket)
        return false;
    if (!std::exchange(saidFull, true))
        engine::log("server: full with %d connections; more need a higher limit of open files",
                    int(lines.size()));
    return true;
}

void Network::post(std::function<void()> work)
{
    {
        std::lock_guard lock(mutex);
        posted.push_back(std::move(work));
    }
    lws_cancel_service(context);
}

void Network::runPosted()
{
    std::vector<std::function<void()>> now;
    {
        std::lock_guard lock(mutex);
        now.swap(posted);
    }
    for (auto& work : now)
        work();
}

void Network::later(double seconds, std::function<void()> work)
{
    appointments.push_back({engine::secondsSince1970() + seconds, std::move(work)});
}

void Network::keepAppointments()
{
    const double now = engine::secondsSince1970();
    const auto due = std::stable_partition(
        appointments.begin(), appointments.end(),
        [now](const Appointment& appointment) { return appointment.time > now; });
    const std::vector<Appointment> mine(std::make_move_iterator(due),
                                        std::make_move_iterator(appointments.end()));
    appointments.erase(due, appointments.end());
    for (const Appointment& appointment : mine)
        appointment.work();
}

void Network::serve()
{
    uv_timer_t alarm;
    uv_timer_init(loop.get(), &alarm);
    // For what comes next, at most this long; 0 for ever.
    const auto wait = [&](std::uint64_t milliseconds) {
        uv_timer_stop(&alarm);
        // Again and again, as the loop may see to the first one before it waits.
        if (milliseconds)
            uv_timer_start(
                &alarm, [](uv_timer_t*) {}, milliseconds, milliseconds);
        uv_run(loop.get(), UV_RUN_ONCE);
        keepAppointments();
        listener.paused();
        // The answers are on the way by now.
        onTheWay -= std::exchange(received, 0);
    };
    while (!stopping)
        // The game's clock may run at any speed.
        wait(appointments.empty() ? 0 : 1);
    lastTraffic = engine::monotonicSeconds();
    while (engine::monotonicSeconds() < lastTraffic + quietMilliseconds / 1e3)
        wait(quietMilliseconds);

    uv_close(reinterpret_cast<uv_handle_t*>(&alarm), nullptr);
    uv_run(loop.get(), UV_RUN_NOWAIT);
}

bool Network::beginVisit(lws* socket, const std::string& path)
{
    Visit visit;
    visit.question = {path, serviceOf(socket), header(socket, WSI_TOKEN_HOST), ""};
    visits[socket] = std::move(visit);
    // A posted body comes first.
    if (lws_hdr_total_length(socket, WSI_TOKEN_POST_URI) == 0)
        lws_callback_on_writable(socket);
    return true;
}

bool Network::continueVisit(lws* socket)
{
    const auto found = visits.find(socket);
    if (found == visits.end())
        return true;
    Visit& visit = found->second;
    HttpAnswer& answer = visit.answer;
    if (visit.state == Visit::waiting)
        return true;
    if (visit.state == Visit::asking) {
        answer = listener.asked(visit.question);
        visit.state = answer.delay == 0 ? Visit::answering : Visit::waiting;
        if (answer.delay != 0)
            --onTheWay;
        if (answer.delay > 0)
            later(answer.delay, [this, socket] {
                const auto visit = visits.find(socket);
                if (visit == visits.end() || visit->second.state != Visit::waiting)
                    return;
                visit->second.state = Visit::answering;
                ++onTheWay;
                lws_callback_on_writable(socket);
            });
        if (answer.delay != 0)
            return true;
    }
    if (visit.state == Visit::answering) {
        unsigned char buffer[LWS_PRE + 1024];
        unsigned char *start = buffer + LWS_PRE, *at = start, *end = buffer + sizeof buffer - 1;
        if (lws_add_http_common_headers(socket, answer.status, answer.type.c_str(),
                                        answer.body.size(), &at, end) ||
            lws_finalize_write_http_header(socket, start, &at, end))
            return false;
        visit.state = Visit::sendingBody;
        lws_callback_on_writable(socket);
        return true;
    }
    std::string body(LWS_PRE, '\0');
    body += answer.body;
    const int length = int(answer.body.size());
    visits.erase(found);
    if (lws_write(socket, reinterpret_cast<unsigned char*>(body.data()) + LWS_PRE, length,
                  LWS_WRITE_HTTP_FINAL) < length)
        return false;
    return lws_http_transaction_completed(socket) == 0;
}

} // namespace server
