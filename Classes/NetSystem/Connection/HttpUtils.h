#pragma once

#include "Classes/NetSystem/Connection/HttpDataManager.h"

#include <functional>
#include <string>

// Asks the HTTP service where the game's server is.
class HttpUtils {
public:
    using Succeeded = std::function<void(const HttpCallbackData& data)>;
    // What was wrong, and the HTTP code.
    using Failed = std::function<void(const std::string& description, long code)>;

    // One of the two runs, in a later turn of the frame loop. A new request silences the one
    // before. Without a server in the settings it fails at once.
    static void userLoginWithCallback(Succeeded succeeded, Failed failed);
    // 0, or what is wrong with the service's answer: 1 is no JSON, 2 a member missing or of the
    // wrong kind, 3 no object. Its parameters count even when the rest doesn't.
    static int readReply(const std::string& body, HttpCallbackData& data);
    static bool hasServer();
    // Of one of the HTTP services
    static std::string getServiceUrl(const std::string& service);
};
