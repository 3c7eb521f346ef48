#pragma once

#include "Classes/Economy/PhysicalPowerAnalyticsUtil.h"
#include "Classes/Economy/PhysicalPowerSystemTimer.h"
#include "Classes/Economy/StaminaRules.h"

#include <functional>

// A widget that shows the stamina.
class PhysicalPowerSystemAppearanceProtocol {
public:
    virtual ~PhysicalPowerSystemAppearanceProtocol() = default;
    virtual void increasePhysicalPower(int delta, int current) = 0;
    virtual void consumePhysicalPower(int delta, int current) = 0;
    virtual void initPhysicalPower(int current, int max) = 0;
    virtual void refreshMaxPhysicalPowerValue(int current, int max) = 0;
};

// The stamina that matches cost. The server keeps a number and the time from which points come
// back; what the player has follows from these and the clock, on every screen and without a
// message. A change shows, and counts, once the server has it.
class PhysicalPowerSystemManager {
public:
    using Done = std::function<void(bool success)>;
    enum EN_BUY_WITH_DIAMONDS_RESULT { refilled, tooFewDiamonds, alreadyFull };
    static constexpr int priceOfAllInDiamonds = 15, pointsForAVideo = 3, pointsForAShare = 1;

    static PhysicalPowerSystemManager& getInstance();
    static void destroyInstance();

    // `done` is not called: there is nothing to wait for.
    void initPhysicalPowerSystem_network(const Done& done);
    void resumeTimerAndCalculatePhysicalPowerValue() { readData_network({}); }

    int getCurrentPowerValue() const;
    int getMaxPowerValue() const { return maximum; }
    bool isMaxPower() const { return getCurrentPowerValue() >= maximum; }
    // One widget shows it at a time; it learns at once how things are, and of what comes back.
    void setAppearanceDelegate(PhysicalPowerSystemAppearanceProtocol* widget);
    PhysicalPowerSystemAppearanceProtocol* getAppearanceDelegate() const { return appearance; }

    // With too little nothing is spent; then the player may be offered more.
    void consumePowerValueBy_network(int amount, PhysicalPowerAnalyticsUtil::Actionpoint_cost cost,
                                     PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place,
                                     bool offer,
                                     const std::function<void(bool success, bool enough)>& done);
    void increasePowerToMaxWithDiamonds_network(
        PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place,
        const std::function<void(bool success, EN_BUY_WITH_DIAMONDS_RESULT)>& done);
    void recoverPowerWhenCompletedWatchingVideo_network(
        PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place, const Done& done);
    void
    recoverPowerWhenShareSucceed_network(PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place,
                                         const Done& done);
    // `done` hears false when it was full, too.
    void recoverToMaxPowerWhenPlayerUpgrade_network(const Done& done);

private:
    void readData_network(const Done& done);
    void setCurrentPowerValue_network(int value, const Done& done);
    void recover(int points, PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup place,
                 PhysicalPowerAnalyticsUtil::EN_Actionpoint_popup_process process,
                 const Done& done);
    void save(int value, std::int64_t periodStart, const Done& done);
    void show();
    void remind() const;

    PhysicalPowerSystemAppearanceProtocol* appearance = nullptr;
    int shown = 0, maximum = -1;
    PhysicalPowerSystemTimer timer{[this] { show(); }};
};
