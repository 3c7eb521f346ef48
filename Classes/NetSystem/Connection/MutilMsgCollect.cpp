#include "Classes/NetSystem/Connection/MutilMsgCollect.h"

#include "Classes/NetSystem/Connection/NetExceptionHandler_errorCode.h"

#include <utility>

void MutilMsgCollect::startCollect(const std::string& name)
{
    ++depth;
    message.request.header.event_name += name;
}

void MutilMsgCollect::add(Request request, const std::string& data)
{
    request.header.event_name += std::to_string(message.batch.size());
    message.data += message.batch.empty() ? "" : ",";
    message.data += messageText(request.header, data);
    message.batch.push_back(std::move(request));
}

std::optional<Message> MutilMsgCollect::endCollect(Done done, SendOptions options)
{
    if (done)
        callbacks.push_back(std::move(done));
    if (--depth > 0)
        return {};
    Message whole = std::move(message);
    whole.options = options;
    whole.data = "[" + whole.data + "]";
    whole.request.header.cmd = "801";
    if (callbacks.empty())
        return std::exchange(*this, {}), whole;
    whole.request.answered = [callbacks = std::move(callbacks)](int code, const std::string&) {
        NetExceptionHandler_errorCode::handleException_withExceptionCode(code);
        for (const Done& done : callbacks)
            done(code == 0);
    };
    *this = {};
    return whole;
}
