#pragma once

#include <set>
#include <string>

// Hears how long the chest that unlocks still takes.
class OpenChestTimerProtocol {
public:
    virtual ~OpenChestTimerProtocol() = default;
    virtual void refreshWithTimerString(const std::string& timeLeft) = 0;
    // The last call.
    virtual void unlockChestWithTimerFinished() = 0;
};

// Looks at the chest that unlocks, once a second by the server's clock, while somebody listens.
class OpenChestTimer {
public:
    ~OpenChestTimer();

    void addDelegate(OpenChestTimerProtocol* delegate);
    void removeDelegate(OpenChestTimerProtocol* delegate);

    static std::string getTimeStringWithLeftedTimeInSeconds(int seconds); // 02:59:07

private:
    void startOrResumeScheduler();
    void pauseScheduler();
    void updateTimer();

    std::set<OpenChestTimerProtocol*> delegates;
};
