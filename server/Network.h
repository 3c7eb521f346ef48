#pragma once

#include <deque>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

struct lws;
struct lws_context;
struct uv_loop_s;

namespace server {

struct HttpQuestion {
    std::string path;
    // The value of "s" in the address, which names the service.
    std::string service;
    // As the client calls this server.
    std::string host;
    std::string body;
};

struct HttpAnswer {
    int status = 200;
    std::string type = "application/json";
    std::string body = "{}";
    // Seconds of engine::secondsSince1970(); below 0: it never comes.
    double delay = 0;
};

// A client's socket.
class Line {
public:
    // `half` of a frame leaves, and the connection breaks.
    enum Frame { whole, binary, half };

    explicit Line(lws* socket) : socket(socket) {}
    void send(const std::string& text, Frame frame = whole);
    // After what was sent so far has left.
    void close();

private:
    friend class Network;
    bool takes(std::string_view part,
               const std::function<bool(Line&, std::string_view)>& mayBeLong);
    bool write();
    bool writeFrame(const std::string& text, Frame frame);

    lws* const socket;
    std::deque<std::pair<std::string, Frame>> waiting;
    std::string arriving;
    bool closing = false, mayBeLong = false;
};

// HTTP and WebSocket on one port. Everything runs on one thread of its own, on which it
// calls its listener. Of thousands of clients, only those cost time that send something.
class Network {
public:
    struct Listener {
        std::function<void(Line& line, const std::string& text)> received;
        // Asked once for a text that is longer than others; `begin` is what of it has come.
        std::function<bool(Line& line, std::string_view begin)> mayBeLong;
        std::function<void(Line& line)> closed;
        std::function<HttpAnswer(const HttpQuestion& question)> asked;
        // All that had arrived at the same time was received.
        std::function<void()> paused;
    };
    // Port 0 lets the system choose. Only this machine is served unless `everybody`.
    Network(int port, bool everybody, Listener listener);
    // What has arrived is still answered.
    ~Network();
    Network(const Network&) = delete;
    Network& operator=(const Network&) = delete;

    // 0 when the port could not be had.
    int port() const { return ownPort; }

    // Runs work on the network's thread, and waits for it.
    template <class Work> auto run(Work work) -> decltype(work())
    {
        std::packaged_task<decltype(work())()> task(std::move(work));
        auto result = task.get_future();
        post([&task] { task(); });
        return result.get();
    }

    // The rest only on the network's thread.

    // After these seconds of engine::secondsSince1970().
    void later(double seconds, std::function<void()> work);
    // Until then nobody gets in.
    double refuseUntil = 0;

private:
    struct Callbacks;
    struct Visit {
        HttpQuestion question;
        HttpAnswer answer;
        enum { asking, waiting, answering, sendingBody } state = asking;
    };
    struct Appointment {
        double time;
        std::function<void()> work;
    };

    void post(std::function<void()> work);
    void serve();
    bool isFull(int socket);
    void runPosted();
    void keepAppointments();
    bool beginVisit(lws* socket, const std::string& path);
    bool continueVisit(lws* socket);

    const Listener listener;
    const std::unique_ptr<uv_loop_s> loop;
    lws_context* context = nullptr;
    int ownPort = 0;
    // A socket with a higher number would leave too few files for the accounts.
    int highestSocket = 0;
    bool saidFull = false;
    std::map<lws*, std::unique_ptr<Line>> lines;
    std::map<lws*, Visit> visits;
    std::vector<Appointment> appointments;

    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    bool stopping = false;  // the thread's own
    int received = 0;       // since the listener last heard of a pause
    double lastTraffic = 0; // engine::monotonicSeconds()
    std::thread thread;
};

} // namespace server
