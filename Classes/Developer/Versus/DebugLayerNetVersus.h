#pragma once

#include "Classes/Scenes/Common/BaseLayer.h"

#include <cstdint>

class PopUpConfirm_FullScreen;

// The panel over a match between two phones: its frame, what its line carries, and a list of what
// happened.
class DebugLayerNetVersus : public BaseLayer {
public:
    // Milliseconds; datagrams and bytes a second
    enum class Measure { Latency, LostPkg, RecvTraffic };
    enum class Duration {
        Realtime,
        LatestShortDuration,
        LatestMiddleDuration,
        LatestLongDuration,
        TotalAverage
    };
    // `shown` hears of the main switch.
    static DebugLayerNetVersus* create(std::function<void(bool on)> shown)
    {
        return engine::make<DebugLayerNetVersus>(std::move(shown));
    }
    bool init(std::function<void(bool on)> shown);

    void setCurrentSimulateFrameIndex(int frame);
    void refreshText(Measure measure, Duration duration, std::uint64_t value);
    void appendDetailsText(const std::string& line);

private:
    using BaseLayer::init;

    // Shows or hides the panel; true when it shows now.
    bool toggle(const char* panel);
    void showFullDetails();

    std::string details;
    engine::Weak<PopUpConfirm_FullScreen> full;
};
