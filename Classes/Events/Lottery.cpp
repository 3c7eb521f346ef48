#include "Classes/Events/Lottery.h"

#include "Classes/Character/Equip.h"
#include "Classes/Core/Answer.h"
#include "Classes/Core/MultiLanguageUtils.h"
#include "Classes/Core/Notices.h"
#include "Classes/Core/RandomCenter.h"
#include "Classes/Core/SystemOpenConditionMgr.h"
#include "Classes/DataStore/GameDataBaseManager.h"
#include "Classes/Economy/OpenChestAwardDistributeManager.h"
#include "Classes/Economy/UnseenPrize.h"
#include "Classes/Events/EventDates.h"
#include "Classes/Events/LotteryRules.h"
#include "Classes/NetSystem/Connection/WWebSocketUtils.h"
#include "Classes/NetSystem/Requests/UserDefaultNetDataCenter.h"
#include "Classes/Platform/FacebookAnalytics.h"
#include "engine/base/TextPattern.h"

#include <memory>

using Keys = UserDefaultNetDataCenter;
using Rules = LotteryRules;

namespace {

constexpr const char *wonKey = "Chrismas2019Lottery", *freeKey = "Chrismas2019LotteryFree",
                     *countKey = "Chrismas2019LotteryCout",
                     *firstPaidKey = "Chrismas2019LotteryDiamond", *batch = "Lottery::getReward";
constexpr int daysText = 3471, hoursText = 3472;

Rules::Spin getSpin()
{
    return {Keys::getDataForKey(countKey).asInt(),
            Keys::getDataForKey(freeKey, engine::Value(true)).asBool(),
            Keys::getDataForKey(firstPaidKey, engine::Value(true)).asBool(),
            Keys::getDataForKey(wonKey, engine::Value("0000")).asString()};
}

Equip itemOf(const LotterySlot& slot)
{
    Equip item;
    item.init(slot.kind, slot.value);
    return item;
}

// Asks for it in the message that is open.
void grant(const LotterySlot& slot, const std::shared_ptr<Lottery::Prize>& prize)
{
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    switch (slot.type) {
    case LotterySlot::equip: {
        const Equip item = itemOf(slot);
        prize->wasOwned = item.isOwned();
        if (prize->wasOwned)
            data.addBlock_network(Rules::blocksForOwned, "lottery", {});
        else
            item.ownThenUse_network({});
        break;
    }
    case LotterySlot::coins:
        data.addCoin_network(slot.value, "Lottery2019", {});
        break;
    case LotterySlot::tickets:
        data.addTicket_network(slot.value, "Lottery2019", {});
        break;
    case LotterySlot::chest:
        OpenChestAwardDistributeManager::distributeAwards_openChestDirectly_v1_network(
            slot.value, [prize](bool success, const auto& rewards) {
                if (success)
                    prize->rewards = rewards;
            });
        break;
    }
}

} // namespace

Lottery& Lottery::In()
{
    static Lottery instance;
    return instance;
}

bool Lottery::isActivityOn() const
{
    return SystemOpenConditionMgr::isOpened_Christmas2019() && isToday(Festival::christmas);
}

bool Lottery::isFree() const
{
    return getSpin().isFree;
}

bool Lottery::isWon(int slot) const
{
    return Rules::isWon(getSpin().won, Rules::slots.at(std::size_t(slot)));
}

std::string Lottery::getLeftTimeString() const
{
    constexpr int lastHour = 23, lastMinute = 59;
    const std::tm now = getToday();
    const EventDays christmas = getDays(Festival::christmas);
    const int days = christmas.include(now) ? christmas.last - now.tm_mday : -1;
    const int hours = days < 0 ? 0 : lastHour - now.tm_hour;
    if (days > 0)
        return engine::fillText(getStringWithId(daysText), days, hours);
    return engine::fillText(getStringWithId(hoursText), hours,
                            days < 0 ? 0 : lastMinute - now.tm_min);
}

void Lottery::getReward(const std::function<void(bool, const Prize&)>& done)
{
    if (WWebSocketUtils::isWaitingFor(batch)) {
        answer(done, false, Prize{});
        return;
    }
    GameDataBaseManager& data = GameDataBaseManager::getInstance();
    const Rules::Spin spin = getSpin();
    if (!spin.isFree && data.getUserInfo().DiamondsNum < Rules::price) {
        answer(done, false, Prize{});
        answer(notices.diamondsLacked, Rules::price);
        return;
    }
    const std::vector<int> candidates = Rules::getCandidates(spin);
    const auto prize = std::make_shared<Prize>();
    prize->slot = candidates[std::size_t(RandomCenter::In().getRandOfEvent(0)) % candidates.size()];
    const LotterySlot& slot = Rules::slots[std::size_t(prize->slot)];
    WWebSocketUtils::sendTogether(
        batch,
        [&] {
            if (!spin.isFree)
                data.addDaimond_network(-Rules::price, "lottery", {});
            std::vector<WPair> changes = {WPair(countKey, spin.before + 1),
                                          WPair(wonKey, Rules::add(spin.won, slot))};
            if (spin.isFree)
                changes.emplace_back(freeKey, false);
            else if (!Rules::isGenerous(spin.before))
                changes.emplace_back(firstPaidKey, false);
            Keys::setDataForKey(changes, {});
            grant(slot, prize);
            if (slot.type == LotterySlot::chest)
                UnseenPrize::note({UnseenPrize::Prize::chest, slot.value});
            else
                UnseenPrize::note({UnseenPrize::Prize::wheel, prize->slot, prize->wasOwned});
        },
        [done, prize, spin](bool success) {
            if (success)
                FacebookAnalytics::SharedAnalyticsController().AnalyticPushParam(
                    135,
                    {{155, std::to_string(prize->slot)},
                     {156, spin.isFree ? "free" : "gem"},
                     {157, std::to_string(spin.before + 1)}},
                    0);
            answer(done, success, *prize);
        });
}
