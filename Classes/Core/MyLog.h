#pragma once

#include <fstream>
#include <string>
#include <vector>

// A developer's log: a file in the writable folder, and lines for the log on the screen (LogLayer).
// Ordinary messages go to engine::log.
class myLog {
public:
    // Begins "log.txt" anew.
    static void initLogSetting();
    static void saveToFile();
    // Optional messages. This build leaves them out.
    static void bremLog(const char* /*format*/, ...) {}
    static std::string getString() { return ""; }
    static std::string BoolToString(bool value) { return value ? "TRUE" : "FALSE"; }

    static std::ofstream file;
};

// What the log on the screen shows. Main thread only.
extern std::vector<std::string> DebugString;
