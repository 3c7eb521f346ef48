#pragma once

#include <string>

// Reports what goes wrong on the way to the server, and how long requests take.
// NOT_BUILT_YET: these reports; nobody hears of them.
class NetErrorAnalyticUtils {
public:
    static void sendEvent(int /*code*/, const std::string& /*where*/) {}
    static void sendEvent_httpRequestTime(const std::string& /*kind*/, const std::string& /*name*/,
                                          int /*code*/, int /*seconds*/, int /*roll*/)
    {
    }
};
