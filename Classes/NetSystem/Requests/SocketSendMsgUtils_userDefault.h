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
    // Adds to the values, and gives the sums.
    static void sendMsg_userDefaultDeltaSet(const std::string& event, const WPair& change,
                                            const Received& done);
    static void sendMsg_userDefaultDeltaSet(const std::string& event,
                                            const std::vector<WPair>& changes,
                                            const Received& done);

    // One value of a kind. Without one, or without an answer, it is `otherwise`, and not found.
    template <class Kind>
    using Found = std::function<void(bool found, const Kind& value, const Kind& otherwise)>;
    static void sendMsg_userDefaultGetInt(const std::string& event, const std::string& key,
                                          int otherwise, const Found<int>& done);
    static void sendMsg_userDefaultGetString(const std::string& event, const std::string& key,
                                             const std::string& otherwise,
                                             const Found<std::string>& done);
    static void sendMsg_userDefaultGetFloat(const std::string& event, const std::string& key,
                                            float otherwise, const Found<float>& done);
    static void sendMsg_userDefaultGetBool(const std::string& event, const std::string& key,
                                           bool otherwise, const Found<bool>& done);
};
