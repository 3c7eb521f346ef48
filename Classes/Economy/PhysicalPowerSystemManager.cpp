#include "Classes/Economy/PhysicalPowerSystemManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Notices.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/PhysicalPowerSystemUtils.h"
#include "Classes/NetSystem/Connection/NetTimerCenter.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <algorithm>
#include <memory>
#include <utility>

using Manager = PhysicalPowerSystemManager;
using Analytics = PhysicalPowerAnalyticsUtil;

namespace {

std::unique_ptr<Manager> instance;

constexpr const char* valueKey = "UserDefault_PhysicalPowerValue";
constexpr int neverStored = -1;
constexpr int secondsLeftOfAWrongPeriod = 60;

int getStored()
{
    return UserDefaultNetDataCenter::getDataForKey(valueKey, engine::Value(neverStored)).asInt();
}

} // namespace

Manager& Manager::getInstance()
{
    if (!instance)
        instance = std::make_unique<Manager>();
    return *instance;
}

void Manager::destroyInstance()
{
    instance.reset();
}

void Manager::initPhysicalPowerSystem_network(const Done&)
{
    maximum = stamina::max;
    shown = getCurrentPowerValue();
    if (appearance)
        appearance->refreshMaxPhysicalPowerValue(shown, maximum);
}

int Manager::getCurrentPowerValue() const
{
    const int stored = getStored();
    if (stored == neverStored)
        return std::max(maximum, 0);
    return stamina::valueAt(stored, PhysicalPowerSystemTimer::getStart(),
                            PhysicalPowerSystemTimer::getNow());
}

void Manager::setAppearanceDelegate(PhysicalPowerSystemAppearanceProtocol* widget)
{
    if (std::exchange(appearance, widget) == widget)
        return;
    if (!widget) {
        timer.pauseScheduler();
        return;
    }
    shown = getCurrentPowerValue();
    widget->initPhysicalPower(shown, maximum);
    timer.startOrResumeScheduler();
}

void Manager::readData_network(const Done& done)
{
    show();
    const int current = getCurrentPowerValue();
    const std::int64_t start = PhysicalPowerSystemTimer::getStart(),
                       now = PhysicalPowerSystemTimer::getNow();
    // A start that is still to come was written by a wrong clock.
    if (!isMaxPower() && start > now + NetTimerCenter::tolerance) {
        save(current, now + secondsLeftOfAWrongPeriod - stamina::secondsForAPoint, done);
    } else if (!isMaxPower() && (start == stamina::noPeriod || current != getStored())) {
        setCurrentPowerValue_network(current, done);
    } else {
        remind();
        answer(done, true);
    }
}

void Manager::setCurrentPowerValue_network(int wanted, const Done& done)
{
    const auto value = stamina::allowed(wanted, getCurrentPowerValue(), maximum);
    if (!value) {
        answer(done, false);
        return;
    }
    const std::int64_t start = PhysicalPowerSystemTimer::getStart(),
                       now = PhysicalPowerSystemTimer::getNow();
    // While it was full nothing came back: a new period begins.
    save(*value,
         isMaxPower() || start == stamina::noPeriod
             ? now
             : stamina::periodAfter(start, stamina::pointsSince(start, now)),
         done);
}

void Manager::save(int value, std::int64_t start, const Done& done)
{
    const bool full = value >= maximum;
    WWebSocketUtils::sendTogether(full ? "setCurrentPowerValue_network_isMax"
                                       : "setCurrentPowerValue_network_notMax",
                                  [&] {
                                      if (!full)
                                          PhysicalPowerSystemTimer::saveStart_network(start, {});
                                      UserDefaultNetDataCenter::setDataForKey(
                                          valueKey, engine::Value(value),
                                          [this, done](bool success) {
                                              if (success) {
                                                  show();
                                                  remind();
                                              }
                                              answer(done, success);
                                          },
                                          false);
                                  },
                                  {}, {.withMessageId = false});
}

void Manager::show()
{
    const int old = std::exchange(shown, getCurrentPowerValue());
    if (!appearance)
        return;
    if (old < shown)
        appearance->increasePhysicalPower(shown - old, shown);
    else if (old > shown)
        appearance->consumePhysicalPower(old - shown, shown);
}

void Manager::remind() const
{
    if (isMaxPower())
        PhysicalPowerSystemUtils::removeLocalNotification();
    else
        PhysicalPowerSystemUtils::addLocalNotification();
}

void Manager::consumePowerValueBy_network(int amount, Analytics::Actionpoint_cost cost,
                                          Analytics::EN_Actionpoint_popup place, bool offer,
                                          const std::function<void(bool, bool)>& done)
{
    const int current = getCurrentPowerValue();
    if (current < amount) {
        if (offer)
            answer(notices.staminaLacked, place);
        answer(done, true, false);
        return;
    }
    setCurrentPowerValue_network(current - amount, [cost, amount, done](bool success) {
        if (success)
            Analytics::Event_Ap_cost(cost, amount);
        answer(done, success, true);
    });
}

void Manager::increasePowerToMaxWithDiamonds_network(
    Analytics::EN_Actionpoint_popup place,
    const std::function<void(bool, EN_BUY_WITH_DIAMONDS_RESULT)>& done)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    if (isMaxPower()) {
        answer(done, true, alreadyFull);
        return;
    }
    if (data.getUserInfo().DiamondsNum < priceOfAllInDiamonds) {
        answer(done, true, tooFewDiamonds);
        return;
    }
    WWebSocketUtils::sendTogether(
        "increasePowerToMaxWithDiamonds_network",
        [&] {
            data.addDaimond_network(-priceOfAllInDiamonds, "buy_AP", {});
            setCurrentPowerValue_network(maximum, {});
        },
        [place, done](bool success) {
            if (success)
                Analytics::Event_Ap_recover(place, Analytics::byDiamonds);
            answer(done, success, refilled);
        });
}

void Manager::recover(int points, Analytics::EN_Actionpoint_popup place,
                      Analytics::EN_Actionpoint_popup_process process, const Done& done)
{
    setCurrentPowerValue_network(getCurrentPowerValue() + points,
                                 [place, process, done](bool success) {
                                     if (success)
                                         Analytics::Event_Ap_recover(place, process);
                                     answer(done, success);
                                 });
}

void Manager::recoverPowerWhenCompletedWatchingVideo_network(Analytics::EN_Actionpoint_popup place,
                                                             const Done& done)
{
    recover(pointsForAVideo, place, Analytics::byVideo, done);
}

void Manager::recoverPowerWhenShareSucceed_network(Analytics::EN_Actionpoint_popup place,
                                                   const Done& done)
{
    recover(pointsForAShare, place, Analytics::byShare, done);
}

void Manager::recoverToMaxPowerWhenPlayerUpgrade_network(const Done& done)
{
    setCurrentPowerValue_network(maximum, done);
}
