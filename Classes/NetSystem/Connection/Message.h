#pragma once

#include "Classes/NetSystem/Connection/SendOptions.h"
#include "engine/data/Model.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace NetModelSpace {

struct Header {
    std::string cmd, event_name;
    MODEL_FIELDS(cmd, event_name)
    bool operator==(const Header&) const = default;
};

// What every text from the server begins with.
struct BasicDetailModel {
    static constexpr int noCode = -1, noId = -123, noTime = -101;
    Header header;
    int code = noCode;
    std::int64_t time = noTime;
    int msgId = noId;
    MODEL_FIELDS(header, code, time, msgId)
};

} // namespace NetModelSpace

// The server's code, and "data" as compact JSON, "" when there is none. Without a reply the code
// is noCode.
using OnReply = std::function<void(int code, const std::string& data)>;

// A request's text, without what is added when it leaves.
inline std::string messageText(const NetModelSpace::Header& header, const std::string& data)
{
    return "{\"header\":" + engine::writeModel(header) + ",\"data\":" + data + "}";
}

// A request, and who waits for its reply.
struct Request {
    NetModelSpace::Header header;
    OnReply answered;
    std::function<void()> endSpinner;
};

// What goes to the server in one text: a request, or a batch of them.
struct Message {
    Message() = default;
    Message(Request request, std::string data, SendOptions options)
        : request(std::move(request)), data(std::move(data)), options(options)
    {
    }

    Request request;
    std::vector<Request> batch;
    std::string data;
    SendOptions options;

    int id = 0;       // once it was sent with one
    std::string text; // as it was sent, and is sent again
    double start = 0; // by the server's clock
    float secondsPassed = 0;
    int timeOuts = 0;
};
