#include "engine/net/Http.h"

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/net/OnTheWay.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <curl/curl.h>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

namespace {

// What the network thread needs of a request, copied, as the request itself is the main thread's.
struct Job {
    int id;
    HttpRequest::Method method;
    std::string url, body;
    float seconds;
    bool queued;
};

// Main thread only.
std::map<int, Ptr<HttpRequest>>& pending()
{
    static auto* requests = new std::map<int, Ptr<HttpRequest>>();
    return *requests;
}
std::function<void(const HttpRequest&, HttpAnswer)> standIn;

// May be called from any thread, as the lookup itself runs on the main thread. The entry leaves
// `pending()` before `completed` runs, so an id completes at most once, and the local `Ptr` keeps
// the request alive meanwhile.
void finish(int id, HttpReply reply)
{
    runOnMainThread([id, reply = std::move(reply)] {
        const auto found = pending().find(id);
        if (found == pending().end())
            return;
        const Ptr<HttpRequest> request = found->second;
        pending().erase(found);
        // A copy: the completion may replace or release what it belongs to.
        const auto completed = request->completed;
        if (completed)
            completed(reply);
    });
}

// One request in the hands of libcurl, which keeps raw pointers to `job.body`, `body` and `error`.
// The object must therefore stay where it is while the transfer runs.
class Transfer {
public:
    explicit Transfer(Job given) : job(std::move(given)), easy(curl_easy_init())
    {
        curl_easy_setopt(easy, CURLOPT_URL, job.url.c_str());
        if (job.method == HttpRequest::Method::post) {
            // libcurl does not copy the bytes that POSTFIELDS points to; `job` keeps them. The
            // size is given outright, as the body may hold zero bytes.
            curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE, static_cast<long>(job.body.size()));
            curl_easy_setopt(easy, CURLOPT_POSTFIELDS, job.body.data());
        }
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 10L);
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, 30L);
        // The clock starts with the transfer, so time spent waiting in the queue does not count.
        // The default of 90 seconds gives 90000 ms.
        curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(job.seconds * 1000));
        // Nobody waits for a name server that is silent.
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, error);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, &body);
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, takeBody);
    }
    ~Transfer() { curl_easy_cleanup(easy); }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    // Call it once, after the transfer has ended, as it moves the body out. If the transfer itself
    // failed, the code stays 0 and a partial body is left out. A 404 keeps its code and body, with
    // `success` false.
    HttpReply reply(CURLcode result)
    {
        HttpReply reply;
        long code = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &code);
        if (result != CURLE_OK) {
            reply.error = *error ? error : curl_easy_strerror(result);
            return reply;
        }
        reply.code = static_cast<int>(code);
        reply.success = code >= 200 && code < 300;
        reply.body = std::move(body);
        if (!reply.success)
            reply.error = "the server answered " + std::to_string(code);
        return reply;
    }

    const Job job;
    CURL* const easy;

private:
    static std::size_t takeBody(char* bytes, std::size_t size, std::size_t count, void* data)
    {
        auto& body = *static_cast<std::string*>(data);
        // Tested before appending, so `body` never grows past 16 << 20 = 16777216 bytes. libcurl
        // takes the smaller count as a write error, so the whole request fails.
        if (body.size() + size * count > longestHttpReply)
            return 0; // ends the transfer
        body.append(bytes, size * count);
        return size * count;
    }

    std::string body;
    char error[CURL_ERROR_SIZE] = "";
};

// Runs every transfer on one thread: at most one of the queued ones at a time, and the others
// beside it.
class Network {
public:
    Network() : multi(curl_multi_init()), thread([this] { run(); }) {}
    ~Network()
    {
        {
            std::lock_guard lock(mutex);
            ending = true;
        }
        curl_multi_wakeup(multi);
        thread.join();
        curl_multi_cleanup(multi);
    }

    void send(Job job)
    {
        ++onTheWay;
        {
            std::lock_guard lock(mutex);
            waiting.push_back(std::move(job));
        }
        curl_multi_wakeup(multi);
    }

    void cancel(int id)
    {
        {
            std::lock_guard lock(mutex);
            // A job that has not started just leaves the list. Otherwise it is running or already
            // done, and the transfers belong to the network thread, which has to drop it itself.
            if (std::erase_if(waiting, [id](const Job& job) { return job.id == id; }))
                return;
            cancelled.push_back(id);
        }
        curl_multi_wakeup(multi);
    }

private:
    // After a finished transfer the next round comes without polling, since a queued job may now
    // start. libcurl remembers a wakeup that comes before the poll and ends that poll at once, so
    // the 60 seconds do not hold up new work.
    void run()
    {
        while (startWaiting()) {
            int running = 0;
            curl_multi_perform(multi, &running);
            if (!takeFinished())
                curl_multi_poll(multi, nullptr, 0, 60000, nullptr);
        }
        // An easy handle has to leave the multi handle before it is cleaned up, which clearing the
        // map does.
        for (auto& [easy, transfer] : transfers)
            curl_multi_remove_handle(multi, easy);
        transfers.clear();
    }

