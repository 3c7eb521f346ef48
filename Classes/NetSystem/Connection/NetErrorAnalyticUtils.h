#pragma once

#include <string>

// Reports what goes wrong on the way to the server, and how long requests take.
class NetErrorAnalyticUtils {
public:
    // Only what the game finds by itself, from 1000 up; the server knows its own codes.
    static void sendEvent(int code, const std::string& where, const std::string& extraInfo = "");
    static void sendEvent_wrongMsgId(const std::string& command, const std::string& event, int id,
                                     int lastSentId, int lastReceivedId);
    // 0 is an answer's code, 2060 that of one that doesn't come.
    static void sendEvent_socketRequestTime(const std::string& command, const std::string& event,
                                            int code, int seconds, int timeOuts);
    static void sendEvent_httpRequestTime(const std::string& kind, const std::string& name,
                                          int code, int seconds, int timeOuts);
};
