/*
 * Sends a question as text, turns the server's code and data into success or failure, and keeps
 * two codes for callers that need the reason. Both codes are shared by all requests.
 */
#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include "Classes/NetSystem/Connection/NetExceptionHandler_errorCode.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "engine/base/Log.h"

#include <utility>

namespace {
int codeOfReply = 0, lastProblem = 0;
} // namespace

int SocketSendMsgUtils_abstract::getCode()
{
    return codeOfReply;
}

int SocketSendMsgUtils_abstract::takeProblem()
{
    // Reading clears it, so a second call gives 0 until another refusal arrives.
    return std::exchange(lastProblem, 0);
}

void SocketSendMsgUtils_abstract::askForText(
    const std::string& command, const std::string& event, const std::string& question,
    std::function<void(bool success, const std::string& data)> done, SendOptions options)
{
    WWebSocketUtils::sendMessageWithCallback(
        {command, event}, question,
        [done = std::move(done), options](int code, const std::string& data) {
            if (options.handleErrors)
                NetExceptionHandler_errorCode::handleException_withExceptionCode(code);
            // Set before `done` runs, so that `done` can ask getCode() for it.
            codeOfReply = code;
            // Zero and negative codes leave an earlier refusal in place.
            if (code > 0)
                lastProblem = code;
            // Code 0 with empty data is a failure as well.
            const bool success = code == 0 && !data.empty();
            answer(done, success, success ? data : "");
        },
        options);
}

void SocketSendMsgUtils_abstract::refuse(const std::string& data, const engine::ModelError& error)
{
    engine::log("A reply is not as expected: %s in %.200s", error.what(), data.c_str());
}
