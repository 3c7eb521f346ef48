#pragma once

#include "server/Sessions.h"

#include <future>
#include <memory>
#include <mutex>
#include <thread>

struct lws;
struct lws_context;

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
};

// HTTP and WebSocket on one port. Everything runs on one thread of its own, which `received`,
// `closed` and `asked` are called on.
class Network {
public:
    struct Listener {
        std::function<void(Client& client, const std::string& text)> received;
        std::function<void(Client& client)> closed;
        std::function<HttpAnswer(const HttpQuestion& question)> asked;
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

private:
    class Line;
    struct Callbacks;
    struct Visit {
        HttpQuestion question;
        HttpAnswer answer;
        enum { reading, sendingBody } state = reading;
    };

    void post(std::function<void()> work);
    void serve();
    void runPosted();
    bool beginVisit(lws* socket, const std::string& path);
    bool continueVisit(lws* socket);

    const Listener listener;
    lws_context* context = nullptr;
    int ownPort = 0;
    std::map<lws*, std::unique_ptr<Line>> lines;
    std::map<lws*, Visit> visits;

    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    bool stopping = false; // the thread's own
    std::thread thread;
};

} // namespace server
