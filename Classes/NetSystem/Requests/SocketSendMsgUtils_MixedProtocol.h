#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"

#include <map>

// Several commands in one request, without a batch. Maps are by command, and hold "data" as JSON.
class SocketSendMsgUtils_MixedProtocol : public SocketSendMsgUtils_abstract {
public:
    using Texts = std::map<std::string, std::string>;

    static void
    sendMsg_MixedProtocol(const std::string& event, const Texts& questions,
                          const std::function<void(bool success, const Texts& replies)>& done);
};
