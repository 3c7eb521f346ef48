#pragma once

// The server's clock. It runs on by itself and follows every answer; before the first connection
// the device's counts.
class NetTimerCenter {
public:
    // Each answer sets the clock anew: a time that lies no more seconds ahead is no wrong clock's.
    static constexpr int tolerance = 60;

    static NetTimerCenter& getInstance();
    static void destroyInstance();
    ~NetTimerCenter();

    static double getTimeSince1970InSeconds();
    void startTimerLocally();
    // Times that can't be meant, such as 0, change nothing.
    void startOrResumeTimerWithTimeFromNet(double seconds);
    // For the time in which no frame ran. The server, which would tell it, may be out of reach.
    static void catchUp(double seconds);

private:
    void startOrResumeScheduler();
    void updateTimer(float seconds);

    double timeSince1970InSeconds = 0;
    bool isStartedTimer = false;
    float secondsSinceTimeRequest = 0;
};
