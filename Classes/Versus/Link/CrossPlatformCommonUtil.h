#pragma once

#include <functional>
#include <string>

// The phone's own ping to the other phone of a match. Main thread, but for the reports. Desktops
// report none.
class CrossPlatformCommonUtil {
public:
    // Ends what was started before. `pinged` gets milliseconds.
    static void startPing(const std::string& ip, std::function<void(float)> pinged);
    static void stopPing();

    // The host's report, on any thread
    static void onReceivePing(float milliseconds);
};
