#pragma once

// Whoever shows the shop's free chest.
class ShopSystemTimerProtocol {
public:
    virtual ~ShopSystemTimerProtocol() = default;
    // It became ready, or has a second less to wait.
    virtual void shopSystemTimer_refresh() = 0;
};

// Looks after the next free chest, once a second while the main menu shows. A chest that becomes
// ready while nobody shows it marks the shop's button.
class ShopSystemTimer {
public:
    static ShopSystemTimer& getInstance();
    static void destroyInstance();
    ~ShopSystemTimer();

    void startOrResumeScheduler();
    void pauseScheduler();

    void setDelegate(ShopSystemTimerProtocol* delegate) { this->delegate = delegate; }
    // Only the present one can take itself away.
    void removeDelegate(ShopSystemTimerProtocol* leaving)
    {
        if (delegate == leaving)
            delegate = nullptr;
    }

private:
    void updateTimer();
    ShopSystemTimerProtocol* delegate = nullptr;
    bool marked = false;
};
