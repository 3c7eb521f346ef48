#include "Classes/Economy/PhysicalPowerSystemManager.h"

#include "Classes/Core/Answer.h"
#include "Classes/Core/Notices.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/PhysicalPowerSystemUtils.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"

#include <memory>
#include <utility>

using Manager = PhysicalPowerSystemManager;
using Analytics = PhysicalPowerAnalyticsUtil;

namespace {

std::unique_ptr<Manager> instance;

constexpr const char* valueKey = "UserDefault_PhysicalPowerValue";
constexpr int neverStored = -1;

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
    if (appearance)
        appearance->refreshMaxPhysicalPowerValue(current, maximum);
}

void Manager::setAppearanceDelegate(PhysicalPowerSystemAppearanceProtocol* shown)
{
    if (std::exchange(appearance, shown) != shown && shown)
        shown->initPhysicalPower(current, maximum);
}

void Manager::readData_network(const Done& done)
{
    const int stored =
        UserDefaultNetDataCenter::getDataForKey(valueKey, engine::Value(neverStored)).asInt();
    if (stored == neverStored) {
        show(maximum);
        answer(done, true);
        return;
    }
    show(stored);
    const std::int64_t start = PhysicalPowerSystemTimer::getStart();
    const int points = stamina::pointsSince(start, PhysicalPowerSystemTimer::getNow());
    change(stored + points, stamina::periodAfter(start, points), done, {.withMessageId = false});
}

void Manager::setCurrentPowerValue_network(int value, const Done& done)
{
    const std::int64_t start = PhysicalPowerSystemTimer::getStart();
    // While it was full nothing came back: a new period begins.
    change(value, isMaxPower() ? stamina::noPeriod : start, done, {.withMessageId = false});
}

void Manager::change(int wanted, std::int64_t start, const Done& done, SendOptions options)
{
    const auto value = stamina::allowed(wanted, current, maximum);
    if (!value) {
        answer(done, false);
        return;
    }
    if (start == stamina::noPeriod)
        start = PhysicalPowerSystemTimer::getNow();
    else if (*value == current) {
        keepTime();
        answer(done, true);
        return;
    }
    const bool full = *value >= maximum;
    WWebSocketUtils::sendTogether(
        full ? "setCurrentPowerValue_network_isMax" : "setCurrentPowerValue_network_notMax",
        [&] {
            if (!full)
                PhysicalPowerSystemTimer::saveStart_network(start, {});
            UserDefaultNetDataCenter::setDataForKey(
                valueKey, engine::Value(*value),
                [this, value = *value, done](bool success) {
                    if (success) {
                        show(value);
                        keepTime();
                    }
                    answer(done, success);
                },
                false);
        },
        {}, options);
}

void Manager::show(int value)
{
    const int old = std::exchange(current, value);
    if (!appearance)
        return;
    if (old < current)
        appearance->increasePhysicalPower(current - old, current);
    else
        appearance->consumePhysicalPower(old - current, current);
}

void Manager::keepTime()
{
    if (isMaxPower()) {
        timer.pauseScheduler();
        PhysicalPowerSystemUtils::removeLocalNotification();
    } else {
        timer.startOrResumeScheduler();
        PhysicalPowerSystemUtils::addLocalNotification();
    }
}

void Manager::periodEnded()
{
    const std::int64_t start = PhysicalPowerSystemTimer::getStart(),
                       now = PhysicalPowerSystemTimer::getNow();
    const int points = stamina::pointsSince(start, now);
    const SendOptions quietly = {
        .spinner = false, .style = SendOptions::once, .withMessageId = false};
    if (points > 0)
        change(current + points, stamina::periodAfter(start, points), {}, quietly);
    else
        change(current + 1, now, {}, quietly);
}

void Manager::consumePowerValueBy_network(int amount, Analytics::Actionpoint_cost cost,
                                          Analytics::EN_Actionpoint_popup place, bool offer,
                                          const std::function<void(bool, bool)>& done)
{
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
    setCurrentPowerValue_network(current + points, [place, process, done](bool success) {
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
