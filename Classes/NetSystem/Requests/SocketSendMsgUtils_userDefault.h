#pragma once

#include "Classes/NetSystem/Requests/SocketSendMsgUtils_abstract.h"
#include "Classes/NetSystem/Requests/WPair.h"

#include <vector>

// The server's store of small values.
class SocketSendMsgUtils_userDefault : public SocketSendMsgUtils_abstract {
public:
    using Done = std::function<void(bool success)>;
    using Received = std::function<void(bool success, const std::vector<WPair>& values)>;

    static void sendMsg_userDefaultSet(const std::string& event, const WPair& value,
                                       const Done& done, bool spinner);
    // Without values nothing is sent, and `done` never runs.
    static void sendMsg_userDefaultSet(const std::string& event, const std::vector<WPair>& values,
                                       const Done& done);
    // What is asked for comes with the values that the server shall answer where it has none. Those
    // that it leaves out, or that are nothing, are 0, false or "".
    static void sendMsg_userDefaultGet(const std::string& event, const WPair& wanted,
                                       const Received& done);
    static void sendMsg_userDefaultGet(const std::string& event, const std::vector<WPair>& wanted,
                                       const Received& done);
};
