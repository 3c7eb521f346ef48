#pragma once

#include "Classes/Versus/Link/JitterAndDelayMgr.h"
#include "Classes/Versus/Rules/InputCmd.h"
#include "Classes/Versus/Rules/VersusRules.h"

#include <memory>
#include <optional>
#include <vector>

// Keeps two devices in step: gives out a frame's keys when both players' are known. Any thread may
// call. Times are milliseconds of a clock that never jumps.
class InputCmdCenterMgr {
public:
    struct Frame {
        FrameKeys left, right;
    };
    explicit InputCmdCenterMgr(Side mine);
    ~InputCmdCenterMgr();

    void press(const InputCmd_Raw& keys);
    std::optional<Frame> next(double now); // none: wait. The frame counts as run.
    bool isStalled() const;

    // To be sent now
    std::vector<InputCmd_Multi> getUnacknowledged(double now);
    int getNewestRemoteFrame() const;

    // What came in
    void received(const std::vector<InputCmd_Multi>& commands, double now);
    void acknowledged(int frame, double now);
    void pinged(double milliseconds, double now);

    // The newest of mine that the other device has; the match's end waits for it.
    int getNewestAcknowledged() const;
    JitterAndDelayMgr getEstimate() const;

private:
    struct Books;
    std::unique_ptr<Books> books;
};