    // False when the thread is to end.
    bool startWaiting()
    {
        std::lock_guard lock(mutex);
        // The cancelled come first, as dropping one may free the queue for a job below.
        for (const int id : std::exchange(cancelled, {}))
            drop(id);
        // With queued A, queued B and unqueued C waiting, A and C start, and B stays until A is
        // finished or cancelled.
        for (auto job = waiting.begin(); job != waiting.end();) {
            if (job->queued && queueBusy) {
                ++job;
                continue;
            }
            queueBusy = queueBusy || job->queued;
            auto transfer = std::make_unique<Transfer>(std::move(*job));
            job = waiting.erase(job);
            curl_multi_add_handle(multi, transfer->easy);
            transfers.emplace(transfer->easy, std::move(transfer));
        }
        return !ending;
    }

    void drop(int id)
    {
        for (auto transfer = transfers.begin(); transfer != transfers.end(); ++transfer) {
            if (transfer->second->job.id != id)
                continue;
            if (transfer->second->job.queued)
                queueBusy = false;
            curl_multi_remove_handle(multi, transfer->first);
            transfers.erase(transfer);
            return;
        }
    }

    bool takeFinished()
    {
        bool any = false;
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE)
                continue;
            // Copied now, because removing the handle makes `message` invalid.
            const CURLcode result = message->data.result;
            const auto found = transfers.find(message->easy_handle);
            curl_multi_remove_handle(multi, found->first);
            Transfer& transfer = *found->second;
            if (transfer.job.queued)
                queueBusy = false;
            finish(transfer.job.id, transfer.reply(result));
            // Counted down after the reply was handed over, so that a zero is not seen while the
            // reply is still here.
            --onTheWay;
            transfers.erase(found);
            any = true;
        }
        return any;
    }

    CURLM* const multi;
    std::mutex mutex;
    std::vector<Job> waiting;
    std::vector<int> cancelled;
    bool ending = false;
    // The network thread's own.
    std::map<CURL*, std::unique_ptr<Transfer>> transfers;
    bool queueBusy = false;
    // Declared last, so that the members it uses exist when it starts.
    std::thread thread;
};

std::unique_ptr<Network>& network()
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_ALL);
    static_cast<void>(ready);
    // Made after the libraries below registered their own clean-up, hence ended before it.
    static std::unique_ptr<Network> network;
    return network;
}

// The network library would take the first word of the path for the host.
bool hasHost(const std::string& url)
{
    const auto start = url.find("://");
    return start != std::string::npos && start + 3 < url.size() &&
           std::string("/?#:").find(url[start + 3]) == std::string::npos;
}

void send(HttpRequest* request, bool queued)
{
    static int lastId = 0;
    const int id = ++lastId;
    // Holds the request until it completes or is cancelled, so the caller may let go of it.
    pending()[id] = request;
    if (standIn) {
        const auto answer = standIn;
        answer(*request, [id](HttpReply reply) { finish(id, std::move(reply)); });
        return;
    }
    if (!hasHost(request->url)) {
        finish(id, {false, 0, "", "no server is set"});
        return;
    }
    if (!network())
        network() = std::make_unique<Network>();
    network()->send({id, request->method, request->url, request->body, request->seconds, queued});
}

} // namespace

HttpRequest* HttpRequest::create(Method method, const std::string& url, const std::string& body,
                                 const std::string& tag)
{
    return make<HttpRequest>(method, url, body, tag);
}

bool HttpRequest::init(Method newMethod, const std::string& newUrl, const std::string& newBody,
                       const std::string& newTag)
{
    method = newMethod;
    url = newUrl;
    body = newBody;
    tag = newTag;
    return true;
}

std::string escapeUrl(const std::string& text)
{
    std::string out;
    // Unsigned, as `isalnum` must not get a negative number. Escaping goes byte by byte: "a b&c"
    // gives "a%20b%26c".
    for (const unsigned char c : text) {
        if (std::isalnum(c) || c == '-' || c == '_' || c == '.') {
            out += char(c);
            continue;
        }
        char code[4];
        std::snprintf(code, sizeof code, "%%%02X", c);
        out += code;
    }
    return out;
}

void sendHttp(HttpRequest* request)
{
    send(request, true);
}
void sendHttpNow(HttpRequest* request)
{
    send(request, false);
}

void cancelHttp(HttpRequest* request)
{
    const auto found = std::find_if(pending().begin(), pending().end(),
                                    [&](const auto& sent) { return sent.second == request; });
    if (found == pending().end())
        return;
    const int id = found->first;
    pending().erase(found);
    if (network())
        network()->cancel(id);
}

void setHttpStandIn(std::function<void(const HttpRequest& request, HttpAnswer answer)> newStandIn)
{
    standIn = std::move(newStandIn);
}

void closeHttp()
{
    // The thread ends first, so no further reply is posted; those already posted find their id
    // gone.
    network().reset();
    pending().clear();
}

} // namespace engine
