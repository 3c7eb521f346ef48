#pragma once

#include "engine/base/Ref.h"

#include <cstddef>
#include <functional>
#include <string>

namespace engine {

// A longer reply is no reply.
constexpr std::size_t longestHttpReply = 16 << 20;

struct HttpReply {
    bool success = false; // a reply with a code from 200 to 299 came
    int code = 0;         // 0 without a reply
    std::string body;
    std::string error;
};

// One question to an HTTP server. `completed` runs exactly once, on the main thread. It may be
// replaced by an empty function, and the request released, while the reply is on its way.
class HttpRequest : public Ref {
public:
    enum class Method { get, post };

    // The body goes out as form data.
    static HttpRequest* create(Method method, const std::string& url, const std::string& body = "",
                               const std::string& tag = "");
    bool init(Method method, const std::string& url, const std::string& body,
              const std::string& tag);

    Method method = Method::get;
    std::string url, body, tag;
    std::function<void(const HttpReply&)> completed;
    // For everything, from the search for the server to the last byte.
    float seconds = 90;
};

// For a value in a query or a form. Letters and digits stay as they are.
std::string escapeUrl(const std::string& text);

// Queued requests go out one after another.
void sendHttp(HttpRequest* request);
// This one waits for no other.
void sendHttpNow(HttpRequest* request);
// Completes nothing any more, and the next queued request goes out.
void cancelHttp(HttpRequest* request);

// Takes the network's place in tests: it is called on the main thread with each request, and gives
// the reply through `answer`, at once, later, from any thread, or never. An empty one ends that.
using HttpAnswer = std::function<void(HttpReply)>;
void setHttpStandIn(std::function<void(const HttpRequest& request, HttpAnswer answer)> standIn);

// For a shutdown: what is on its way ends, and completes nothing any more.
void closeHttp();

} // namespace engine
