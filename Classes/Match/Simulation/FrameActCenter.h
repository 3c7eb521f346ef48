#pragma once

#include <functional>
#include <list>
#include <string>
#include <vector>

// Runs things some frames of the match later. The match counts frames, not seconds, so that the
// same inputs always play the same match.
class FrameActCenter {
public:
    // Runs in the run after so many more. The owner is only compared, never used.
    void pushFrameAct(const void* owner, int frames, std::function<void()> callback,
                      std::string name);
    // One frame of waiting.
    void run();

    // Take effect at the end of the next run, so that what is due in it still happens.
    void removeActFrom(const void* owner);
    void removeActFrom(const void* owner, const std::string& name);
    // At once, also from within a run.
    void clear();

private:
    struct FrameAct {
        const void* owner;
        int frames;
        int waited;
        std::string name;
        std::function<void()> callback;
    };
    std::list<FrameAct> acts;
    std::vector<FrameAct> late;
    std::vector<std::pair<const void*, std::string>> removals;
    bool running = false, cleared = false;
};
