#pragma once

// Counts down to the next free chest while the main menu shows.
// NOT_BUILT_YET: the shop's free chests; nothing is counted.
class ShopSystemTimer {
public:
    static ShopSystemTimer& getInstance()
    {
        static ShopSystemTimer instance;
        return instance;
    }
    void startOrResumeScheduler() {}
    void pauseScheduler() {}
};
